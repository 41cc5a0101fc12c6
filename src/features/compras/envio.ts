import { idNoServico } from '@/core/db/ids';
import { type Registro, registros } from '@/core/db/linhas';
import { pedirMudancas } from '@/core/sync/chegada/pull';
import type { Entrada } from '@/core/sync/envio/payload';
import { comIds, concluir, enviarContando, pedir, Recusa, temCriacao } from '@/core/sync/envio/tentativas';
import { lerPayload } from '@/core/sync/nomes/referencias';
import type { Trabalho } from '@/core/sync/trabalho';

/** What a purchase order's change sends, by the action that it carries. */
const ACOES: Readonly<Record<string, readonly [caminho: string, ...campos: string[]]>> = {
  aprovar: ['aprovar', 'fornecedor', 'fornecedor_contato'],
  status: ['status', 'status'],
  pagamento: ['pagamento', 'valor', 'forma_pagamento', 'data'],
};
const PEDIDO = ['itens', 'obs', 'data_necessidade', 'id_os', 'id_orcamento', 'enviar_para_aprovacao', 'motivo'];

const escolher = (dados: Registro, campos: readonly string[]) =>
  Object.fromEntries(campos.map((campo) => [campo, dados[campo] ?? null]));

/**
 * A payment carries no key, and a second one could be booked again. Pulls stay in their window while its answer is
 * missing, so what changed in that window tells whether it arrived.
 */
async function jaFoiPago(trabalho: Trabalho, pedido: number): Promise<boolean> {
  const { resposta } = await pedirMudancas(trabalho);
  return registros(resposta.pedidos_compra).some(
    ({ id, status, id_lancamento }) => Number(id) === pedido && (status === 'pago' || id_lancamento),
  );
}

async function enviarPedidoDeCompra(trabalho: Trabalho, entrada: Entrada, repetida: boolean): Promise<void> {
  const { bd } = trabalho;
  const { entidade_id: id, operacao } = entrada;
  const dados = lerPayload(entrada.payload);
  if (operacao === 'create') {
    const completos = await comIds(bd, entrada, escolher(dados, PEDIDO));
    if (!completos) return;
    const criado = await pedir(trabalho, '/compras', { ...completos, client_uuid: `local_${id}` }, true);
    const { numero, status } = criado;
    return bd.transacao(async (tx) => {
      // A step that was taken since stands: a request that was submitted must not read as a draft again.
      const andou = await tx.getFirstAsync(
        "SELECT 1 FROM sync_queue WHERE entidade = 'pedidos_compra' AND entidade_id = ? AND id > ?",
        [id, entrada.id],
      );
      await concluir(
        tx,
        entrada,
        { ...(numero ? { numero } : {}), ...(status && !andou ? { status } : {}) },
        criado.id,
      );
    });
  }
  const pedido = await bd.getFirstAsync<{ server_id: number | null }>(
    'SELECT server_id FROM pedidos_compra WHERE id = ?',
    [id],
  );
  const remoto = idNoServico({ id, server_id: pedido?.server_id ?? null });
  const [caminho, ...campos] = ACOES[String(dados.acao)] ?? [];
  if (!remoto && (await temCriacao(bd, entrada))) return;
  if (!remoto || !caminho) throw new Recusa('sem server_id ainda');
  const chegou = repetida && caminho === 'pagamento' && (await jaFoiPago(trabalho, remoto));
  if (!chegou) await pedir(trabalho, `/compras/${remoto}/${caminho}`, escolher(dados, campos));
  await concluir(bd, entrada);
}

/** Tells whether one got through: an open request then shows its number. */
export async function enviarPedidosDeCompra(trabalho: Trabalho): Promise<boolean> {
  const esperam = async () =>
    (await trabalho.bd.getAllAsync("SELECT id FROM sync_queue WHERE entidade = 'pedidos_compra'")).length;
  const antes = await esperam();
  await enviarContando(
    trabalho,
    'pedidos_compra',
    (entrada, repetida) => enviarPedidoDeCompra(trabalho, entrada, repetida),
    422,
  );
  return antes > 0 && (await esperam()) < antes;
}
