import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { temColuna } from '@/core/db/esquema';
import { enqueueSync } from '@/core/db/fila';
import { ehIdDaqui, PRIMEIRO_ID_DAQUI } from '@/core/db/ids';
import { citar, type Registro } from '@/core/db/linhas';
import { desistirDeCriacaoPendente } from '@/core/sync/espera/falhas';
import { chaveDeSemNome } from '@/core/sync/nomes/anotacoes';
import { lerPayload, reapontarPayloads } from '@/core/sync/nomes/referencias';
import { viajaNoOrcamento } from './payload';

// Creations that wait in the queue can still be changed or withdrawn, until they leave.

/** One transaction, or the creation could leave between being read and being changed. */
const ajustar = (bd: Banco, entidade: string, id: number, valores: Registro) =>
  bd.transacao(async (tx): Promise<'nao_havia' | 'enviado' | 'ajustado'> => {
    const criacao = await tx.getFirstAsync<{ id: number; payload: string; enviado: number | null }>(
      `SELECT id, payload, enviado FROM sync_queue WHERE entidade = ? AND entidade_id = ? AND operacao = 'create'
       ORDER BY id LIMIT 1`,
      [entidade, id],
    );
    if (!criacao) return 'nao_havia';
    if (criacao.enviado) return 'enviado';
    const payload = JSON.stringify({ ...lerPayload(criacao.payload), ...valores });
    await tx.runAsync('UPDATE sync_queue SET payload = ? WHERE id = ?', [payload, criacao.id]);
    return 'ajustado';
  });

/** Puts new values into the record's waiting creation. False when that has already left. */
export async function ajustarCreatePendente(
  bd: Banco,
  entidade: string,
  id: number,
  valores: Registro,
): Promise<boolean> {
  return (await ajustar(bd, entidade, id, valores)) !== 'enviado';
}

/** Withdraws the record's waiting creation, with what followed it. False when that has already left. */
export async function cancelarCreatePendente(bd: Banco, entidade: string, id: number): Promise<boolean> {
  return (await desistirDeCriacaoPendente(bd, entidade, id)) !== 'enviado';
}

/** Withdraws a quote's version that the service has not heard of: nothing queued names it any more. */
export async function cancelarVersaoPendente(bd: Banco, id: number): Promise<boolean> {
  return bd.transacao(async (tx) => {
    const cancelada = await cancelarCreatePendente(tx, 'orcamento_pacotes', id);
    if (cancelada) await reapontarPayloads(tx, 'orcamento_pacotes', id, null);
    return cancelada;
  });
}

async function idDoServico(bd: Banco, entidade: string, id: number): Promise<number | null> {
  if (!temColuna(entidade, 'server_id')) return ehIdDaqui(id) ? null : id;
  const linha = await bd.getFirstAsync<{ server_id: number | null }>(
    `SELECT server_id FROM ${citar(entidade)} WHERE id = ?`,
    [id],
  );
  return linha?.server_id || null;
}

/** Queues new values of a row, or puts them into its creation where that still waits. */
export async function enfileirarEdicao(tx: Banco, entidade: string, id: number, valores: Registro): Promise<void> {
  const nome = await idDoServico(tx, entidade, id);
  if (!nome && (await ajustar(tx, entidade, id, valores)) === 'ajustado') return;
  await enqueueSync(tx, entidade, id, 'update', { id: nome ?? id, ...valores });
}

/**
 * Queues the deletion of a row, unless the service never heard of it. Call it while the row is still there.
 *
 * @param mais What the service wants to know besides the row's id.
 */
export async function enfileirarExclusao(tx: Banco, entidade: string, id: number, mais: Registro = {}): Promise<void> {
  const nome = await idDoServico(tx, entidade, id);
  const criacao = nome ? 'enviado' : await desistirDeCriacaoPendente(tx, entidade, id);
  // Earlier versions of the app stored pulled rows by the service's id alone; a confirmed one may have no name yet.
  const doServico = (id > 0 && id < PRIMEIRO_ID_DAQUI) || (await configGet(tx, chaveDeSemNome(entidade, id))) !== null;
  const aCaminho = entidade === 'orcamento_itens' && (await viajaNoOrcamento(tx, id));
  if (criacao === 'enviado' || (criacao === 'nao_havia' && (doServico || aCaminho)))
    await enqueueSync(tx, entidade, id, 'delete', { id: nome ?? id, ...mais });
}
