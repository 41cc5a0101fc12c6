import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useContorno } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { Coluna } from '@/ui/widgets/Arranjo';

/** A frame around what belongs together within a section or a sheet. */
export const Moldura = ({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) => (
  <Coluna style={[estilos.moldura, { borderColor: useContorno() }, style]}>{children}</Coluna>
);

const estilos = StyleSheet.create({ moldura: { padding: spacing.md, borderWidth: 1, borderRadius: radius.md } });
