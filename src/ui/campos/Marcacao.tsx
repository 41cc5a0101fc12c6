import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { spacing } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';
import { Ico } from '@/ui/widgets/Ico';
import { Texto } from '@/ui/widgets/Texto';
import { ALVO, Toque } from '@/ui/widgets/Toque';
import { Interruptor } from './Interruptor';

type Props = { titulo: string; dica?: string; valor: boolean; aoMudar: (valor: boolean) => void; disabled?: boolean };

const Textos = ({ titulo, dica }: Pick<Props, 'titulo' | 'dica'>) => (
  <Coluna flex gap={0}>
    <Texto tipo="destaque">{titulo}</Texto>
    {dica ? <Texto tipo="legenda">{dica}</Texto> : null}
  </Coluna>
);

/** A box to tick, with what it means; `unica` draws it round, as one of a group. */
export function Marcacao({ titulo, dica, valor, aoMudar, disabled, unica }: Props & { unica?: boolean }) {
  const [cheia, vazia] = unica
    ? (['radiobox-marked', 'radiobox-blank'] as const)
    : (['checkbox-marked', 'checkbox-blank-outline'] as const);
  return (
    <Toque
      role={unica ? 'radio' : 'checkbox'}
      aria-checked={valor}
      disabled={disabled}
      onPress={() => aoMudar(unica || !valor)}
      style={estilos.linha}
    >
      <Ico name={valor ? cheia : vazia} size={24} color={valor ? 'acento' : 'secundario'} />
      <Textos titulo={titulo} dica={dica} />
    </Toque>
  );
}

/** A switch, with what it means. */
export const LinhaDeInterruptor = ({ titulo, dica, icone, ...interruptor }: Props & { icone?: ReactNode }) => (
  <Interruptor {...interruptor}>
    {icone}
    <Textos titulo={titulo} dica={dica} />
  </Interruptor>
);

const estilos = StyleSheet.create({
  linha: { flexDirection: 'row', alignItems: 'center', gap: spacing.md, minHeight: ALVO },
});
