/** Results point at the shared tables instead of copying them, so no reader may change one. */
export function congelar<T>(valor: T): T {
  if (typeof valor === 'object' && valor !== null && !Object.isFrozen(valor)) {
    Object.freeze(valor);
    for (const item of Object.values(valor)) congelar(item);
  }
  return valor;
}

/** Looks a key up among a table's own keys, so that an id such as "constructor" finds nothing. */
export function buscar<T>(tabela: Readonly<Record<string, T>> | null | undefined, chave: unknown): T | undefined {
  return tabela && Object.hasOwn(tabela, String(chave)) ? tabela[String(chave)] : undefined;
}

/** Rows of [upper bound, value], ascending; the last bound is Infinity. */
export type Faixas = readonly (readonly [ate: number, valor: number])[];

export function naFaixa(faixas: Faixas, n: number): number {
  const linha = faixas.find(([ate]) => n <= ate) ?? faixas[faixas.length - 1];
  return linha?.[1] ?? Number.NaN;
}
