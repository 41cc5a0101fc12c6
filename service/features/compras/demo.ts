import { dia, momento } from '@service/base/dias';
import type { Demo } from '@service/demo/elenco';
import { EMPRESA_DEMO } from '@service/demo/semeador';
import { arredondar } from '@/core/numeros';

const SITUACOES = ['pendente', 'pendente', 'rascunho', 'aprovado', 'enviado', 'recebido', 'pago'];

/** One order at each step of the way. */
export function semearCompras({ armazem, gravar }: Demo) {
  const produtos = armazem.listar(EMPRESA_DEMO, 'catalogo').filter(({ tipo }) => tipo === 'produto');
  const ano = new Date().getFullYear();
  for (const [i, status] of SITUACOES.entries()) {
    const linhas = produtos.slice(i * 3, i * 3 + 3).map((item, n) => {
      const quantidade = 2 + n * 4;
      const valor_unitario = Number(item.custo) || 0;
      return {
        nome: item.descricao,
        unidade: item.unidade,
        id_item_catalogo: item.id,
        quantidade,
        valor_unitario,
        total: arredondar(quantidade * valor_unitario),
        quantidade_recebida: i > 4 ? quantidade : 0,
      };
    });
    const { id } = gravar('pedidos_compra', {
      numero: `PC-${String(armazem.proximo(`compras:${EMPRESA_DEMO}:${ano}`)).padStart(4, '0')}/${ano}`,
      status,
      total: arredondar(linhas.reduce((soma, { total }) => soma + total, 0)),
      data_necessidade: dia(7 - i),
      solicitante_nome: i === 1 ? 'Marina Duarte' : 'Helena Prado',
      id_usuario_solicitante: i === 1 ? 1 : 4,
      ...(status === 'pago' && { data_pagamento: dia(-4) }),
      criado_em: momento(-i * 2, '14:00'),
      ...(i > 2 && {
        fornecedor: 'Distribuidora Minas Elétrica',
        fornecedor_contato: 'vendas@fornecedor.demo.com.br',
        aprovador_nome: 'Marina Duarte',
        data_aprovacao: momento(1 - i * 2, '12:00'),
      }),
    });
    for (const linha of linhas) gravar('pedido_compra_itens', { ...linha, id_pedido: id });
  }
}
