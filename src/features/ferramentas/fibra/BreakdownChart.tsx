import { StyleSheet, Text, View } from 'react-native';
import { fontSize, fontWeight, palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { useLegivel } from '../pecas/acento';
import { Cartao } from '../pecas/Cartao';
import type { Orcamento } from './orcamento';

/** Where the light is lost, each loss as its share of the whole. */
export function BreakdownChart({ perdas, splitter, total, budget }: Orcamento) {
  const tema = useTheme();
  const legivel = useLegivel();
  const escala = 1.1 * Math.max(total, budget);
  const sinal = budget > total ? palette.green : palette.red;
  return (
    <Cartao titulo="BREAKDOWN DE PERDAS (dB)">
      <View style={estilos.lista}>
        {[...perdas, splitter]
          .filter(({ dB }) => dB > 0)
          .map(({ label, conta, dB, cor }) => (
            <View key={label} style={estilos.item}>
              <View style={estilos.linha}>
                <Text style={[estilos.conta, { color: tema.text }]}>{conta}</Text>
                <Text style={[estilos.dB, { color: legivel(cor) }]}>{dB.toFixed(2)} dB</Text>
              </View>
              <View style={[estilos.trilho, { backgroundColor: tema.bgMuted }]}>
                <View style={[estilos.barra, { width: `${(dB / escala) * 100}%`, backgroundColor: cor }]} />
              </View>
            </View>
          ))}
        <View style={[estilos.linha, estilos.budget, { borderLeftColor: sinal, backgroundColor: tema.bgMuted }]}>
          <Text style={[estilos.conta, { color: tema.text }]}>Power Budget total</Text>
          <Text style={[estilos.dB, { color: legivel(sinal) }]}>{budget.toFixed(1)} dB</Text>
        </View>
      </View>
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  lista: { gap: spacing.md },
  item: { gap: 6 },
  linha: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center', gap: spacing.sm },
  conta: { flexShrink: 1, fontSize: fontSize.base },
  dB: { fontSize: fontSize.base, fontWeight: fontWeight.extrabold },
  trilho: { height: 8, borderRadius: radius.full, overflow: 'hidden' },
  barra: { height: 8, borderRadius: radius.full },
  budget: { padding: spacing.md, borderLeftWidth: 3, borderRadius: radius.sm },
});
