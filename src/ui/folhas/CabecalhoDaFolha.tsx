import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTecladoAberto } from '@/ui/tela/useRodapeSeguro';
import { spacing } from '@/ui/tema/tema';
import { letrasGrandes } from '@/ui/widgets/Arranjo';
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
  // A small phone has no room for large letters, the keyboard and the field that is typed into.
  const soTitulo = useTecladoAberto() && letrasGrandes();
  return (
    <View style={estilos.topo}>
      <View style={{ flex: 1, gap: 2 }}>
        <Texto tipo="titulo" role="heading">
          {titulo}
        </Texto>
        {subtitulo && !soTitulo ? <Texto cor="secundario">{subtitulo}</Texto> : null}
        {!soTitulo && children}
      </View>
      <BotaoDeIcone icone="close" tamanho={24} rotulo="Fechar" onPress={aoFechar} style={estilos.fechar} />
    </View>
  );
}

const estilos = StyleSheet.create({
  topo: { flexDirection: 'row', alignItems: 'center', marginBottom: spacing.sm },
  fechar: { marginRight: -10 },
});
