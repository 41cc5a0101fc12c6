import { arredondar } from '@/core/numeros';
import { numero, positivo, type Valor } from '@/engenharia/motores/numeros';
import { buscar, naFaixa } from '@/engenharia/motores/tabelas';
import { CAP } from './capacidades';
import {
  ALFA,
  DISJUNTORES,
  FCA,
  FCT,
  METODOS,
  R20,
  REDUCAO_NEUTRO,
  SECOES,
  TEMP_OPERACAO,
  XL,
  XL_MAIORES,
} from './tabelas';

/** Sections travel as text ("2.5"); a number reads the same. */
export type Secao = string | number;
type Codigo = string | null | undefined;

/** Current-carrying capacity, A, before correction factors; nothing outside the tables. */
export function capacidade(
  metodo: string,
  carregados: number,
  secao: Secao,
  material?: Codigo,
  isolacao?: Codigo,
): number | null {
  const posicao = METODOS.indexOf(metodo);
  const linha = buscar(buscar(buscar(CAP, material || 'cobre'), isolacao || 'pvc'), secao);
  return linha?.[posicao * 2 + (carregados === 3 ? 1 : 0)] ?? null;
}

/** A capacity under its correction factors. 90 A × 0.7 is 63 A, where plain multiplication falls a hair short. */
export const corrigir = (capacidade: number, fct: number, fca: number) => arredondar(capacidade * fct * fca, 6);

const tabelaTemperatura = (isolacao: Codigo, solo: boolean): readonly number[] =>
  buscar(FCT[solo ? 'solo' : 'ar'], isolacao || 'pvc') ?? [];

/** A temperature between two rows takes the hotter one; nothing outside the table. */
export function fatorTemperatura(t: number, isolacao?: Codigo, solo = false): number | null {
  return t >= 10 ? (tabelaTemperatura(isolacao, solo)[Math.ceil((t - 10) / 5)] ?? null) : null;
}

/** Above the table its hottest factor still applies, never 1. */
function fatorMaisQuente(isolacao: Codigo, solo: boolean): number {
  return tabelaTemperatura(isolacao, solo).at(-1) ?? 1;
}

/** The factor for sizing one circuit: below the table, cold earns no extra capacity. */
export function fatorSeguro(t: number, isolacao: Codigo, solo: boolean): number {
  return fatorTemperatura(t, isolacao, solo) ?? (t > 10 ? fatorMaisQuente(isolacao, solo) : 1);
}

/** The table's nearer end for a temperature outside it; its hottest factor for an unreadable one. */
export function fatorDaPonta(t: number, isolacao: Codigo, solo: boolean): number {
  return fatorTemperatura(Math.max(10, t), isolacao, solo) ?? fatorMaisQuente(isolacao, solo);
}

/** The number of grouped circuits: whole, and never below one. */
export const circuitosAgrupados = (n: Valor) => Math.max(1, Math.floor(numero(n) ?? 1));

export const fatorAgrupamento = (n: Valor) => naFaixa(FCA, circuitosAgrupados(n));

/** Ω/km at the operating temperature of the insulation; nothing for a section outside the table. */
export function resistencia(secao: Secao, material?: Codigo, isolacao?: Codigo): number | null {
  const r20 = buscar(buscar(R20, material || 'cobre'), secao);
  const alfa = buscar(ALFA, material || 'cobre');
  const operacao = buscar(TEMP_OPERACAO, isolacao || 'pvc');
  if (r20 === undefined || alfa === undefined || operacao === undefined) return null;
  return r20 * (1 + alfa * (operacao - 20));
}

/** Ω/km */
export const reatancia = (secao: Secao) => buscar(XL, secao) ?? XL_MAIORES;

/** Voltage drop in volts and in percent of V; L in metres. */
export function queda(
  I: number,
  L: number,
  secao: Secao,
  V: number,
  fases: number,
  fp?: number | null,
  material?: Codigo,
  isolacao?: Codigo,
): { dV: number; pct: number } | null {
  const R = resistencia(secao, material, isolacao);
  if (R === null) return null;
  const cos = fp && fp > 0 && fp <= 1 ? fp : 1;
  const sen = Math.sqrt(1 - cos * cos);
  const k = fases === 3 ? Math.sqrt(3) : 2;
  const dV = k * I * (L / 1000) * (R * cos + reatancia(secao) * sen);
  return { dV, pct: (dV / V) * 100 };
}

/** The smallest breaker rating that reaches the current; nothing above the series. */
export const disjuntorPara = (I: number): number | null => DISJUNTORES.find((d) => d >= I) ?? null;

interface Dimensionamento {
  /** breaker, A */
  In: number | null;
  sec: string;
  /** corrected capacity of `sec`, A */
  Ic: number;
}

/**
 * Breaker and conductor by Ib ≤ In ≤ Iz. When nothing serves, `sec` is the largest section, and the reader finds
 * `In` missing or `Ic` below it.
 */
export function dimensionar(
  I: number,
  carreg: number,
  minSec: number,
  fct: number,
  fca: number,
  metodo?: Codigo,
  material?: Codigo,
  isolacao?: Codigo,
): Dimensionamento {
  const In = disjuntorPara(I);
  const corrigida = (s: string) => corrigir(capacidade(metodo || 'B1', carreg, s, material, isolacao) ?? 0, fct, fca);
  const sec = SECOES.find((s) => Number(s) >= minSec && In !== null && corrigida(s) >= In) ?? '95';
  return { In, sec, Ic: corrigida(sec) };
}

/** Protective-earth section. */
export function secPE(sec: Secao): string {
  const s = positivo(sec) ?? 1.5;
  if (s <= 16) return String(s);
  return s <= 35 ? '16' : String(s / 2);
}

/** Neutral section; reduced only on request, in three-phase circuits. */
export function secaoNeutro(sec: Secao, ligacao: string, reduzir?: boolean): string | null {
  if (!ligacao.includes('N')) return null;
  const reduzida = reduzir && ligacao.includes('F+F+F') ? buscar(REDUCAO_NEUTRO, sec) : undefined;
  return reduzida ?? String(sec);
}
