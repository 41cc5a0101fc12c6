import { StyleSheet, View } from 'react-native';
import { radius } from '@/ui/tema/tema';

/** A thin bar, divided in proportion to its parts; each has a colour of its own. */
export function BarraDePartes({ partes }: { partes: readonly { valor: number; cor: string }[] }) {
  const presentes = partes.filter(({ valor }) => valor > 0);
  if (presentes.length === 0) return null;
  return (
    <View aria-hidden style={estilos.barra}>
      {presentes.map(({ valor, cor }) => (
        <View key={cor} style={{ flex: valor, minWidth: 3, backgroundColor: cor }} />
      ))}
    </View>
  );
}

const estilos = StyleSheet.create({
  barra: { flexDirection: 'row', gap: 2, height: 6, borderRadius: radius.full, overflow: 'hidden' },
});
