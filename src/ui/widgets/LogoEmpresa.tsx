import { useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { ImagemAutenticada } from './ImagemAutenticada';

const proporcoes = new Map<string, number>();

export const larguraDaLogo = (altura: number, proporcao: number, maximo: number) =>
  Number.isFinite(proporcao) && proporcao > 0 ? Math.max(1, Math.min(maximo, Math.round(altura * proporcao))) : altura;

type Props = { uri: string; altura: number; maxLargura?: number; estilo?: StyleProp<ViewStyle>; acessivel?: boolean };

/** A company's logo, in a box as wide as its shape asks for. */
export function LogoEmpresa({ uri, altura, maxLargura = altura * 2, estilo, acessivel = true }: Props) {
  const [ultima, setUltima] = useState(1);
  const width = larguraDaLogo(altura, proporcoes.get(uri) ?? ultima, maxLargura);
  return (
    <View
      role="img"
      aria-label="Logo da empresa"
      accessible={acessivel}
      aria-hidden={!acessivel}
      style={[estilo, { width, height: altura, overflow: 'hidden' }]}
    >
      <ImagemAutenticada
        source={{ uri }}
        contentFit="contain"
        style={StyleSheet.absoluteFill}
        onLoad={({ source }) => {
          if (!(source.width > 0 && source.height > 0)) return;
          proporcoes.set(uri, source.width / source.height);
          setUltima(source.width / source.height);
        }}
      />
    </View>
  );
}
