import { emCentavos } from './precoDaOferta';

// A quote's money: the editor, the stored sums, the detail and the documents all take it from here. Each line is rounded
// to cents before it is added up, and so is every step after that: what people read adds up to the total below it.

type Numero = number | string | null | undefined;
type Marca = boolean | number | null | undefined;

export type ItemDoTotal = {
  tipo?: string | null;
  /** None for a line that all versions share. */
  pacote_id?: number | null;
  /** The line's total. */
  valor?: Numero;
  opcional?: Marca;
  aceito?: Marca;
};

export type CamposDoTotal = {
  desconto_servico_tipo?: string | null;
  desconto_servico_valor?: number | null;
  desconto_produto_tipo?: string | null;
  desconto_produto_valor?: number | null;
  desconto_tipo?: string | null;
  desconto_valor?: number | null;
  /** The oldest form of the discount on the whole: an amount. */
  desconto?: number | null;
  taxa_entrega?: number | null;
  outras_taxas?: number | null;
};

/** These fields as columns of a query. */
export const COLUNAS_DO_TOTAL = `desconto_servico_tipo, desconto_servico_valor, desconto_produto_tipo,
  desconto_produto_valor, desconto_tipo, desconto_valor, desconto, taxa_entrega, outras_taxas`;

export type Faixa = { min: number; max: number };
type Versao = number | null | undefined;

const numero = (valor: Numero) => Number(valor) || 0;

/** Adds up amounts as they are printed. */
export const somarValores = (valores: readonly Numero[]) =>
  emCentavos(valores.reduce<number>((soma, valor) => soma + emCentavos(numero(valor)), 0));
const somar = (itens: readonly ItemDoTotal[]) => somarValores(itens.map(({ valor }) => valor));

export const ehPercentual = (tipo: string | null | undefined) => tipo === 'percentual' || tipo === 'percent';

export const ehServico = ({ tipo }: ItemDoTotal) => tipo === 'servico';
export const ehMaterial = ({ tipo }: ItemDoTotal) => tipo === 'produto' || tipo === 'material';
/** An offer that the client has not accepted counts nowhere. */
export const ehPendente = ({ opcional, aceito }: ItemDoTotal) => Boolean(opcional) && !aceito;
/** Without a version, the lines of all of them count. */
export const valeNaVersao = ({ pacote_id }: ItemDoTotal, versao: Versao) =>
  !versao || !pacote_id || pacote_id === versao;

/** Rows of `orcamento_itens` as the totals take them. */
export const paraTotais = (linhas: readonly (ItemDoTotal & { total?: Numero })[]): ItemDoTotal[] =>
  linhas.map(({ tipo, pacote_id, total, opcional, aceito }) => ({ tipo, pacote_id, valor: total, opcional, aceito }));

/** What a discount takes off its lines: a percentage or an amount, never more than they cost. */
export const calcDesc = (tipo: string | null | undefined, valor: number, base: number) =>
  emCentavos(ehPercentual(tipo) ? (base * Math.min(valor, 100)) / 100 : Math.min(valor, base));

/** An amount off the whole quote is shared: each version takes as much of it as it has of all the lines. */
function descontoGeral(campos: CamposDoTotal, subtotal: number, parte: number, antigo: number) {
  const percentual = ehPercentual(campos.desconto_tipo);
  const fator = percentual ? 1 : parte;
  const valor = numero(campos.desconto_valor);
  if (valor > 0) return calcDesc(campos.desconto_tipo, valor * fator, subtotal);
  return antigo > 0 ? calcDesc('valor', antigo * fator, subtotal) : 0;
}

/** The subtotals of services and of products, and the discount on each. */
function porEspecie(itens: readonly ItemDoTotal[], campos: CamposDoTotal) {
  const subtotalServico = somar(itens.filter(ehServico));
  const subtotalProduto = somar(itens.filter(ehMaterial));
  const { desconto_servico_tipo, desconto_servico_valor, desconto_produto_tipo, desconto_produto_valor } = campos;
  const descontoServico = calcDesc(desconto_servico_tipo, numero(desconto_servico_valor), subtotalServico);
  const descontoProduto = calcDesc(desconto_produto_tipo, numero(desconto_produto_valor), subtotalProduto);
  const porTipo = emCentavos(descontoServico + descontoProduto);
  return { subtotalServico, subtotalProduto, descontoServico, descontoProduto, porTipo };
}

export function composicaoDaVersao(itens: readonly ItemDoTotal[], campos: CamposDoTotal, versao: Versao) {
  const contam = itens.filter((item) => !ehPendente(item));
  const daVersao = contam.filter((item) => valeNaVersao(item, versao));
  const { subtotalServico, subtotalProduto, descontoServico, descontoProduto, porTipo } = porEspecie(daVersao, campos);
  const subtotal = emCentavos(subtotalServico + subtotalProduto);

  // Beside discounts by kind, the column `desconto` is their sum: a version without that kind has no share in it.
  const antigo = porEspecie(contam, campos).porTipo > 0 ? 0 : numero(campos.desconto);
  const tudo = somar(contam);
  const parte = versao && tudo > 0 ? subtotal / tudo : 1;
  const descontoGlobal = porTipo > 0 ? 0 : descontoGeral(campos, subtotal, parte, antigo);
  const desconto = porTipo > 0 ? porTipo : descontoGlobal;

  const taxaEntrega = numero(campos.taxa_entrega);
  const outrasTaxas = numero(campos.outras_taxas);
  const total = Math.max(0, emCentavos(subtotal - desconto + emCentavos(taxaEntrega + outrasTaxas)));
  return {
    subtotalServico,
    subtotalProduto,
    subtotal,
    descontoServico,
    descontoProduto,
    descontoGlobal,
    desconto,
    taxaEntrega,
    outrasTaxas,
    total,
  };
}

export function partesDaVersao(itens: readonly ItemDoTotal[], campos: CamposDoTotal, versao: Versao) {
  const { subtotal, desconto, total } = composicaoDaVersao(itens, campos, versao);
  return { subtotal, desconto, total };
}

export const totalDaVersao = (itens: readonly ItemDoTotal[], campos: CamposDoTotal, versao: Versao) =>
  composicaoDaVersao(itens, campos, versao).total;

/** From the cheapest version to the dearest; none where there is nothing to choose from. */
export function faixaDasVersoes(
  itens: readonly ItemDoTotal[],
  campos: CamposDoTotal,
  versoes: readonly number[],
): Faixa | null {
  if (versoes.length < 2) return null;
  const totais = versoes.map((versao) => totalDaVersao(itens, campos, versao));
  return { min: Math.min(...totais), max: Math.max(...totais) };
}

/** To append to a condition on `orcamento_itens`: what the client bought. */
export const filtroItensContratados = (versao: Versao) =>
  `${versao ? ` AND (pacote_id IS NULL OR pacote_id = ${Number(versao)})` : ''} AND (opcional IS NULL OR opcional = 0 OR (opcional = 1 AND aceito = 1))`;

type Candidata = { id: number; nome?: unknown; recomendado?: unknown };
type Aprovada = { id?: number; pacote_aprovado_id?: unknown; pacote_aprovado_nome?: unknown };

/** The version that the quote names as approved. Two may have the same name, so the id comes first. */
export const versaoAprovada = <V extends Candidata>(versoes: readonly V[], orcamento: Aprovada) =>
  versoes.find(({ id }) => id === orcamento.pacote_aprovado_id) ??
  versoes.find(({ nome }) => nome && nome === orcamento.pacote_aprovado_nome);

/** The version that stands for the quote: the approved one, the recommended one, the first. None with fewer than two. */
export const versaoEmVigor = <V extends Candidata>(versoes: readonly V[], orcamento: Aprovada) =>
  versoes.length < 2
    ? undefined
    : (versaoAprovada(versoes, orcamento) ?? versoes.find(({ recomendado }) => recomendado) ?? versoes[0]);
