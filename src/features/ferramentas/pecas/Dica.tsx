import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { fontSize, radius, spacing, useTheme } from '@/ui/tema/tema';
import { useAcento } from './acento';

/** Advice beside a result; `children` is its text. */
export function Dica({ children }: { children: ReactNode }) {
  const tema = useTheme();
  const { cor } = useAcento();
  return (
    <View style={[estilos.caixa, { backgroundColor: tema.bgMuted, borderLeftColor: cor }]}>
      <Text style={[estilos.texto, { color: tema.text }]}>{children}</Text>
    </View>
  );
}

const estilos = StyleSheet.create({
  caixa: { borderLeftWidth: 4, borderRadius: radius.md, padding: spacing.lg },
  texto: { fontSize: fontSize.base, lineHeight: 21 },
});
