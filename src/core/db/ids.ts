import { REGISTROS } from '@/registros/todos';

/** From here on count the rows made here in tables whose ids count upwards. The service's ids never get this far. */
export const PRIMEIRO_ID_DAQUI = 1_000_000_000_000;

export const ehIdDaqui = (id: number) => id < 0 || id >= PRIMEIRO_ID_DAQUI;

/** The id by which the service knows a row, or null. Earlier versions of the app stored some rows by that id alone. */
export const idNoServico = (linha: { id: number; server_id: number | null } | null) =>
  linha && (linha.server_id ?? (ehIdDaqui(linha.id) ? null : linha.id));

/** The same in SQL, for a row of the query by this name. */
export const sqlIdNoServico = (linha: string) =>
  `coalesce(${linha}.server_id, CASE WHEN ${linha}.id BETWEEN 1 AND ${PRIMEIRO_ID_DAQUI - 1} THEN ${linha}.id END)`;

/** The setting with the last id that a row made here was given. */
export const chaveDoUltimoId = (tabela: string) => `ultimo_id:${tabela}`;

type Contagem = { crescente?: boolean; porTempo?: boolean };

/**
 * SQL for the id of a new row of this table. It never meets an id of the service, and was never given before: queued
 * changes and the service remember a record by it after its row is gone.
 */
export function sqlNovoId(tabela: string, { crescente, porTempo }: Contagem = REGISTROS[tabela]?.identidade ?? {}) {
  const [extremo, passo, limite] = crescente
    ? ['max', '+ 1', PRIMEIRO_ID_DAQUI - 1]
    : ['min', '- 1', porTempo ? 1 - Date.now() : 0];
  const naFila = `SELECT ${extremo}(entidade_id) FROM sync_queue WHERE entidade = '${tabela}'`;
  const ultimo = `SELECT CAST(valor AS INTEGER) FROM app_config WHERE chave = '${chaveDoUltimoId(tabela)}'`;
  const usados = [`${extremo}(id)`, `(${naFila})`, `(${ultimo})`];
  if (crescente) usados.push(`(SELECT seq FROM sqlite_sequence WHERE name = '${tabela}')`);
  return `(SELECT ${extremo}(${limite}, ${usados.map((id) => `coalesce(${id}, 0)`)}) ${passo} FROM "${tabela}")`;
}
