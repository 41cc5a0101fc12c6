import { Image } from 'expo-image';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { resolveMediaUrl } from '@/core/session/api';
import { useTom } from '@/ui/tema/cores';
import { radius } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';
import { aspectoDoTipo } from './aspecto';

type Props = {
  item: { tipo?: string | null; imagem_url: string | null };
  /** Without one, it is as wide as its place. */
  lado?: number;
};

/** An item's cover; the sign of its type where it has none, or none that can be fetched now. */
export function Miniatura({ item, lado }: Props) {
  const { icone, cor } = aspectoDoTipo(item.tipo ?? null);
  const tom = useTom(cor);
  const uri = resolveMediaUrl(item.imagem_url);
  const [falhou, setFalhou] = useState<string>();
  return (
    <View aria-hidden style={[estilos.quadro, { width: lado ?? '100%', backgroundColor: tom.fundo }]}>
      {uri && uri !== falhou ? (
        <Image source={{ uri }} contentFit="cover" onError={() => setFalhou(uri)} style={StyleSheet.absoluteFill} />
      ) : (
        <Ico name={icone} size={lado ? lado / 2 : 36} color={tom.texto} />
      )}
    </View>
  );
}

const estilos = StyleSheet.create({
  quadro: {
    aspectRatio: 1,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.md,
    overflow: 'hidden',
  },
});
