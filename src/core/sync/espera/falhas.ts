import type { Banco } from '@/core/db/banco';
import { configSet } from '@/core/db/config';
import { temColuna } from '@/core/db/esquema';
import { citar } from '@/core/db/linhas';

// A change that left the queue's traffic has `falha_permanente` 1: the service refused it, or the user holds it back.

export const MOTIVO_SEGURADA_SEM_HISTORICO =
  '[SEGURADA] Esta alteração foi mantida fora do envio. O motivo original da recusa não está mais registrado nesta linha.';

const SEGURADA = 'pendencia_segurada:';
const NAO_SEGURADA = `NOT EXISTS (SELECT 1 FROM app_config WHERE chave = '${SEGURADA}' || sync_queue.id)`;

/** Leaves a change that can never be sent to the user, with the reason. */
export const separar = (bd: Banco, id: number, motivo: string) =>
  bd.runAsync('UPDATE sync_queue SET falha_permanente = 1, erro_msg = ? WHERE id = ?', [motivo, id]);

/** Reasons that may be gone by the next push: a record that had not arrived yet, a database error of the service. */
const PASSAGEIRO = `(substr(erro_msg, 1, 8) = 'SQLSTATE' OR instr(erro_msg, '[DEPENDENCIA_CLIENTE]')
  OR instr(erro_msg, '[DEPENDENCIA_CATALOGO]') OR instr(erro_msg, '[DEPENDENCIA_OS]'))`;

/** Each push tries such refusals again; what the user holds back stays. */
export async function rearmarFalhasPassageiras(bd: Banco): Promise<void> {
  await bd.runAsync(
    `UPDATE sync_queue SET falha_permanente = 0 WHERE falha_permanente = 1 AND ${PASSAGEIRO} AND ${NAO_SEGURADA}`,
  );
}

/** The refused changes that only the user can settle. */
export async function contarDecisoes(bd: Banco): Promise<number> {
  const linha = await bd.getFirstAsync<{ n: number }>(
    `SELECT count(*) AS n FROM sync_queue
     WHERE falha_permanente = 1 AND NOT coalesce(${PASSAGEIRO}, 0) AND ${NAO_SEGURADA}`,
  );
  return linha?.n ?? 0;
}

/** Keeps a waiting change out of every push until the user sends it again. */
export async function segurarAlteracao(bd: Banco, id: number): Promise<void> {
  await bd.transacao(async (tx) => {
    const { changes } = await tx.runAsync(
      `UPDATE sync_queue SET falha_permanente = 1, erro_msg = coalesce(erro_msg_anterior, ?),
         tentativas = coalesce(tentativas_anteriores, tentativas)
       WHERE id = ? AND coalesce(falha_permanente, 0) = 0`,
      [MOTIVO_SEGURADA_SEM_HISTORICO, id],
    );
    if (changes === 0) throw new Error('Esta alteração não está esperando envio.');
    await configSet(tx, SEGURADA + id, '1');
  });
}

/** Forgets that the user held a change back. */
export const soltar = (bd: Banco, id: number) => bd.runAsync('DELETE FROM app_config WHERE chave = ?', [SEGURADA + id]);

/**
 * Puts a refused or held change back into the queue, with the changes of the same record that were refused because of
 * it. Returns how many went back.
 */
export async function reenviarFalha(bd: Banco, id: number): Promise<{ reativadas: number }> {
  return bd.transacao(async (tx) => {
    await soltar(tx, id);
    const { changes } = await tx.runAsync(
      `UPDATE sync_queue SET falha_permanente = 0, tentativas = 0, erro_msg = NULL,
         erro_msg_anterior = coalesce(erro_msg, erro_msg_anterior),
         tentativas_anteriores = coalesce(tentativas, tentativas_anteriores)
       FROM (SELECT entidade AS e, entidade_id AS i FROM sync_queue WHERE id = $id AND falha_permanente = 1)
       WHERE entidade = e AND entidade_id = i AND falha_permanente = 1
         AND (id = $id OR substr(erro_msg, 1, 12) = '[DEPENDENCIA' AND ${NAO_SEGURADA})`,
      { $id: id },
    );
    if (changes === 0) throw new Error('Esta alteração não está marcada como recusada.');
    // The service will not tell again what pulls have passed over meanwhile: it may have this change, as its answer got lost
    // or a colleague took the same step of a purchase order; and with a default account, the one before it has waited.
    const passouPorCima = `SELECT 1 FROM sync_queue
      WHERE id = ? AND (enviado = 1 OR entidade IN ('pedidos_compra', 'contas_bancarias'))`;
    if (await tx.getFirstAsync(passouPorCima, [id])) await pedirTudo(tx);
    return { reativadas: changes };
  });
}

/** The user keeps both bookings: an agenda change that was refused for an occupied slot goes again, with what needs it. */
export async function forcarConflitoAgendaNoDb(bd: Banco, id: number): Promise<void> {
  await bd.transacao(async (tx) => {
    const { changes } = await tx.runAsync(
      `UPDATE sync_queue SET payload = json_set(payload, '$.force', json('true'))
       WHERE id = ? AND falha_permanente = 1 AND entidade IN ('agenda_visitas', 'agenda_compromissos')
         AND instr(erro_msg, '[CONFLITO_AGENDA]')`,
      [id],
    );
    if (changes === 0) throw new Error('Esta alteração não é um conflito de agenda pendente.');
    await soltar(tx, id);
    await tx.runAsync(
      `UPDATE sync_queue SET falha_permanente = 0, tentativas = 0, erro_msg = NULL
       FROM (SELECT entidade AS e, entidade_id AS i, operacao AS o FROM sync_queue WHERE id = $id)
       WHERE id = $id OR o = 'create' AND entidade = e AND entidade_id = i
         AND substr(erro_msg, 1, 20) = '[DEPENDENCIA_AGENDA]' AND ${NAO_SEGURADA}`,
      { $id: id },
    );
  });
}

/** Stored in place of the last pull's time when the next one is to bring everything. */
export const DESDE_O_INICIO = '1970-01-01T00:00:00Z';

let pedidosDeTudo = 0;

/**
 * The next pull brings every record, not only what changed. Less will not do after a change is settled or given up: a
 * colleague may have changed the record long before, while this phone had no signal, and pulls have passed over it since.
 */
export function pedirTudo(bd: Banco): Promise<void> {
  pedidosDeTudo += 1;
  return configSet(bd, 'last_sync', DESDE_O_INICIO);
}

/** How often somebody asked for everything. */
export const vezesPedidoTudo = () => pedidosDeTudo;

/** The service refused to delete a record, or its user gave the deletion up: it shows again. Never fails. */
export async function desfazerApagamentoLocal(bd: Banco, tabela: string, id: number): Promise<void> {
  try {
    const dirty = temColuna(tabela, '_dirty')
      ? `, _dirty = EXISTS (SELECT 1 FROM sync_queue
           WHERE entidade = '${tabela}' AND entidade_id = $id AND operacao <> 'delete')`
      : '';
    const restaurada =
      temColuna(tabela, '_deleted') &&
      (await bd.runAsync(`UPDATE ${citar(tabela)} SET _deleted = 0${dirty} WHERE id = $id`, { $id: id })).changes > 0;
    // A discarded draft took its parts along, and not all of them come with a quote that is asked for alone.
    if (!restaurada || tabela === 'orcamentos') await pedirTudo(bd);
  } catch (erro) {
    console.warn('[sync] não deu para desfazer o apagamento local de', tabela, id, erro);
  }
}

/**
 * Withdraws the creation of a record that the user deletes again. "cancelado": the service never heard of it, so its
 * row can go; otherwise the deletion must be queued.
 */
export async function desistirDeCriacaoPendente(
  bd: Banco,
  entidade: string,
  id: number,
): Promise<'nao_havia' | 'enviado' | 'cancelado'> {
  if (!/^[a-z_]+(2d)?$/.test(entidade)) throw new Error('Entidade inválida');
  return bd.transacao(async (tx) => {
    const criacao = await tx.getFirstAsync<{ enviado: number | null }>(
      `SELECT enviado FROM sync_queue WHERE entidade = ? AND entidade_id = ? AND operacao = 'create'
       ORDER BY id LIMIT 1`,
      [entidade, id],
    );
    if (!criacao) return 'nao_havia';
    if (criacao.enviado) return 'enviado';
    await tx.runAsync('DELETE FROM sync_queue WHERE entidade = ? AND entidade_id = ?', [entidade, id]);
    return 'cancelado';
  });
}
