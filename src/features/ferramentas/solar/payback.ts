import { numOuNull } from '@/core/numeros';
import { reaisInteiros } from '@/ui/textos/formatos';
import { lerMilhares } from '../digitado';
import type { Resultado, Status } from '../resultado';

export const PADRAO = { custo: '', geracao: '', tarifa: '0.90', inflacao: '8' };
type Entradas = typeof PADRAO;

export type Retorno = {
  custo: number;
  econAno1: number;
  /** years, at today's tariff */
  paybackSimples: number;
  /** whole years, with the tariff rising; 0 when 30 years are not enough */
  paybackInfl: number;
  /** savings accumulated by the end of each of 30 years */
  anosArray: number[];
};

export function calcularRetorno(e: Entradas): Retorno | null {
  const custo = lerMilhares(e.custo) ?? 0;
  const geracao = lerMilhares(e.geracao) ?? 0;
  const tarifa = numOuNull(e.tarifa) ?? 0;
  if (custo <= 0 || geracao <= 0 || tarifa <= 0) return null;
  const econAno1 = geracao * 12 * tarifa;
  const aumento = 1 + inflacao(e) / 100;
  let acumulado = 0;
  const anosArray = Array.from({ length: 30 }, (_, ano) => {
    acumulado += econAno1 * aumento ** ano;
    return acumulado;
  });
  const paybackInfl = anosArray.findIndex((economia) => economia >= custo) + 1;
  return { custo, econAno1, paybackSimples: custo / econAno1, paybackInfl, anosArray };
}

/** Left empty, the tariff does not rise. */
const inflacao = (e: Entradas) => numOuNull(e.inflacao) ?? 0;

function julgar(anos: number): Status {
  if (anos === 0 || anos > 12) return 'reprovado';
  return anos > 8 ? 'atencao' : 'ok';
}

export function resultadoDoRetorno(e: Entradas, r: Retorno | null): Resultado | string {
  if (!r) return 'Preencha os dados do sistema para calcular o retorno';
  const { custo, econAno1, paybackSimples, paybackInfl, anosArray } = r;
  const [econ10 = 0, econ25 = 0] = [anosArray[9], anosArray[24]];
  const simples =
    paybackSimples >= 1 ? `${paybackSimples.toFixed(1)} anos` : `${(paybackSimples * 12).toFixed(0)} meses`;
  return {
    titulo: 'Payback com inflação da energia',
    valor: paybackInfl ? String(paybackInfl) : '—',
    unidade: paybackInfl ? 'anos' : '',
    status: julgar(paybackInfl),
    statusTexto: `Payback simples: ${simples} · com inflação: ${paybackInfl ? `${paybackInfl} anos` : 'além de 30 anos'}`,
    secundarios: [
      { label: 'Economia no 1º ano', valor: reaisInteiros(econAno1) },
      { label: 'Economia em 10 anos', valor: reaisInteiros(econ10) },
      { label: 'Economia em 25 anos', valor: reaisInteiros(econ25) },
      { label: 'Lucro em 25 anos', valor: reaisInteiros(econ25 - custo) },
    ],
    nota: `Considerando inflação de ${e.inflacao || inflacao(e)}%/ano na tarifa de energia.`,
  };
}
