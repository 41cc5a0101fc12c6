import { comVirgula, lerNumero } from '@/core/numeros';

/** A number as projects keep it: typed text, a number or nothing. */
export type Valor = number | string | null | undefined;

export const vazio = (v: unknown): v is '' | null | undefined => v === undefined || v === null || v === '';

/** A finite number, typed or stored; nothing for anything else. */
export const numero = (v: unknown): number | null =>
  typeof v === 'number' || typeof v === 'string' ? lerNumero(v) : null;

/** A finite number above zero, or nothing. */
export function positivo(v: unknown): number | null {
  const n = numero(v);
  return n !== null && n > 0 ? n : null;
}

/** A usable share of one, such as a demand or a power factor: above 0 and at most 1. */
export function fracao(v: unknown): number | null {
  const n = positivo(v);
  return n !== null && n <= 1 ? n : null;
}

/** An informed value that is not a finite number above zero. */
export const malInformado = (v: unknown) => !vazio(v) && positivo(v) === null;

/** Shows a calculated value: fixed decimals, decimal comma, "—" when there is none. */
export function fixo(n: number | null | undefined, casas = 2): string {
  return typeof n === 'number' && Number.isFinite(n) ? comVirgula(n.toFixed(casas)) : '—';
}

export const soma = <T>(lista: readonly T[], valor: (item: T) => number) => lista.reduce((s, i) => s + valor(i), 0);
