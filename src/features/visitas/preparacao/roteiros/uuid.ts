interface Gerador {
  randomUUID?(): string;
  getRandomValues?(bytes: Uint8Array<ArrayBuffer>): Uint8Array;
}

/** For web pages; one that came without HTTPS has random bytes, but no UUIDs. The app itself uses `novaChave`. */
export function uuid(): string {
  const fonte: Gerador | undefined = globalThis.crypto;
  if (fonte?.randomUUID) return fonte.randomUUID();
  if (!fonte?.getRandomValues) throw new Error('Gerador seguro indisponível neste navegador.');
  const digitos = Array.from(fonte.getRandomValues(new Uint8Array(16)), (byte, i) => {
    const marcado = i === 6 ? (byte & 0x0f) | 0x40 : i === 8 ? (byte & 0x3f) | 0x80 : byte;
    return marcado.toString(16).padStart(2, '0');
  });
  return digitos.join('').replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-');
}
