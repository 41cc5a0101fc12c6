/** The newer methods that the page and its engines use, for web views that were never updated. */
function suprir(dono: object, nome: string, value: unknown) {
  // A native method is kept. A property defined this way is not enumerable, so `for...in` over an
  // array does not meet it.
  if (!(nome in dono)) Object.defineProperty(dono, nome, { value, writable: true, configurable: true });
}

function at<T>(this: ArrayLike<T>, i: number) {
  return this[i < 0 ? this.length + i : i];
}
suprir(Array.prototype, 'at', at);
suprir(String.prototype, 'at', at);
suprir(Array.prototype, 'findLast', function <T>(this: T[], serve: (item: T) => boolean) {
  // The copy is needed because `reverse` works in place.
  return [...this].reverse().find(serve);
});
suprir(Array.prototype, 'toReversed', function <T>(this: T[]) {
  return [...this].reverse();
});
suprir(String.prototype, 'replaceAll', function (this: string, velho: string | RegExp, novo: string) {
  // A string is escaped so that it matches literally: '1.5' becomes '1\.5' and does not match
  // '125'.
  const padrao = typeof velho === 'string' ? new RegExp(velho.replace(/[$()*+.?[\\\]^{|}]/g, '\\$&'), 'g') : velho;
  return this.replace(padrao, novo);
});
suprir(Object, 'hasOwn', (dono: object, chave: string) => Object.getOwnPropertyDescriptor(dono, chave) !== undefined);
