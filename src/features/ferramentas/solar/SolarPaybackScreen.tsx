/*
 * Collects cost, generation, tariff and energy inflation, and shows when the investment pays off,
 * with a chart beneath. The inputs live in `useValoresSalvos`, and the rest is recalculated from
 * them at each render.
 */
import { Texto } from '@/ui/widgets/Texto';
import { Calculadora } from '../pecas/Calculadora';
import { Cartao } from '../pecas/Cartao';
import { Field } from '../pecas/Field';
import { useValoresSalvos } from '../useValoresSalvos';
import { Grafico } from './Grafico';
import { calcularRetorno, PADRAO, resultadoDoRetorno } from './payback';

export function SolarPaybackScreen() {
  const { valores, campo } = useValoresSalvos('solar-payback', PADRAO);
  // Calculated once and shared, so the result and the chart rest on the same figures. When it is
  // empty no chart is drawn, while `resultadoDoRetorno` still runs and has to cope with that case.
  const retorno = calcularRetorno(valores);
  return (
    <Calculadora
      categoria="solar"
      icone="trending-up"
      titulo="Payback Solar"
      subtitulo="Retorno do investimento com inflação da energia"
      resultado={resultadoDoRetorno(valores, retorno)}
      depois={retorno && <Grafico anos={retorno.anosArray} custo={retorno.custo} />}
    >
      <Cartao titulo="DADOS DO SISTEMA">
        <Field
          label="CUSTO DO SISTEMA (R$)"
          dica="Ex: 25000"
          leftIcon={
            <Texto tamanho="lg" cor="apagado">
              R$
            </Texto>
          }
          {...campo('custo')}
        />
        <Field label="GERAÇÃO MENSAL ESTIMADA (kWh)" dica="Ex: 400" {...campo('geracao')} />
        <Field label="TARIFA DE ENERGIA (R$/kWh)" dica="0,90" {...campo('tarifa')} />
        <Field label="INFLAÇÃO DA ENERGIA (% AO ANO)" dica="8" {...campo('inflacao')} />
      </Cartao>
    </Calculadora>
  );
}
