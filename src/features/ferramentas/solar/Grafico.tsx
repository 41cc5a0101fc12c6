/*
 * Compares the accumulated savings at five chosen years with the cost of the system, which is
 * drawn as a dashed line across the bars. Bars and line share one scale, so a bar that reaches the
 * line has paid for the system, and its colour changes on the same comparison. Everything is
 * derived from the two props at each render.
 */
import { StyleSheet, View } from 'react-native';
import { palette, radius, spacing, useTheme } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';
import { useAcento, useLegivel } from '../pecas/acento';
import { Cartao, Rotulo } from '../pecas/Cartao';

const ALTURA = 120;
/**
 * Years counted from 1; the last one needs 25 entries in `anos`.
 */
const ANOS = [5, 10, 15, 20, 25];

/**
 * 850 becomes R$850 and 12400 becomes R$12k, short enough for a narrow column.
 */
const curto = (valor: number) => (valor >= 1000 ? `R$${(valor / 1000).toFixed(0)}k` : `R$${valor.toFixed(0)}`);

/** The accumulated savings beside the cost of the system. */
export function Grafico({ anos, custo }: { anos: number[]; custo: number }) {
  const tema = useTheme();
  const { cor, texto } = useAcento();
  const vermelho = useLegivel()(palette.red);
  // The scale covers every year given, not just the five drawn, and leaves 5% of room above the
  // highest value.
  const topo = 1.05 * Math.max(custo, ...anos);
  // With a cost of 25000 and a highest saving of 100000, `topo` is 105000 and the cost stands at
  // about 28.6 of 120. `PE` is added to that for the line, because its `bottom` counts from
  // beneath the year labels. As 28.6 is under half the height, the caption goes above the line; in
  // the upper half it goes below.
  const altura = (valor: number) => Math.min(valor / topo, 1) * ALTURA;
  return (
    <Cartao>
      <View style={estilos.grafico}>
        <Rotulo texto="ECONOMIA ACUMULADA (R$)" />
        <View style={estilos.colunas}>
          {ANOS.map((ano) => {
            // Year 1 is at index 0, so year 5 reads `anos[4]`; a year beyond the end counts as 0.
            const valor = anos[ano - 1] ?? 0;
            // Savings equal to the cost already count as paid back.
            const pago = valor >= custo;
            return (
              <View key={ano} style={estilos.coluna}>
                <Texto
                  tipo="legenda"
                  peso="bold"
                  cor={pago ? texto : 'apagado'}
                  linhas={1}
                  maxFontSizeMultiplier={1.1}
                  style={estilos.valor}
                >
                  {curto(valor)}
                </Texto>
                <View style={[estilos.caixa, { backgroundColor: tema.bgMuted }]}>
                  <View style={[estilos.barra, { height: altura(valor), backgroundColor: pago ? cor : `${cor}55` }]} />
                </View>
                <Texto tipo="legenda" peso="semibold" maxFontSizeMultiplier={1.1} style={estilos.ano}>
                  {ano}a
                </Texto>
              </View>
            );
          })}
          <View style={[estilos.custo, { bottom: PE + altura(custo), borderColor: vermelho }]}>
            <Texto
              tamanho="xs"
              peso="bold"
              cor="perigo"
              style={[
                estilos.custoTexto,
                altura(custo) > ALTURA / 2 ? { top: 2 } : { bottom: 2 },
                { backgroundColor: tema.bgCard },
              ]}
            >
              Custo do sistema
            </Texto>
          </View>
        </View>
        <Texto tipo="legenda" centro style={estilos.nota}>
          Barras laranjas = após o payback
        </Texto>
      </View>
    </Cartao>
  );
}

/** The room of the years beneath the bars. */
const PE = 22;

const estilos = StyleSheet.create({
  grafico: { gap: spacing.md },
  colunas: { flexDirection: 'row', gap: spacing.sm },
  coluna: { flex: 1, alignItems: 'center' },
  valor: { height: 20 },
  caixa: {
    alignSelf: 'stretch',
    height: ALTURA,
    justifyContent: 'flex-end',
    borderRadius: radius.sm,
    overflow: 'hidden',
  },
  barra: { borderTopLeftRadius: radius.sm, borderTopRightRadius: radius.sm },
  ano: { height: PE },
  custo: { position: 'absolute', left: 0, right: 0, borderTopWidth: 1.5, borderStyle: 'dashed' },
  custoTexto: { position: 'absolute', right: 0, paddingHorizontal: 4, borderRadius: 4 },
  nota: { fontStyle: 'italic' },
});
