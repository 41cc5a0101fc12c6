import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { Caixa } from '@/ui/folhas/Caixa';
import { fontSize, fontWeight, radius, spacing, useTheme } from '@/ui/tema/tema';

export type Andamento = { atual: number; total: number };

/** Over everything while contacts become clients. */
export function AndamentoDaImportacao({ atual, total }: Andamento) {
  const tema = useTheme();
  return (
    <Caixa style={estilos.caixa}>
      <ActivityIndicator size="large" color={tema.brand} />
      <Text style={[estilos.titulo, { color: tema.text }]}>Importando contatos...</Text>
      <Text style={{ color: tema.textSecond, fontSize: fontSize.base }}>{`${atual} de ${total}`}</Text>
      <View style={[estilos.trilho, { backgroundColor: tema.bgMuted }]}>
        <View style={{ height: '100%', width: `${Math.round((100 * atual) / total)}%`, backgroundColor: tema.brand }} />
      </View>
    </Caixa>
  );
}

const estilos = StyleSheet.create({
  caixa: { alignItems: 'center', gap: spacing.md, padding: spacing.xxl },
  titulo: { fontSize: fontSize.lg, fontWeight: fontWeight.bold },
  trilho: { width: '100%', height: 8, borderRadius: radius.full, overflow: 'hidden' },
});
