// How much discount a user's role may give.
import type { Banco } from '@/core/db/banco';
import { ehPendente } from '@/negocio/orcamentos/totais';
import { numero } from './textos';

export type Alcada = { aplicar: boolean; maximoPct: number | null };
export const ALCADA_PERMISSIVA: Alcada = { aplicar: true, maximoPct: null };

export async function lerAlcada(bd: Banco): Promise<Alcada> {
  const acesso = await bd.getFirstAsync<{ aplicar: number | null; maximo: unknown }>(
    'SELECT desconto_aplicar AS aplicar, desconto_maximo_pct AS maximo FROM meu_acesso WHERE id = 1',
  );
  return { aplicar: acesso?.aplicar !== 0, maximoPct: typeof acesso?.maximo === 'number' ? acesso.maximo : null };
}

type Numero = number | string | null;
type Marca = boolean | number | null;

type ItemDaBase = {
  tipo?: string | null;
  total?: Numero;
  subtotal?: Numero;
  opcional?: Marca;
  aceito?: Marca;
  pacote_id?: number | null;
};

type ItemComDesconto = Partial<Record<'quantidade' | 'preco_unit' | 'preco_unitario' | 'desconto', Numero>> & {
  descricao?: string | null;
};

type Par = 'desconto' | 'desconto_servico' | 'desconto_produto';
export type DadosDoDesconto = Partial<
  Record<`${Par}_tipo`, string | null> & Record<`${Par}_valor` | 'desconto', Numero>
>;

const FOLGA = 0.0001;
const emQuatroCasas = (pct: number) => Math.round(pct * 10_000) / 10_000;
const parteDe = (valor: number, base: number) => (base > 0 ? (valor / base) * 100 : 100);

export const passaDoLimite = (pct: number, limite: number | null) => limite !== null && pct > limite + FOLGA;

/** Services and products of the cheapest choice, in which an amount off weighs most. */
export function basesDeItens(itens: readonly ItemDaBase[]): [servicos: number, produtos: number] {
  const contam = itens.filter((item) => !ehPendente(item));
  const versoes = [...new Set(contam.map(({ pacote_id }) => pacote_id || 0))].filter(Boolean);
  const base = (servico: boolean) => {
    const somar = (versao: number) =>
      contam
        .filter(({ tipo, pacote_id }) => (tipo === 'servico') === servico && (pacote_id || 0) === versao)
        .reduce((soma, { total, subtotal }) => soma + numero(total ?? subtotal), 0);
    return somar(0) + (versoes.length > 0 ? Math.min(...versoes.map(somar)) : 0);
  };
  return [base(true), base(false)];
}

export function maiorPercentualDesconto(dados: DadosDoDesconto, servicos: number, produtos: number): number {
  const total = servicos + produtos;
  const percentual = (par: Par, base: number) => {
    const valor = numero(dados[`${par}_valor`]);
    if (valor <= 0) return 0;
    return ['percentual', 'percent'].includes(dados[`${par}_tipo`] ?? '') ? valor : parteDe(valor, base);
  };
  const antigo = numero(dados.desconto_valor) <= 0 && total > 0 ? parteDe(numero(dados.desconto), total) : 0;
  const porTipo = Math.max(percentual('desconto_servico', servicos), percentual('desconto_produto', produtos));
  return emQuatroCasas(Math.max(percentual('desconto', total), porTipo, antigo));
}

export function motivoDescontoNegado(pct: number, temDesconto: boolean, { aplicar, maximoPct }: Alcada) {
  if (!temDesconto) return null;
  if (!aplicar) return 'Seu cargo não permite aplicar desconto.';
  return passaDoLimite(pct, maximoPct) ? `Desconto acima do seu limite de ${maximoPct}%.` : null;
}

export function motivoDescontoItemNegado(item: ItemComDesconto, alcada: Alcada) {
  const desconto = numero(item.desconto);
  const base = numero(item.quantidade || 1) * numero(item.preco_unit ?? item.preco_unitario);
  const motivo = motivoDescontoNegado(emQuatroCasas(parteDe(desconto, base)), desconto > 0, alcada);
  const descricao = item.descricao?.trim();
  return motivo && descricao ? `${motivo} (item "${descricao}")` : motivo;
}

type Conferencia = {
  itens: readonly ItemDaBase[];
  dados: DadosDoDesconto;
  alcada: Alcada;
  /** What the quote had already: it passes until it grows. */
  percentualAtual?: number;
  itensComDesconto?: readonly ItemComDesconto[];
};

export function motivoDescontoBarrado({ itens, dados, alcada, percentualAtual = 0, ...linhas }: Conferencia) {
  const pct = maiorPercentualDesconto(dados, ...basesDeItens(itens));
  const motivos = [
    motivoDescontoNegado(pct, passaDoLimite(pct, percentualAtual), alcada),
    ...(linhas.itensComDesconto ?? []).map((item) => motivoDescontoItemNegado(item, alcada)),
  ];
  return motivos.find(Boolean) ?? null;
}
