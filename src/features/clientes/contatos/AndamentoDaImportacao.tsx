import { ActivityIndicator, Modal, StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, radius, shadow, spacing, useTheme } from '../../../ui/tema';

export type Andamento = { atual: number; total: number };

/** Over everything while contacts become clients. */
export function AndamentoDaImportacao({ atual, total }: Andamento) {
  const tema = useTheme();
  return (
    <Modal visible transparent animationType="fade" statusBarTranslucent onRequestClose={() => undefined}>
      <View style={[estilos.fundo, { backgroundColor: tema.bgOverlay }]}>
        <View style={[estilos.caixa, shadow.lg, { backgroundColor: tema.bgCard }]}>
          <ActivityIndicator size="large" color={tema.brand} />
          <Text style={[estilos.titulo, { color: tema.text }]}>Importando contatos...</Text>
          <Text style={{ color: tema.textSecond, fontSize: fontSize.base }}>{`${atual} de ${total}`}</Text>
          <View style={[estilos.trilho, { backgroundColor: tema.bgMuted }]}>
            <View
              style={{ height: '100%', width: `${Math.round((100 * atual) / total)}%`, backgroundColor: tema.brand }}
            />
          </View>
        </View>
      </View>
    </Modal>
  );
}

const estilos = StyleSheet.create({
  fundo: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.xxl },
  caixa: {
    width: '100%',
    maxWidth: 320,
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.xxl,
    borderRadius: radius.xl,
  },
  titulo: { fontSize: fontSize.lg, fontWeight: fontWeight.bold },
  trilho: { width: '100%', height: 8, borderRadius: radius.full, overflow: 'hidden' },
});
