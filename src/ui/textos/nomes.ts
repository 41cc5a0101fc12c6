type Nome = string | null | undefined;

const palavras = (nome: Nome) => nome?.match(/\S+/g) ?? [];

const TRATAMENTO = /^(seu|dona|d\.|sra?\.?|senhora?|dra?\.?|profa?\.?|professora?)$/i;

/** With the form of address before it: "Seu Antônio". */
export function primeiroNome(nome: Nome) {
  const [primeira = '', segunda] = palavras(nome);
  return segunda && TRATAMENTO.test(primeira) ? `${primeira} ${segunda}` : primeira;
}

const ehLetra = (sinal: string) => /\d/.test(sinal) || sinal.toLowerCase() !== sinal.toUpperCase();

/** What initials are taken from: no signs and no emojis, of which a single character is only a half. */
export function soLetras(nome: Nome): string {
  const letras = Array.from(nome ?? '').filter((sinal) => ehLetra(sinal) || /\s/.test(sinal));
  return letras.join('').trim() || (nome ?? '').trim();
}

/** How a word begins. An emoji, all that some names consist of, stays whole. */
export const comeco = (palavra: string, quantos: 1 | 2 = 1) => Array.from(palavra).slice(0, quantos).join('');

/** A name's first letter, or its first two; "?" without a name. */
export const primeirasLetras = (nome: Nome, quantas: 1 | 2 = 1) => comeco(soLetras(nome), quantas).toUpperCase() || '?';

/** The first letters of the first two words; of a single word, its first `deUmNome`. */
export function iniciais(nome: Nome, deUmNome: 1 | 2 = 1) {
  const [primeira = '', segunda] = palavras(soLetras(nome));
  return (segunda ? comeco(primeira) + comeco(segunda) : comeco(primeira, deUmNome)).toUpperCase();
}

/** "Ana, Bia e Caio". */
export const nomesJuntos = (nomes: readonly string[]) =>
  nomes.length > 1 ? `${nomes.slice(0, -1).join(', ')} e ${nomes.at(-1)}` : (nomes[0] ?? '');
