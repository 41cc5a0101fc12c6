import type { ScrollViewProps } from 'react-native';
import { spacing } from '@/ui/tema/tema';
import type { Central } from './central';
import type { Alvo } from './fila';

export type PropsDaAba = {
  /** Null before the first load. */
  central: Central | null;
  ir: (alvo: Alvo) => void;
  refreshControl: ScrollViewProps['refreshControl'];
};

export const estiloDaAba = { flexGrow: 1, gap: spacing.sm, padding: spacing.lg, paddingTop: spacing.xs };
