import { StyleSheet, View } from 'react-native';
import { palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Nota } from '@/ui/widgets/Cartao';
import { Texto } from '@/ui/widgets/Texto';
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
                <Texto style={estilos.conta}>{conta}</Texto>
                <Texto peso="extrabold" cor={legivel(cor)}>
                  {dB.toFixed(2)} dB
                </Texto>
              </View>
              <View style={[estilos.trilho, { backgroundColor: tema.bgMuted }]}>
                <View style={[estilos.barra, { width: `${(dB / escala) * 100}%`, backgroundColor: cor }]} />
              </View>
            </View>
          ))}
        <Nota faixa={sinal} style={estilos.linha}>
          <Texto style={estilos.conta}>Power Budget total</Texto>
          <Texto peso="extrabold" cor={legivel(sinal)}>
            {budget.toFixed(1)} dB
          </Texto>
        </Nota>
      </View>
    </Cartao>
  );
}

const estilos = StyleSheet.create({
  lista: { gap: spacing.md },
  item: { gap: 6 },
  linha: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center', gap: spacing.sm },
  conta: { flexShrink: 1 },
  trilho: { height: 8, borderRadius: radius.full, overflow: 'hidden' },
  barra: { height: 8, borderRadius: radius.full },
});
