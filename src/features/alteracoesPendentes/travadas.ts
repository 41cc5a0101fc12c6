import type { Banco } from '@/core/db/banco';
import { temColuna } from '@/core/db/esquema';
import { ITENS_EMBUTIDOS } from '@/core/sync/envio/payload';
import { DIRTY_TRACKED } from '@/core/sync/sincronizar';

/** Rows marked as changed that nothing will send; a `total` of -1 stands for more than are listed. */
export type LinhasTravadas = { tabela: string; ids: number[]; total: number };

export const MAXIMO_DE_IDS = 12;

/** Rows of these tables are sent without the queue. */
const SEM_FILA: readonly string[] = ['lancamentos', 'orcamento_fotos', 'equipamentos_instalados'];

/** Ids of rows that travel with the queued change of another record. */
const COM_OUTRO: Readonly<Record<string, string>> = {
  catalogo: `SELECT CAST(payload ->> 'catalogo_id' AS INTEGER) FROM sync_queue
    WHERE entidade = 'catalogo_movimentacoes' AND json_valid(payload)`,
  orcamento_itens: `SELECT item FROM (${ITENS_EMBUTIDOS}) WHERE item IS NOT NULL`,
  orcamentos: "SELECT entidade_id FROM sync_queue WHERE entidade = 'orcamento_aprovacao_manual'",
  os_pendencias: `SELECT id FROM os_pendencias
    WHERE agenda_visita_id IN (SELECT entidade_id FROM sync_queue WHERE entidade = 'agenda_visitas')`,
};

export const sqlTravadas = (tabela: string) =>
  `SELECT id FROM ${tabela} WHERE _dirty = 1 AND id NOT IN (
     SELECT entidade_id FROM sync_queue WHERE entidade = '${tabela}'${
       COM_OUTRO[tabela] ? ` UNION ${COM_OUTRO[tabela]}` : ''
     }) ORDER BY id LIMIT ${MAXIMO_DE_IDS + 1}`;

export async function linhasTravadas(bd: Banco): Promise<LinhasTravadas[]> {
  const grupos: LinhasTravadas[] = [];
  for (const tabela of DIRTY_TRACKED) {
    if (SEM_FILA.includes(tabela) || !temColuna(tabela, '_dirty') || !temColuna(tabela, 'id')) continue;
    const ids = (await bd.getAllAsync<{ id: number }>(sqlTravadas(tabela))).map(({ id }) => id);
    if (ids.length > 0)
      grupos.push({ tabela, ids: ids.slice(0, MAXIMO_DE_IDS), total: ids.length > MAXIMO_DE_IDS ? -1 : ids.length });
  }
  return grupos;
}
