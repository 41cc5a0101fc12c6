type Partes = Record<string, unknown>;

const temPartes = (valor: unknown): valor is Partes =>
  typeof valor === 'object' &&
  valor !== null &&
  [Object.prototype, Array.prototype].includes(Object.getPrototypeOf(valor));

/**
 * A fresh answer, in which lists and records that are as `antes` had them are replaced by the very same objects: what
 * shows them need not be drawn again. It changes `novo`, as a copy of thousands of rows would cost more than it saves.
 */
export function mesmasPartes<T>(antes: unknown, novo: T): T {
  if (antes === novo || !temPartes(antes) || !temPartes(novo) || Array.isArray(antes) !== Array.isArray(novo))
    return novo;
  const partes: Partes = novo;
  let iguais = true;
  let quantas = 0;
  for (const chave in partes) {
    quantas++;
    if (partes[chave] !== antes[chave]) partes[chave] = mesmasPartes(antes[chave], partes[chave]);
    if (partes[chave] !== antes[chave] || !(chave in antes)) iguais = false;
  }
  for (const _ in antes) quantas--;
  return iguais && quantas === 0 ? (antes as T) : novo;
}
