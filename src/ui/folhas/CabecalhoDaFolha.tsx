import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { spacing } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { Toque } from '@/ui/widgets/Toque';

type Props = {
  titulo: string;
  subtitulo?: string;
  aoFechar: () => void;
  /** Beneath the texts: a badge. */
  children?: ReactNode;
};

/** The head of a tall sheet. */
export function CabecalhoDaFolha({ titulo, subtitulo, aoFechar, children }: Props) {
  return (
    <View style={estilos.topo}>
      <View style={{ flex: 1, gap: 2 }}>
        <Texto tipo="titulo" role="heading">
          {titulo}
        </Texto>
        {subtitulo ? <Texto cor="secundario">{subtitulo}</Texto> : null}
        {children}
      </View>
      <Toque rotulo="Fechar" onPress={aoFechar} style={estilos.fechar}>
        <Ico name="close" size={24} color="secundario" />
      </Toque>
    </View>
  );
}

const estilos = StyleSheet.create({
  topo: { flexDirection: 'row', alignItems: 'center', marginBottom: spacing.sm },
  fechar: { width: 44, height: 44, marginRight: -10, alignItems: 'center', justifyContent: 'center' },
});
