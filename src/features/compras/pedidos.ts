import { lerDireitos, podeVerCompras } from '@/core/acesso/permissoes';
import { agoraISO, diaCivilISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { idNoServico } from '@/core/db/ids';
import { atualizar, inserir, type Registro } from '@/core/db/linhas';
import { arredondar } from '@/core/numeros';
import { useAppStore } from '@/core/session/estado';
import type { StatusDaCompra } from '@/registros/status/compras';
import { type LinhaDoPedido, type LinhaPedida, type Pedido, totalDaLinha } from './regras';

const TABELA = 'pedidos_compra';

export async function ehComprador(bd: Banco, usuarioId: number | undefined) {
  const { usuario } = await lerDireitos(bd, usuarioId ?? 0);
  return usuario !== null && podeVerCompras(usuario);
}

export const listarPedidos = (bd: Banco, status: string) =>
  bd.getAllAsync<Pedido>(
    `SELECT * FROM ${TABELA} WHERE _deleted = 0 AND ? IN ('', status) ORDER BY criado_em DESC, id DESC LIMIT 200`,
    [status],
  );

export const buscarPedido = (bd: Banco, id: number) =>
  bd.getFirstAsync<Pedido>(`SELECT * FROM ${TABELA} WHERE id = ?`, [id]);

export const linhasDoPedido = (bd: Banco, id: number) =>
  bd.getAllAsync<LinhaDoPedido>('SELECT * FROM pedido_compra_itens WHERE id_pedido = ? ORDER BY id', [id]);

export type Solicitacao = {
  itens: LinhaPedida[];
  obs: string | null;
  data_necessidade?: string | null;
  id_os?: number | null;
  id_orcamento?: number | null;
  motivo?: string | null;
  enviar_para_aprovacao: boolean;
};

/**
 * Writes a request of the signed-in user with its lines and queues it; gives its id. Where nobody is named, whoever does
 * not buy himself could not take his own draft further.
 */
export const criarSolicitacao = (bd: Banco, solicitacao: Solicitacao) =>
  bd.transacao(async (tx) => {
    const { itens, enviar_para_aprovacao, ...dados } = solicitacao;
    const { user } = useAppStore.getState();
    const agora = agoraISO();
    const id = await inserir(tx, TABELA, {
      ...dados,
      status: enviar_para_aprovacao ? 'pendente' : 'rascunho',
      total: arredondar(itens.reduce((soma, linha) => soma + totalDaLinha(linha), 0)),
      solicitante_nome: user?.nome || 'Você',
      id_usuario_solicitante: user?.id ?? null,
      criado_em: agora,
      atualizado_em: agora,
      _dirty: 1,
      _deleted: 0,
    });
    for (const linha of itens)
      await inserir(tx, 'pedido_compra_itens', { ...linha, id_pedido: id, total: totalDaLinha(linha) });
    await enqueueSync(tx, TABELA, id, 'create', solicitacao);
    return id;
  });

const avancar = (bd: Banco, id: number, campos: Registro, mudanca: Registro) =>
  bd.transacao(async (tx) => {
    await atualizar(tx, TABELA, id, { ...campos, atualizado_em: agoraISO(), _dirty: 1 });
    await enqueueSync(tx, TABELA, id, 'update', mudanca);
  });

export type NovoStatus = Extract<StatusDaCompra, 'pendente' | 'cancelado' | 'enviado' | 'recebido'>;

export function atualizarStatus(bd: Banco, id: number, status: NovoStatus) {
  const quando = { enviado: { data_envio: agoraISO() }, recebido: { data_recebimento: agoraISO() } };
  const data = status === 'enviado' || status === 'recebido' ? quando[status] : {};
  return avancar(bd, id, { status, ...data }, { acao: 'status', status });
}

export function aprovarPedido(bd: Banco, id: number, nome: string, contato: string) {
  const escolhido = { fornecedor: nome.trim(), fornecedor_contato: contato.trim() || null };
  return avancar(
    bd,
    id,
    { ...escolhido, status: 'aprovado', data_aprovacao: agoraISO() },
    { acao: 'aprovar', ...escolhido },
  );
}

export function registrarPagamento(bd: Banco, { id, total }: Pedido) {
  const data = diaCivilISO();
  const pagamento = { acao: 'pagamento', valor: total, forma_pagamento: 'transferencia', data };
  return avancar(bd, id, { status: 'pago', data_pagamento: data }, pagamento);
}

/** False when the service has the request by now: it would come back with the next pull. */
export const excluirRascunhoLocal = (bd: Banco, id: number) =>
  bd.transacao(async (tx) => {
    const pedido = await buscarPedido(tx, id);
    if (pedido && idNoServico(pedido)) return false;
    await tx.runAsync('DELETE FROM pedido_compra_itens WHERE id_pedido = ?', [id]);
    await tx.runAsync(`DELETE FROM ${TABELA} WHERE id = ?`, [id]);
    await tx.runAsync('DELETE FROM sync_queue WHERE entidade = ? AND entidade_id = ?', [TABELA, id]);
    return true;
  });
