import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { palette, radius, useTheme } from '@/ui/tema/tema';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import { Texto } from '@/ui/widgets/Texto';
import { Toque, type ToqueProps } from '@/ui/widgets/Toque';
import { fotoSrc } from './fotoSrc';

export const Grade = ({ children }: { children: ReactNode }) => <View style={estilos.grade}>{children}</View>;

type Props = ToqueProps & { foto: Parameters<typeof fotoSrc>[0]; legenda?: string };

/** A third of a line of photos. */
export const Quadrinho = ({ foto, legenda, children, ...toque }: Props) => (
  <Toque {...toque} style={estilos.lugar}>
    <View style={[estilos.quadro, { backgroundColor: useTheme().bgMuted }]}>
      <ImagemAutenticada source={{ uri: fotoSrc(foto) }} contentFit="cover" style={StyleSheet.absoluteFill} />
      {children}
      {legenda ? (
        <Texto tipo="legenda" cor="branco" linhas={1} style={estilos.legenda}>
          {legenda}
        </Texto>
      ) : null}
    </View>
  </Toque>
);

const estilos = StyleSheet.create({
  grade: { flexDirection: 'row', flexWrap: 'wrap' },
  lugar: { width: '33.33%', padding: 2 },
  quadro: { aspectRatio: 4 / 3, borderRadius: radius.sm, overflow: 'hidden' },
  legenda: { marginTop: 'auto', paddingHorizontal: 4, backgroundColor: `${palette.black}99` },
});
