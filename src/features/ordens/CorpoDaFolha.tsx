import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { spacing } from '@/ui/tema/tema';

/** The part of a sheet that scrolls when the keyboard or a small phone leaves it too little room. */
export const CorpoDaFolha = ({ children }: { children: ReactNode }) => (
  <ScrollView
    keyboardShouldPersistTaps="handled"
    contentContainerStyle={{ gap: spacing.md, paddingVertical: spacing.md }}
  >
    {children}
  </ScrollView>
);
