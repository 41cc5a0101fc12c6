/** Searching the company's catalogue through the host. */
import type { VinculoCatalogo } from '@/engenharia/desenho';
import type { ProdutoEncontrado } from '@/engenharia/protocolo';
import { novoPedido, postar } from '../nucleo/ponte';
import { dica } from '../ui/campos';
import { h } from '../ui/dom';

export function criarBusca(tipo: 'prodSearch' | 'bomProdSearch', aoChegar: () => void) {
  let pedido = 0;
  let produtos: ProdutoEncontrado[] | null = null;
  return {
    buscar(q: string) {
      pedido = novoPedido();
      postar({ tipo, q, reqId: pedido });
    },
    /** Only the answer to the last search counts. */
    receber(reqId: number, achados: ProdutoEncontrado[]) {
      if (reqId !== pedido) return;
      produtos = achados;
      aoChegar();
    },
    limpar() {
      pedido = 0;
      produtos = null;
    },
    resultados: (escolher: (produto: ProdutoEncontrado) => void) =>
      produtos?.length === 0
        ? dica('Nenhum produto encontrado no catálogo.')
        : produtos?.map((produto) =>
            h(
              'button.prod-row',
              { onclick: () => escolher(produto) },
              h('span.pn', null, produto.nome),
              h('span.pp', null, 'Vincular'),
            ),
          ),
  };
}

/** Assigned to a record, it replaces that record's link; without a product it removes it. */
export const vinculoCom = (produto?: ProdutoEncontrado): VinculoCatalogo => ({
  id_item: produto?.id ?? undefined,
  id_item_local: produto?.id ? undefined : produto?.id_local,
  produto_nome: produto?.nome,
});
