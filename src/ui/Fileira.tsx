import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import { spacing } from './tema';

type Props = {
  /** The margin of the page or card around it: the row scrolls up to the edge. */
  margem?: number;
  children: ReactNode;
};

/** Chips in one line that scrolls sideways. */
export const Fileira = ({ margem = spacing.lg, children }: Props) => (
  <ScrollView
    horizontal
    showsHorizontalScrollIndicator={false}
    keyboardShouldPersistTaps="handled"
    style={{ flexGrow: 0, marginHorizontal: -margem }}
    contentContainerStyle={{ gap: spacing.sm, paddingHorizontal: margem, paddingVertical: 2 }}
  >
    {children}
  </ScrollView>
);
