import { comVirgula, numOuNull } from '@/core/numeros';
import type { ResultadoFio } from '@/engenharia/motores/eletrico/calculadoras';
import { MotorEletrico } from '@/engenharia/motores/motorEletrico';
import type { Resultado } from '../resultado';

export const PADRAO = {
  corrente: '',
  metodo: 'B1',
  temp: 30,
  grupo: 1,
  material: 'cobre',
  isolacao: 'pvc',
  carregados: '2',
};
type Entradas = typeof PADRAO;

export const dimensionar = (e: Entradas) =>
  MotorEletrico.dimensionarFio({ ...e, I: numOuNull(e.corrente), carregados: Number(e.carregados) });

export const emMm2 = (bitola: number) => comVirgula(bitola);

export function bitolaMinima(e: Entradas, r: ResultadoFio | null): Resultado | string {
  if (!r) return 'Informe a corrente de projeto para ver a bitola recomendada';
  const { recomendada, iCorrigida } = r;
  if (!recomendada) {
    return {
      titulo: 'Bitola recomendada',
      valor: '>95',
      unidade: 'mm²',
      status: 'reprovado',
      statusTexto: 'Acima de 95mm² — consulte projeto específico',
    };
  }
  return {
    titulo: 'Bitola mínima recomendada',
    valor: emMm2(recomendada.bitola),
    unidade: 'mm²',
    status: 'ok',
    statusTexto: `Suporta até ${recomendada.imax.toFixed(1)} A com os fatores aplicados`,
    secundarios: [
      { label: 'Corrente de projeto', valor: `${numOuNull(e.corrente)?.toFixed(1)} A` },
      { label: 'Corrente corrigida', valor: `${iCorrigida.toFixed(1)} A` },
      { label: 'Material', valor: e.material === 'cobre' ? 'Cobre' : 'Aluminio' },
      { label: 'Método', valor: e.metodo },
    ],
    nota: [...r.pendencias, r.fonte].join(' '),
  };
}
