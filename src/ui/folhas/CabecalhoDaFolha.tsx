import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { spacing } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';
import { BotaoDeIcone } from '@/ui/widgets/Toque';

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
      <BotaoDeIcone icone="close" tamanho={24} rotulo="Fechar" onPress={aoFechar} style={estilos.fechar} />
    </View>
  );
}

const estilos = StyleSheet.create({
  topo: { flexDirection: 'row', alignItems: 'center', marginBottom: spacing.sm },
  fechar: { marginRight: -10 },
});
