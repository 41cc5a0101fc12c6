import { NUMERO_DECIMAL } from '@/core/numeros';
import { REGISTROS } from '@/registros/todos';
import type { Registro } from './linhas';

const SO_DIGITOS = /^\d+$/;

function texto(valor: unknown): string {
  if (typeof valor === 'boolean') return valor ? '1' : '0';
  if (typeof valor === 'object' && valor !== null) return JSON.stringify(valor);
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

/** The same for values as columns keep them: a text is no amount, so version 2.10 is not version 2.1. */
export const mesmoNaColuna = (a: unknown, b: unknown): boolean =>
  typeof a === 'string' && typeof b === 'string' ? a.trim() === b.trim() : mesmoValor(a, b);

/** The fields whose values differ, and those that belong together with them. */
function camposAlterados(
  novos: Registro,
  base: Registro,
  grupos: readonly (readonly string[])[],
  iguais = mesmoValor,
): Set<string> {
  const alterados = new Set(
    Object.keys(novos).filter((campo) => !(campo in base) || !iguais(novos[campo], base[campo])),
  );
  for (const grupo of grupos)
    if (grupo.some((campo) => alterados.has(campo)))
      for (const campo of grupo) if (campo in novos) alterados.add(campo);
  return alterados;
}

/**
 * What a form's user changed since it opened, with the fields that belong together (`juntos` of the table's declaration).
 * A save writes and queues only that, so a colleague's work on the other fields stays. Give both as columns keep them:
 * what the form does to a value that nobody touched is then no change.
 */
export function soMudados<Valores extends Registro>(
  tabela: string,
  novos: Valores,
  aoAbrir: Registro,
): Partial<Valores> {
  const mudados = camposAlterados(novos, aoAbrir, REGISTROS[tabela]?.juntos ?? [], mesmoNaColuna);
  return Object.fromEntries(Object.entries(novos).filter(([campo]) => mudados.has(campo))) as Partial<Valores>;
}

/**
 * What a form held when it opened, without what it only proposed: a value shown over an empty column is stored nowhere, so
 * the first change takes it along. What a colleague has filled in since stays his, and who changes nothing stores nothing.
 *
 * @param linhas The row as it is now, and as it was at the opening where its fields can also be emptied.
 */
export function semPropostas(novos: Registro, aoAbrir: Registro, propostos: readonly string[], ...linhas: Registro[]) {
  if (Object.keys(novos).every((campo) => mesmoValor(novos[campo], aoAbrir[campo]))) return aoAbrir;
  const vazios = propostos.filter((campo) => linhas.every((linha) => (linha[campo] ?? '') === ''));
  return { ...aoAbrir, ...Object.fromEntries(vazios.map((campo) => [campo, null])) };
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
  const campos = [...camposAlterados(novos, base, grupos)];
  if (!campos.some((campo) => campo in base && !mesmoValor(novos[campo], base[campo]))) return null;
  return {
    ...Object.fromEntries(campos.map((campo) => [campo, novos[campo]])),
    _base: Object.fromEntries(campos.filter((campo) => campo in base).map((campo) => [campo, base[campo]])),
  };
}
