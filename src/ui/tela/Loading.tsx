import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { fontSize, spacing, useTheme } from '@/ui/tema/tema';

type Props = { label?: string; fullscreen?: boolean };

export function Loading({ label, fullscreen = false }: Props) {
  const tema = useTheme();
  return (
    <View style={[estilos.bloco, fullscreen && { flex: 1, backgroundColor: tema.bg }]}>
      <ActivityIndicator size="large" color={tema.brand} accessibilityLabel={label ?? 'Carregando'} />
      {label ? <Text style={[estilos.texto, { color: tema.textSecond }]}>{label}</Text> : null}
    </View>
  );
}

const estilos = StyleSheet.create({
  bloco: { alignItems: 'center', justifyContent: 'center', padding: spacing.xxl, gap: spacing.md },
  texto: { fontSize: fontSize.base, textAlign: 'center' },
});
