/** What a stored JSON text holds; null where there is none, or it cannot be read. */
export function lerJson(texto: string | null | undefined): unknown {
  try {
    return JSON.parse(texto ?? 'null');
  } catch {
    return null;
  }
}
