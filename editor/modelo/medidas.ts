/** Lengths and areas as people read them. */
import { arredondar, comVirgula } from '@/core/numeros';
import type { AjustesDeCota } from '@/engenharia/desenho';
import { fixo } from '@/engenharia/motores/numeros';
import { limitar } from './plano';

const CM_POR_UNIDADE = { m: 100, cm: 1, mm: 0.1 };

/** A number without trailing zeros, with a decimal comma. */
export const curto = (n: number, casas = 2) => comVirgula(arredondar(n, casas));
export const emMetros = (cm: number) => `${fixo(cm / 100)} m`;
export const emMetrosQuadrados = (cm2: number) => `${fixo(cm2 / 10_000)} m²`;

export function textoDaCota(cm: number, ajustes: AjustesDeCota = {}): string {
  const unidade = ajustes.unidade && ajustes.unidade in CM_POR_UNIDADE ? ajustes.unidade : 'm';
  const casas = limitar(Number(ajustes.casas ?? (unidade === 'm' ? 2 : 0)) || 0, 0, 3);
  const numero = fixo(cm / CM_POR_UNIDADE[unidade], casas);
  return ajustes.semUnidade ? numero : `${numero} ${unidade}`;
}
