/** What a stored JSON text holds; null where there is none, or it cannot be read. */
export function lerJson(texto: string | null | undefined): unknown {
  try {
    return JSON.parse(texto ?? 'null');
  } catch {
    return null;
  }
}

const ehObjeto = (lido: unknown): lido is object => typeof lido === 'object' && lido !== null && !Array.isArray(lido);

/** The record that a stored JSON text holds; an empty one where it holds anything else. */
export function lerRegistro<T extends object = Record<string, unknown>>(texto: string | null | undefined): Partial<T> {
  const lido = lerJson(texto);
  return ehObjeto(lido) ? lido : {};
}

/** The record that a stored JSON text holds, if it has all of these fields; null for anything else. */
export function lerCompleto<T extends object>(texto: string | null | undefined, ...campos: (keyof T)[]): T | null {
  const lido = lerJson(texto);
  if (!ehObjeto(lido)) return null;
  const registro = lido as T;
  return campos.every((campo) => (registro[campo] ?? null) !== null) ? registro : null;
}

/** The list that a stored JSON text holds; an empty one where it holds anything else. */
export function lerLista(texto: string | null | undefined): unknown[] {
  const lido = lerJson(texto);
  return Array.isArray(lido) ? lido : [];
}

/** Takes the nulls out of lists of records, where a faulty answer may have left them. In other lists, places count. */
export function tirarNulos(dados: unknown): void {
  if (typeof dados !== 'object' || dados === null) return;
  if (Array.isArray(dados) && dados.includes(null) && dados.every((um) => typeof um === 'object'))
    dados.splice(0, dados.length, ...dados.filter((um) => um !== null));
  for (const dentro of Object.values(dados)) tirarNulos(dentro);
}
