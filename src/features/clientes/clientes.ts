import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { mesmoValor, soAlterados } from '@/core/db/diferencas';
import { enqueueSync, novaSyncChave } from '@/core/db/fila';
import { atualizar, inserir, type Registro } from '@/core/db/linhas';
import { useAppStore } from '@/core/session/estado';
import { clientes } from '@/registros/clientes';
import type { LinhaDe } from '@/registros/declaracao';

export type Cliente = LinhaDe<typeof clientes.clientes>;

/** Also an archived one: its documents still lead to it. */
export const buscarCliente = (bd: Banco, id: number) =>
  bd.getFirstAsync<Cliente>('SELECT * FROM clientes WHERE id = ?', [id]);

/**
 * Adds a client and queues it for the service. Gives the id of the row.
 *
 * @param enviado What the service gets, where that is not the row itself.
 */
export async function criarCliente(bd: Banco, cliente: Registro, enviado = cliente): Promise<number> {
  const agora = agoraISO();
  const empresa_id = useAppStore.getState().user?.empresa_id ?? 0;
  return bd.transacao(async (tx) => {
    const linha = { empresa_id, criado_em: agora, atualizado_em: agora, ...cliente, _dirty: 1 };
    const id = await inserir(tx, 'clientes', linha);
    await enqueueSync(tx, 'clientes', id, 'create', { sync_chave: novaSyncChave('cliente'), ...enviado });
    return id;
  });
}

async function identidadeDoCliente(bd: Banco, id: number): Promise<Registro> {
  const cliente = await bd.getFirstAsync<{ server_id: number | null }>('SELECT server_id FROM clientes WHERE id = ?', [
    id,
  ]);
  if (!cliente) throw new Error('Cliente local não encontrado.');
  return cliente.server_id ? { id: cliente.server_id, server_id: cliente.server_id } : { id_local: true };
}

/** Queues an edit of a client; with `base`, its values before the edit, only what changed. */
export async function enqueueClienteUpdate(bd: Banco, id: number, valores: Registro, base?: Registro): Promise<void> {
  const identidade = await identidadeDoCliente(bd, id);
  const alteracoes = base ? soAlterados(valores, base, clientes.clientes.juntos) : valores;
  if (alteracoes) await enqueueSync(bd, 'clientes', id, 'update', { ...alteracoes, ...identidade });
}

export async function enqueueClienteDelete(bd: Banco, id: number): Promise<void> {
  await enqueueSync(bd, 'clientes', id, 'delete', await identidadeDoCliente(bd, id));
}

/**
 * Saves an edit. What the user did not touch stays as it is now: a synchronisation may have changed it since the form
 * was opened. Without any change, nothing is queued.
 *
 * @param antes The client's columns when the form was opened.
 */
export async function salvarCliente(
  bd: Banco,
  id: number,
  { antes, cliente, enviado }: { antes: Registro; cliente: Registro; enviado: Registro },
): Promise<void> {
  const alterados = Object.entries(cliente).filter(([coluna, valor]) => !mesmoValor(valor, antes[coluna]));
  await bd.transacao(async (tx) => {
    const atual = await buscarCliente(tx, id);
    await atualizar(tx, 'clientes', id, { ...Object.fromEntries(alterados), atualizado_em: agoraISO() });
    await enqueueClienteUpdate(tx, id, { ...enviado, endereco_id: atual?.endereco_id ?? null }, antes);
    await tx.runAsync(
      `UPDATE clientes SET _dirty = EXISTS (SELECT 1 FROM sync_queue WHERE entidade = 'clientes' AND entidade_id = $id)
       WHERE id = $id`,
      { $id: id },
    );
  });
}

/** Takes the client out of every list. Its orders, quotes, receipts and equipment stay. */
export async function arquivarCliente(bd: Banco, id: number): Promise<void> {
  await bd.transacao(async (tx) => {
    await atualizar(tx, 'clientes', id, { _deleted: 1, _dirty: 1, atualizado_em: agoraISO() });
    await enqueueClienteDelete(tx, id);
  });
}
