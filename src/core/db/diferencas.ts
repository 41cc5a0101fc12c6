import { NUMERO_DECIMAL } from '@/core/numeros';
import type { Registro } from './linhas';

const SO_DIGITOS = /^\d+$/;

function texto(valor: unknown): string {
  if (typeof valor === 'boolean') return valor ? '1' : '0';
  return String(valor ?? '').trim();
}

/** Whether two values of a column mean the same: 10 and "10.0", true and 1, null and "". */
export function mesmoValor(a: unknown, b: unknown): boolean {
  const [x, y] = [texto(a), texto(b)];
  if (x === y) return true;
  // Codes are no amounts: a leading zero counts, and so does each digit of one too long for a number.
  if (SO_DIGITOS.test(x) && SO_DIGITOS.test(y)) return false;
  return NUMERO_DECIMAL.test(x) && NUMERO_DECIMAL.test(y) && Math.abs(Number(x) - Number(y)) < 0.000001;
}

/**
 * What an edit sends: the changed fields and, in `_base`, the values that they had, so that two people's edits can meet
 * field by field. Of a group in which one field changed, all are sent. Null when nothing changed.
 */
export function soAlterados(
  novos: Registro,
  base: Registro,
  grupos: readonly (readonly string[])[] = [],
): (Registro & { _base: Registro }) | null {
  const alterados = new Set(
    Object.keys(novos).filter((campo) => !(campo in base) || !mesmoValor(novos[campo], base[campo])),
  );
  if (![...alterados].some((campo) => campo in base)) return null;
  for (const grupo of grupos) {
    if (!grupo.some((campo) => alterados.has(campo))) continue;
    for (const campo of grupo) if (campo in novos) alterados.add(campo);
  }
  const campos = [...alterados];
  return {
    ...Object.fromEntries(campos.map((campo) => [campo, novos[campo]])),
    _base: Object.fromEntries(campos.filter((campo) => campo in base).map((campo) => [campo, base[campo]])),
  };
}
