import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { rolagemLateral } from '@/platform/rolagemLateral';
import { spacing } from '@/ui/tema/tema';

/** The margin of the page or card around it: the row scrolls up to the edge. */
const MARGEM = spacing.lg;

/** Chips in one line that scrolls sideways. */
export const Fileira = ({ children }: { children: ReactNode }) => (
  <ScrollView
    ref={rolagemLateral}
    horizontal
    showsHorizontalScrollIndicator={false}
    keyboardShouldPersistTaps="handled"
    style={{ flexGrow: 0, marginHorizontal: -MARGEM }}
    contentContainerStyle={{ gap: spacing.sm, paddingHorizontal: MARGEM, paddingVertical: 2 }}
  >
    {children}
  </ScrollView>
);
