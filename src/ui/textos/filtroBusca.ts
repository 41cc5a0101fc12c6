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
