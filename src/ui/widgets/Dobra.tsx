import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Cor } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';
import { Coluna } from './Arranjo';
import { Cartao } from './Cartao';
import { Ico, type NomeIcone } from './Ico';
import { Texto } from './Texto';
import { Toque } from './Toque';

type Props = {
  titulo: string;
  subtitulo?: string;
  icone?: NomeIcone;
  cor?: Cor;
  /** Before the arrow: a count, a badge; nothing that can be tapped. */
  direita?: ReactNode;
  abertaNoInicio?: boolean;
  /** Where the screen decides which one is open. */
  aberta?: boolean;
  aoAlternar?: (aberta: boolean) => void;
  children: ReactNode;
};

/** A card that folds up to its title. */
export function Dobra({ titulo, subtitulo, icone, cor = 'acento', direita, children, ...estado }: Props) {
  const [propria, setPropria] = useState(estado.abertaNoInicio ?? false);
  const aberta = estado.aberta ?? propria;
  const alternar = () => {
    setPropria(!aberta);
    estado.aoAlternar?.(!aberta);
  };
  return (
    <Cartao rente>
      <Toque aria-expanded={aberta} onPress={alternar} style={estilos.topo}>
        {icone && <Ico name={icone} size={20} color={cor} />}
        <Coluna flex gap={0}>
          <Texto tipo="destaque">{titulo}</Texto>
          {subtitulo ? <Texto tipo="legenda">{subtitulo}</Texto> : null}
        </Coluna>
        {direita}
        <Ico name={aberta ? 'chevron-up' : 'chevron-down'} size={22} color="secundario" />
      </Toque>
      {aberta && <View style={estilos.conteudo}>{children}</View>}
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  topo: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    minHeight: 52,
    paddingHorizontal: spacing.lg,
    paddingVertical: spacing.md,
  },
  conteudo: { gap: spacing.md, padding: spacing.lg, paddingTop: spacing.xs },
});
