import type { Solto } from './motor';

export class Emissor {
  addListener() {
    return { remove() {} };
  }
  removeListener() {}
  removeAllListeners() {}
  release() {}
}

/** A native module with the functions that matter here. The others do nothing, and every permission is granted. */
export const comResto = (modulo: object = {}): Solto =>
  new Proxy(modulo, {
    get: (alvo: Solto, nome) => {
      if (nome in alvo || typeof nome === 'symbol' || /^(then|__)/.test(nome)) return alvo[nome];
      if (nome.endsWith('PermissionsAsync')) return async () => ({ status: 'granted', granted: true });
      if (/^[A-Z]/.test(nome)) return class extends Objeto {};
      return nome.endsWith('Async') ? async () => {} : () => {};
    },
  });

/** An object of a native class that has no stand-in, such as a player: whatever is asked of it does nothing. */
class Objeto extends Emissor {}
Object.setPrototypeOf(Objeto.prototype, comResto(new Emissor()));
