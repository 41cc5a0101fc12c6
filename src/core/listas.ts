/** The items by their key, in the order in which the keys first occur. Android has no `Map.groupBy`. */
export function agrupar<T, Chave>(lista: readonly T[], chaveDe: (item: T) => Chave): Map<Chave, T[]> {
  const grupos = new Map<Chave, T[]>();
  for (const item of lista) {
    const chave = chaveDe(item);
    const grupo = grupos.get(chave);
    if (grupo) grupo.push(item);
    else grupos.set(chave, [item]);
  }
  return grupos;
}

/** Sorts days and times; much cheaper than `localeCompare`. */
export const comparar = (a: string, b: string) => Number(a > b) - Number(a < b);
