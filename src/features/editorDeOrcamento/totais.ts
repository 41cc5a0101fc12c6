// The editor's money. Each step is rounded to cents as the documents round it, or half a cent of discount parts them.
import type { Registro } from '@/core/db/linhas';
import type { TipoDeItem } from '@/features/catalogo/regras';
import { emCentavos } from '@/negocio/orcamentos/precoDaOferta';
import { ehPendente } from '@/negocio/orcamentos/totais';
import { totalDoItem } from '@/sync-rules/itensOrcamento';
import type { Formulario } from './formulario';
import { type Item, secaoDe } from './itens/item';
import { numero } from './textos';

const conhecidos = new WeakMap<Item, number>();

/** Each line is read once: a keystroke changes only one of them. */
export function itemTotal(item: Item): number {
  const total = conhecidos.get(item) ?? totalDoItem(item);
  conhecidos.set(item, total);
  return total;
}

export const calcSubtotal = (itens: readonly Item[], tipo: TipoDeItem) =>
  emCentavos(
    itens.reduce((soma, item) => (secaoDe(item) === tipo && !ehPendente(item) ? soma + itemTotal(item) : soma), 0),
  );

export const calcDesc = (tipo: string, valor: string | number, base: number) =>
  emCentavos(tipo === 'percentual' ? (base * Math.min(numero(valor), 100)) / 100 : Math.min(numero(valor), base));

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

/** @param todos The subtotal of all versions, among which an amount off the whole quote is shared. */
function somar(form: Entradas, itens: readonly Item[], geral?: DescontoGeral, todos?: number) {
  const [subServ, subProd] = [calcSubtotal(itens, 'servico'), calcSubtotal(itens, 'produto')];
  const sub = emCentavos(subServ + subProd);
  const descServ = calcDesc(form.dsrvTipo, form.dsrvValor, subServ);
  const descProd = calcDesc(form.dprdTipo, form.dprdValor, subProd);
  const parte = todos && geral?.tipo === 'valor' ? sub / todos : 1;
  const descGeral = geral && descServ + descProd === 0 ? calcDesc(geral.tipo, geral.valor * parte, sub) : 0;
  const desconto = emCentavos(descServ + descProd + descGeral);
  const [taxaEntrega, outrasTaxas] = [numero(form.taxaEntrega), numero(form.outrasTaxas)];
  return {
    ...{ subServ, subProd, sub, descServ, descProd, descGeral, desconto, taxaEntrega, outrasTaxas },
    total: Math.max(0, emCentavos(sub - desconto + taxaEntrega + outrasTaxas)),
    totalSemDesconto: Math.max(0, emCentavos(sub + taxaEntrega + outrasTaxas)),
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
  const tudo = somar(form, form.items, geral);
  const daVersao = (id: number) => form.items.filter(({ pacote_id }) => !pacote_id || pacote_id === id);
  return {
    ...tudo,
    versoes: (versoes.length < 2 ? [] : versoes).map(({ id, nome }) => ({
      ...{ id, nome: nome ?? '' },
      ...somar(form, daVersao(id), geral, tudo.sub),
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
