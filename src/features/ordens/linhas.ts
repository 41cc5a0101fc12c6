import type { Banco } from '@/core/db/banco';
import { enqueueSync, nomeNaFila } from '@/core/db/fila';
import { atualizar, inserir, type Registro } from '@/core/db/linhas';
import { enfileirarExclusao } from '@/core/sync/envio/criacoes';
import type { Ordem } from '@/negocio/ordens/registros';
import { levarAsVisitas } from '@/negocio/visitas/seguirOs';

// How an order and its children are written: each change with its queue entry, both or neither.

export const buscarOs = (bd: Banco, id: number) =>
  bd.getFirstAsync<Ordem>('SELECT * FROM os WHERE id = ? AND coalesce(_deleted, 0) = 0', [id]);

export async function exigirOs(bd: Banco, id: number): Promise<Ordem> {
  const os = await buscarOs(bd, id);
  if (!os) throw new Error('OS não encontrada.');
  return os;
}

/** What only the row takes, and what only the service is told. */
type Extras = { daLinha?: Registro; doEnvio?: Registro };

export const alterarOs = (bd: Banco, id: number, campos: Registro, { daLinha, doEnvio }: Extras = {}) =>
  bd.transacao(async (tx) => {
    const os = await exigirOs(tx, id);
    await atualizar(tx, 'os', id, { ...campos, ...daLinha, _dirty: 1 });
    await enqueueSync(tx, 'os', id, 'update', { id: nomeNaFila(os), ...campos, ...doEnvio });
    await levarAsVisitas(tx, os, { ...os, ...campos, ...daLinha });
  });

/** Its parts and visits stay as they are until the service has agreed: a refusal brings the order back. */
export const excluirOs = (bd: Banco, id: number) =>
  bd.transacao(async (tx) => {
    const os = await exigirOs(tx, id);
    await atualizar(tx, 'os', id, { _deleted: 1, _dirty: 1 });
    await enqueueSync(tx, 'os', id, 'delete', { id: nomeNaFila(os) });
  });

type TabelaFilha =
  `os_${'apontamentos' | 'checklist' | 'equipamentos' | 'itens' | 'notas' | 'pendencias' | 'tecnicos'}`;

export const criarFilho = (bd: Banco, tabela: TabelaFilha, osId: number, campos: Registro, extras: Extras = {}) =>
  bd.transacao(async (tx) => {
    const os = await exigirOs(tx, osId);
    const id = await inserir(tx, tabela, { os_id: osId, ...campos, ...extras.daLinha, _dirty: 1 });
    await enqueueSync(tx, tabela, id, 'create', { os_id: nomeNaFila(os), ...campos, ...extras.doEnvio });
    return id;
  });

/** How a queued change names a child. Items and time records have no marker: their changes wait for the name. */
async function refFilhoSync(tx: Banco, tabela: TabelaFilha, id: number): Promise<Registro> {
  const linha = await tx.getFirstAsync<{ server_id: number | null; naFila: number }>(
    `SELECT server_id, EXISTS (SELECT 1 FROM sync_queue WHERE entidade = ? AND entidade_id = ? AND operacao = 'create')
       AS naFila FROM ${tabela} WHERE id = ?`,
    [tabela, id, id],
  );
  if (!linha) throw new Error('Este registro não está mais nesta OS.');
  if (linha.server_id) return { id: linha.server_id };
  return linha.naFila && tabela !== 'os_itens' && tabela !== 'os_apontamentos' ? { id_filho_local: id } : { id };
}

export const alterarFilho = (bd: Banco, tabela: TabelaFilha, id: number, campos: Registro, extras: Extras = {}) =>
  bd.transacao(async (tx) => {
    const referencia = await refFilhoSync(tx, tabela, id);
    await atualizar(tx, tabela, id, { ...campos, ...extras.daLinha, _dirty: 1 });
    await enqueueSync(tx, tabela, id, 'update', { ...referencia, ...campos, ...extras.doEnvio });
  });

/** The row goes at once; while its deletion is queued, no pull brings it back. */
export const removerFilho = (bd: Banco, tabela: TabelaFilha, id: number, doEnvio?: Registro) =>
  bd.transacao(async (tx) => {
    await enfileirarExclusao(tx, tabela, id, doEnvio);
    await tx.runAsync(`DELETE FROM ${tabela} WHERE id = ?`, [id]);
  });
