/** Which circuit a point belongs to, what a new one starts with, and what a room should have at least. */

import type { Andar, Desenho, Equipamento } from '@/engenharia/desenho';
import { temTomada, tensaoDeForca } from '@/engenharia/motores/eletrico/pontos';
import { MotorEletrico } from '@/engenharia/motores/motorEletrico';
import { soma } from '@/engenharia/motores/numeros';
import { ambienteEm, type ComodoDoAndar, comodoEm } from '../modelo/paredes';
import { circuitoDe, equipamentosDe, porNumero, temCarga } from './fiacao';

export const circuitosDe = (desenho: Desenho) =>
  [...new Set(equipamentosDe(desenho).map(circuitoDe))].filter(Boolean).sort(porNumero);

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
  const tomadas = dentro.filter(temTomada);
  const minimo = MotorEletrico.previsaoAmbiente({
    nome,
    area: ambiente.area / 10_000,
    perimetro: ambiente.perimetro / 100,
  });
  return {
    ...minimo,
    cargaPrevista: soma(minimo.tomadasVA, (va) => va),
    luz: soma(
      dentro.filter(({ tipo }) => tipo === 'lampada'),
      MotorEletrico.potPonto,
    ),
    tomadas: tomadas.length,
    cargaDasTomadas: soma(tomadas, MotorEletrico.potPonto),
  };
}

/** The power that the standard foresees for one more socket here, where the calculation would presume less. */
export function potenciaPrevista(andar: Andar, nova: Equipamento): number | undefined {
  const geral = (e: Equipamento) => temTomada(e) && !e.sub?.endsWith('_220');
  const comodo = geral(nova) ? comodoEm(andar, nova) : undefined;
  if (!comodo) return undefined;
  const cargas = andar.equipamentos
    .filter((e) => geral(e) && ambienteEm(andar, e) === comodo.ambiente)
    .map(MotorEletrico.potPonto)
    .sort((a, b) => b - a);
  const falta = previsaoDoComodo(andar, comodo).tomadasVA.find((va, i) => va > (cargas[i] ?? 0));
  return falta && falta > MotorEletrico.potPonto(nova) ? falta : undefined;
}

/** An air conditioner runs on the network's 220 V, whichever way that is wired. */
export const tensaoPrevista = ({ eletrica }: Desenho, { tipo, sub }: Pick<Equipamento, 'tipo' | 'sub'>) =>
  tipo === 'ponto_forca' && sub === 'ar' ? tensaoDeForca(MotorEletrico.config(eletrica)) : undefined;
