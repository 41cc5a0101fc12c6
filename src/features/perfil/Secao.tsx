import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, spacing, useTheme } from '@/ui/tema/tema';

/** A titled part of an account screen. */
export const Secao = ({ titulo, children }: { titulo: string; children: ReactNode }) => (
  <View style={estilos.secao}>
    <Text role="heading" style={[estilos.titulo, { color: useTheme().text }]}>
      {titulo}
    </Text>
    {children}
  </View>
);

const estilos = StyleSheet.create({
  secao: { gap: spacing.md, marginTop: spacing.xxl },
  titulo: { fontSize: fontSize.lg, fontWeight: fontWeight.bold },
});
