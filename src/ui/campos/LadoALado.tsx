import type { ReactNode } from 'react';
import { PixelRatio, View } from 'react-native';
import { spacing } from '@/ui/tema/tema';

/** Fields of a form in one row, as far as they fit. */
export const LadoALado = ({ children }: { children: ReactNode }) => (
  <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: spacing.md }}>{children}</View>
);

/** The place of a field in such a row; one that needs more than is left goes to the next line. */
export const comLargura = (minima: number) => ({
  flexGrow: 1,
  flexShrink: 1,
  flexBasis: minima * PixelRatio.getFontScale(),
  minWidth: 0, // as on a phone, a long word breaks in the browser too
});
