/*
 * The shapes of the site's orders and the wording drawn from them. An order carries counts of its
 * troubled items while an item carries flags, so each has its own function for telling what holds
 * it up.
 */
import { fmt, juntar, plural } from '@/ui/textos/formatos';

export type PedidoSite = {
  id_carrinho: number;
  nome: string;
  created_at: string;
  situacao: string;
  novo: boolean;
  /** It waits for a decision: an item without price, out of sale or without stock. */
  travado: boolean;
  /**
   * How many items there are; the items themselves are in `itens_lista` of `PedidoAberto`.
   */
  itens: number;
  total?: number | null;
  telefone?: string | null;
  email?: string | null;
  mensagem?: string | null;
  tem_conta?: boolean;
  sem_preco: number;
  indisponiveis: number;
  sem_estoque: number;
  /** The service's id of the quote made from it, and that quote's number. */
  id_orcamento?: number | null;
  numero?: string | null;
};

export type ItemPedidoSite = {
  nome: string;
  imagem?: string | null;
  quantidade: number;
  unidade?: string | null;
  preco_atual?: number | null;
  subtotal?: number | null;
  sem_preco: boolean;
  fora_de_venda: boolean;
  sem_estoque: boolean;
  sumiu: boolean;
};

export type PedidosDoSite = { contagens: { todos: number; novos: number; travados: number }; pedidos: PedidoSite[] };

/** An order as its detail shows it. */
export type PedidoAberto = PedidoSite & { itens_lista: ItemPedidoSite[] };

export const PONTO = '  ·  ';

/**
 * Tests `total` against null, so a total of zero is still shown as money.
 */
export const resumoDoPedido = ({ itens, total, numero, telefone }: PedidoSite) =>
  juntar(
    [plural(itens, 'item', 'itens'), total != null && fmt.brl(total), numero && `orçamento ${numero}`, telefone],
    PONTO,
  );

/**
 * Field that counts, short wording, long wording. `as const` keeps the field names literal, so
 * `pedido[campo]` is known to be a number. The order here is the order on the screen.
 */
const TRAVAS = [
  ['sem_preco', 'sem preço', 'item(ns) sem preço: estão como “sob consulta” e esperam você precificar.'],
  ['indisponiveis', 'fora de venda', 'item(ns) saíram de venda depois do pedido.'],
  ['sem_estoque', 'sem estoque', 'item(ns) sem estoque suficiente.'],
] as const;

/**
 * With `sem_preco` 2, `indisponiveis` 0 and `sem_estoque` 1 it gives two entries, whose `curta`
 * are "2 sem preço" and "1 sem estoque".
 */
export const travasDoPedido = (pedido: PedidoSite) =>
  TRAVAS.filter(([campo]) => pedido[campo] > 0).map(([campo, curta, longa]) => ({
    curta: `${pedido[campo]} ${curta}`,
    longa: `• ${pedido[campo]} ${longa}`,
  }));

/**
 * Three of an item without unit or price read "3 un  ·  sob consulta"; with a price, the amount
 * follows the "×" instead.
 */
export const quantidadeDoItem = ({ quantidade, unidade, preco_atual }: ItemPedidoSite) =>
  `${quantidade} ${unidade || 'un'}${preco_atual == null ? `${PONTO}sob consulta` : `  ×  ${fmt.brl(preco_atual)}`}`;

/**
 * An item that is gone from the catalogue gets that reason alone, whatever its other flags say.
 * Otherwise all the flags that are set are joined.
 */
export const travasDoItem = (item: ItemPedidoSite) =>
  item.sumiu
    ? 'saiu do catálogo'
    : juntar([item.sem_preco && 'sem preço', item.fora_de_venda && 'fora de venda', item.sem_estoque && 'sem estoque']);
