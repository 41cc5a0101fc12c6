import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { spacing } from '@/ui/tema/tema';

/** What scrolls within a sheet. It reaches the sheet's edges, so that a `Fileira` in it does too. */
export const Miolo = ({ children }: { children: ReactNode }) => (
  <ScrollView
    keyboardShouldPersistTaps="handled"
    style={{ marginHorizontal: -spacing.lg, marginBottom: spacing.sm }}
    contentContainerStyle={{ gap: spacing.md, paddingHorizontal: spacing.lg, paddingVertical: spacing.sm }}
  >
    {children}
  </ScrollView>
);
