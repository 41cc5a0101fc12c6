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

const ACENTUADAS: Record<string, string> = { a: 'áàâã', c: 'ç', e: 'éê', i: 'í', o: 'óôõ', u: 'úü', "'": '’‘´' };

/**
 * What GLOB needs to find the text anywhere, in either case, with or without accents. LIKE knows the two cases of plain
 * letters only: it would find neither "JOÃO" by "joão" nor "Câmera" by "camera". As in LIKE, "%" and "_" stand for any
 * text and any character.
 */
export function padraoDeBusca(texto: string): string {
  const letras = [...texto].map((letra) => {
    const simples = semAcento(letra);
    const formas = new Set([letra, simples, simples.toUpperCase(), ...(ACENTUADAS[simples] ?? '')]);
    for (const forma of [...formas]) formas.add(forma.toLowerCase()).add(forma.toUpperCase());
    return CURINGAS[letra] ?? (formas.size > 1 ? `[${[...formas].join('')}]` : letra);
  });
  return `*${letras.join('')}*`;
}

/** As `filtroBusca`, in either case and with or without accents. */
export function filtroSemAcento(colunas: string[], texto: string | null | undefined): ReturnType<typeof filtroBusca> {
  const { sql, params } = filtroBusca(colunas, texto);
  return { sql: sql.replaceAll(' LIKE ', ' GLOB '), params: params.map((termo) => padraoDeBusca(termo.slice(1, -1))) };
}
