import { semAcento } from './semAcento';

/**
 * A condition to append after a WHERE: every word of the search occurs in one of the columns. The columns are constants
 * of the calling screen; the words travel as parameters.
 */
export function filtroBusca(colunas: string[], texto: string | null | undefined): { sql: string; params: string[] } {
  const palavras = colunas.length > 0 ? (texto?.match(/\S+/g) ?? []) : [];
  const grupo = ` AND (${colunas.map((coluna) => `${coluna} LIKE ?`).join(' OR ')})`;
  return {
    sql: grupo.repeat(palavras.length),
    params: palavras.flatMap((palavra) => colunas.map(() => `%${palavra}%`)),
  };
}

const CURINGAS: Record<string, string> = { '%': '*', _: '?', '*': '[*]', '?': '[?]', '[': '[[]' };

/**
 * What GLOB needs to find the text anywhere and in either case. LIKE knows the two cases of plain letters only: it would
 * not find "JOÃO" by "joão". As in LIKE, "%" and "_" stand for any text and any character.
 */
export function padraoDeBusca(texto: string): string {
  const letras = [...texto].map((letra) => {
    const formas = new Set([letra.toLowerCase(), letra.toUpperCase()]);
    return CURINGAS[letra] ?? (formas.size > 1 ? `[${[...formas].join('')}]` : letra);
  });
  return `*${letras.join('')}*`;
}

const ACENTUADAS: Record<string, string> = { a: 'áàâã', c: 'ç', e: 'éê', i: 'í', o: 'óôõ', u: 'úü' };

/** As `filtroBusca`, with or without accents on either side. */
export function filtroSemAcento(colunas: string[], texto: string): ReturnType<typeof filtroBusca> {
  const { sql, params } = filtroBusca(colunas, semAcento(texto));
  const comAcentos = (letra: string) => `${letra}${ACENTUADAS[letra]}${ACENTUADAS[letra]?.toUpperCase()}`;
  return {
    sql: sql.replaceAll(' LIKE ', ' GLOB '),
    params: params.map((palavra) => padraoDeBusca(palavra.slice(1, -1)).replace(/[aceiou]/g, comAcentos)),
  };
}
