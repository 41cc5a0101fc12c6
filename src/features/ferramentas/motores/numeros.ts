/** A number as projects keep it: typed text, a number or nothing. */
export type Valor = number | string | null | undefined;

export const vazio = (v: unknown): v is '' | null | undefined => v === undefined || v === null || v === '';

/** The whole text as a number; not-a-number for blanks and for anything that is neither text nor number. */
export function lerNumero(v: unknown): number {
  if (typeof v === 'number') return v;
  return typeof v === 'string' && v.trim() !== '' ? Number(v) : Number.NaN;
}

/** A finite number, or nothing. */
export function numero(v: unknown): number | null {
  const n = lerNumero(v);
  return Number.isFinite(n) ? n : null;
}

/** A finite number above zero, or nothing. */
export function positivo(v: unknown): number | null {
  const n = numero(v);
  return n !== null && n > 0 ? n : null;
}

/** An informed value that is not a finite number above zero. */
export const malInformado = (v: unknown) => !vazio(v) && positivo(v) === null;

/** Shows a calculated value: fixed decimals, decimal comma, "—" when there is none. */
export function fixo(n: number | null | undefined, casas = 2): string {
  return typeof n === 'number' && Number.isFinite(n) ? comVirgula(n.toFixed(casas)) : '—';
}

export const comVirgula = (v: number | string) => String(v).replace('.', ',');

export const soma = <T>(lista: readonly T[], valor: (item: T) => number) => lista.reduce((s, i) => s + valor(i), 0);
