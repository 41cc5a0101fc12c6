type Nome = string | null | undefined;

const palavras = (nome: Nome) => nome?.match(/\S+/g) ?? [];

export const primeiroNome = (nome: Nome) => palavras(nome)[0] ?? '';

/** The first letters of the first two words; of a single word, its first `deUmNome`. */
export function iniciais(nome: Nome, deUmNome: 1 | 2 = 1) {
  const [primeira = '', segunda] = palavras(nome);
  return (segunda ? primeira.charAt(0) + segunda.charAt(0) : primeira.slice(0, deUmNome)).toUpperCase();
}
