import { arredondar } from '@/core/numeros';
import type { Resultado } from '../resultado';
import { atenuacaoDe, PERDA_USUAL, perdaDoSplitter } from './enlace';

export const PADRAO = {
  budgetEquip: 28,
  tipoFibra: 'G652D',
  conectores: 2,
  emendas: 0,
  splitter: 'Nenhum',
  margem: 3,
};

export function distanciaMaxima(e: typeof PADRAO): Resultado | string {
  const atenuacao = atenuacaoDe(e.tipoFibra);
  if (atenuacao === null || e.budgetEquip === 0) return 'Selecione o equipamento para calcular o alcance';
  const componentes = e.conectores * PERDA_USUAL.conector + e.emendas * PERDA_USUAL.fusao + perdaDoSplitter(e.splitter);
  const perdaFixa = componentes + e.margem;
  // Tenths of dB do not add up exactly, and a budget that is just used up leaves nothing.
  const budgetUtil = arredondar(e.budgetEquip - perdaFixa, 6);
  const distMax = Math.max(budgetUtil / atenuacao, 0);
  const distAbsoluta = Math.max((e.budgetEquip - componentes) / atenuacao, 0);
  return {
    titulo: 'Distância máxima do enlace',
    ...(distMax >= 1
      ? { valor: distMax.toFixed(2), unidade: 'km' }
      : { valor: (distMax * 1000).toFixed(0), unidade: 'm' }),
    ...(distMax > 0
      ? { status: 'ok', statusTexto: `Distância absoluta (sem margem): ${distAbsoluta.toFixed(2)} km` }
      : { status: 'reprovado', statusTexto: 'Budget insuficiente — verifique os componentes' }),
    secundarios: [
      { label: 'Power budget', valor: `${e.budgetEquip} dB` },
      { label: 'Perda fixa', valor: `${perdaFixa.toFixed(2)} dB` },
      { label: 'Budget p/ fibra', valor: `${budgetUtil.toFixed(2)} dB` },
      { label: 'Atenuação fibra', valor: `${atenuacao} dB/km` },
      { label: 'Margem usada', valor: `${e.margem} dB` },
    ],
    nota: `Budget útil para fibra = ${e.budgetEquip} dB (equip.) − ${perdaFixa.toFixed(2)} dB (componentes+margem) = ${budgetUtil.toFixed(2)} dB`,
  };
}
