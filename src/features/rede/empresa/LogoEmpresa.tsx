/*
 * Draws a company's logo in a frame of fixed height whose width follows the picture once it has
 * loaded. Until then, and when there is no picture or it fails, the frame is square; the last two
 * cases show the name's initial.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { radius, shadow, useTheme } from '@/ui/tema/tema';
import { primeirasLetras } from '@/ui/textos/nomes';
import { ImagemAutenticada } from '@/ui/widgets/ImagemAutenticada';
import { Texto } from '@/ui/widgets/Texto';
import { larguraDaMoldura } from './pagina';

type Props = { uri?: string | null; nome: string; altura?: number };

/** The logo over a company's cover, in a frame that follows its shape; without one, the name's first letter. */
export function LogoEmpresa({ uri, nome, altura = 88 }: Props) {
  const { bgCard } = useTheme();
  const [proporcao, setProporcao] = useState(1);
  // Keeps the address that failed, not a flag, so a new uri is tried at once with nothing to
  // reset.
  const [falhou, setFalhou] = useState<string>();
  const visivel = uri && uri !== falhou;
  // At height 88, a picture twice as wide as high would need 80 × 2 + 8 = 168 and is held to 150;
  // a ratio of 1 gives 88.
  const width = larguraDaMoldura(altura, visivel ? proporcao : 1);
  return (
    <View style={[estilos.moldura, { width, height: altura, backgroundColor: bgCard, borderColor: bgCard }]}>
      {visivel ? (
        <ImagemAutenticada
          source={{ uri }}
          contentFit="contain"
          style={StyleSheet.absoluteFill}
          onError={() => setFalhou(uri)}
          onLoad={({ source }) => source.width > 0 && source.height > 0 && setProporcao(source.width / source.height)}
        />
      ) : (
        <Texto aria-hidden tamanho="5xl" peso="extrabold" cor="marca">
          {primeirasLetras(nome)}
        </Texto>
      )}
    </View>
  );
}

/**
 * The border of 4 on each side is the 8 that larguraDaMoldura sets apart; change them together.
 */
const estilos = StyleSheet.create({
  moldura: {
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 4,
    borderRadius: radius.xxl,
    overflow: 'hidden',
    ...shadow.md,
  },
});
