import { idNoServico } from '@/core/db/ids';
import {
  aprovarPedido,
  atualizarStatus,
  criarSolicitacao,
  excluirRascunhoLocal,
  listarPedidos,
  registrarPagamento,
} from '@/features/compras/pedidos';
import { passosDe } from '@/features/compras/regras';
import { type Cena, escolher, umDe } from './cena';

export const compras = {
  async novaSolicitacao(c: Cena) {
    const [os, item] = c.b % 3 ? [await escolher(c, 'os'), await escolher(c, 'catalogo')] : [];
    const linha = { nome: 'Cabo', unidade: 'm', quantidade: 1 + (c.a % 9), valor_unitario: 2.5 };
    await criarSolicitacao(c.bd, {
      itens: [{ ...linha, id_item_catalogo: item?.id }],
      obs: c.digitar(),
      id_os: os?.id,
      enviar_para_aprovacao: c.b % 2 === 0,
    });
  },
  /** One of the buttons that the order offers. */
  async avancarPedido({ bd, a, b, esquecer }: Cena) {
    const pedido = umDe(await listarPedidos(bd, ''), a);
    if (!pedido) return;
    const { id } = pedido;
    const passos = {
      submeter: () => atualizarStatus(bd, id, 'pendente'),
      excluir: async () => (await excluirRascunhoLocal(bd, id)) && esquecer(pedido.obs),
      aprovar: () => aprovarPedido(bd, id, 'Loja', ''),
      cancelar: () => atualizarStatus(bd, id, 'cancelado'),
      enviar: () => atualizarStatus(bd, id, 'enviado'),
      receber: () => atualizarStatus(bd, id, 'recebido'),
      pagar: () => registrarPagamento(bd, pedido),
    };
    const oferecidos = passosDe(pedido, { comprador: true, solicitante: true }, idNoServico(pedido) !== null);
    const passo = umDe(
      oferecidos.filter((oferecido) => oferecido !== 'estoque'), // needs the network
      b,
    );
    if (passo) await passos[passo]();
  },
};
