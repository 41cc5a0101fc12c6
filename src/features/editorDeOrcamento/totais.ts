// The editor's money: what is typed, as the quote's totals take it.
import type { Registro } from '@/core/db/linhas';
import { totalDoItem } from '@/negocio/orcamentos/itens';
import { emCentavos } from '@/negocio/orcamentos/precoDaOferta';
import { composicaoDaVersao, ehPendente } from '@/negocio/orcamentos/totais';
import { dadosDescontoAtuais, type Formulario } from './formulario';
import type { Item } from './itens/item';
import { numero } from './textos';

const conhecidos = new WeakMap<Item, number>();

/** Each line is read once: a keystroke changes only one of them. */
export function itemTotal(item: Item): number {
  const total = conhecidos.get(item) ?? totalDoItem(item);
  conhecidos.set(item, total);
  return total;
}

/** A discount on the whole quote, given elsewhere: the editor has no field for it, and keeps it. */
export type DescontoGeral = { tipo: string; valor: number };

export function descontoGeralDe(linha: Registro): DescontoGeral {
  const valor = Number(linha.desconto_valor);
  if (valor > 0) return { tipo: /^percent/.test(String(linha.desconto_tipo)) ? 'percentual' : 'valor', valor };
  // Beside a discount by kind, the column `desconto` is only their sum.
  const porTipo = Number(linha.desconto_servico_valor) > 0 || Number(linha.desconto_produto_valor) > 0;
  return { tipo: 'valor', valor: porTipo ? 0 : Number(linha.desconto) || 0 };
}

type Entradas = Pick<
  Formulario,
  'items' | 'dsrvTipo' | 'dsrvValor' | 'dprdTipo' | 'dprdValor' | 'taxaEntrega' | 'outrasTaxas'
>;

function somar(form: Entradas, geral?: DescontoGeral, versao?: number) {
  const linhas = form.items.map((item) => ({ ...item, valor: itemTotal(item) }));
  const campos = {
    ...dadosDescontoAtuais(form),
    ...(geral && { desconto_tipo: geral.tipo, desconto_valor: geral.valor }),
    taxa_entrega: numero(form.taxaEntrega),
    outras_taxas: numero(form.outrasTaxas),
  };
  const { subtotal, desconto, total, taxaEntrega, outrasTaxas, ...partes } = composicaoDaVersao(linhas, campos, versao);
  return {
    subServ: partes.subtotalServico,
    subProd: partes.subtotalProduto,
    sub: subtotal,
    descServ: partes.descontoServico,
    descProd: partes.descontoProduto,
    descGeral: partes.descontoGlobal,
    desconto,
    taxaEntrega,
    outrasTaxas,
    total,
    totalSemDesconto: Math.max(0, emCentavos(subtotal + taxaEntrega + outrasTaxas)),
  };
}

export type Somas = ReturnType<typeof somar>;
export type Totais = Somas & { versoes: (Somas & { id: number; nome: string })[] };

/** The figures over all lines, which the row stores, and those of each version where there are two or more. */
export function calcularTotais(
  form: Entradas,
  versoes: readonly { id: number; nome: string | null }[] = [],
  geral?: DescontoGeral,
): Totais {
  return {
    ...somar(form, geral),
    versoes: (versoes.length < 2 ? [] : versoes).map(({ id, nome }) => ({
      id,
      nome: nome ?? '',
      ...somar(form, geral, id),
    })),
  };
}

export const colunasDosTotais = ({ sub, desconto, total }: Somas) => ({ subtotal: sub, desconto, total });

/** What is left of the subtotal after the catalogue's costs; none where no line has one. */
export function estimarMargem(itens: readonly Item[], custos: ReadonlyMap<number, number>, subtotal: number) {
  const contam = itens.filter((item) => !ehPendente(item));
  const gastos = contam.flatMap(({ catalogo_id, quantidade }) => {
    const custo = custos.get(catalogo_id ?? 0);
    return custo === undefined ? [] : [custo * numero(quantidade)];
  });
  if (gastos.length === 0 || subtotal <= 0) return null;
  const sobra = gastos.reduce((resto, gasto) => resto - gasto, subtotal);
  return { pct: Math.round((sobra / subtotal) * 1000) / 10, itensComCusto: gastos.length, itensTotal: contam.length };
}
