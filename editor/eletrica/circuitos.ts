/** Which circuit a point belongs to, and what a room should have at least. */

import type { Andar, Desenho, Equipamento } from '@/engenharia/desenho';
import { MotorEletrico } from '@/engenharia/motores/motorEletrico';
import { soma } from '@/engenharia/motores/numeros';
import { ambienteEm, type ComodoDoAndar } from '../modelo/paredes';
import { circuitoDe, equipamentosDe, temCarga } from './fiacao';

export const circuitosDe = (desenho: Desenho) =>
  [...new Set(equipamentosDe(desenho).map(circuitoDe))]
    .filter(Boolean)
    .sort((a, b) => a.localeCompare(b, 'pt-BR', { numeric: true }));

/** Never the number of an emptied circuit whose settings are still there. */
export function novoCircuito(desenho: Desenho): string {
  const usados = new Set([...circuitosDe(desenho), ...Object.keys(desenho.circuitos ?? {})]);
  let n = 1;
  while (usados.has(String(n))) n++;
  return String(n);
}

/** The standard's minimum for a room, beside what is drawn in it. */
export function previsaoDoComodo(andar: Andar, { ambiente, nome }: Pick<ComodoDoAndar, 'ambiente' | 'nome'>) {
  const dentro = andar.equipamentos.filter((e) => temCarga(e) && ambienteEm(andar, e) === ambiente);
  const ehTomada = ({ tipo }: Equipamento) => tipo === 'tomada' || tipo === 'interruptor';
  return {
    ...MotorEletrico.previsaoAmbiente({ nome, area: ambiente.area / 10_000, perimetro: ambiente.perimetro / 100 }),
    luz: soma(
      dentro.filter(({ tipo }) => tipo === 'lampada'),
      MotorEletrico.potPonto,
    ),
    tomadas: dentro.filter(ehTomada).length,
  };
}
