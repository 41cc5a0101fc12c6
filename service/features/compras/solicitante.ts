import type { Armazem } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { pode } from '@service/base/direitos';
import { mostrar, type Secoes } from '@service/sync/resposta';

/** What this user asked for, which he reaches also without the module. */
export const solicitacoesDe = (armazem: Armazem, conta: Conta) =>
  armazem.listar(conta.empresa, 'pedidos_compra').filter((pedido) => pedido.id_usuario_solicitante === conta.id);

/** They come with every pull, because every pull clears the purchases from the phone of such a user. */
export const solicitacoesNoPull: Secoes = ({ armazem, conta }) => {
  if (pode(conta, 'compras')) return {};
  const { empresa } = conta;
  const pedidos = solicitacoesDe(armazem, conta);
  const ids = pedidos.map(({ id }) => id);
  return {
    pedidos_compra: pedidos.map((pedido) =>
      mostrar('pedidos_compra', pedido, empresa, ['fornecedor', 'fornecedor_contato']),
    ),
    pedido_compra_itens: armazem
      .filhos(empresa, 'pedido_compra_itens', ids)
      .map((linha) => mostrar('pedido_compra_itens', linha, empresa, [])),
  };
};
