/** What a stored JSON text holds; null where there is none, or it cannot be read. */
export function lerJson(texto: string | null | undefined): unknown {
  try {
    return JSON.parse(texto ?? 'null');
  } catch {
    return null;
  }
}

/** The record that a stored JSON text holds; an empty one where it holds anything else. */
export function lerRegistro<T extends object>(texto: string | null | undefined): Partial<T> {
  const lido = lerJson(texto);
  return typeof lido === 'object' && lido !== null && !Array.isArray(lido) ? lido : {};
}
