import type { Banco } from '@/core/db/banco';
import { versaoContratada } from '@/negocio/orcamentos/versoes';
import type { Solicitacao } from './pedidos';
import { numeroDigitado } from './regras';

export type Material = {
  id: number;
  catalogo_id: number | null;
  descricao: string;
  unidade: string | null;
  quantidade: number | null;
};

/** `fornecedor` is empty for the products that have none. */
export type Grupo = { fornecedor: string; itens: Material[] };

/** The products that a quote's client has contracted, by their supplier in the catalogue. */
export async function lerMateriais(bd: Banco, orcamentoId: number): Promise<Grupo[]> {
  const versao = await versaoContratada(bd, orcamentoId);
  const itens = await bd.getAllAsync<Material & { fornecedor: string | null }>(
    `SELECT i.id, i.catalogo_id, i.descricao, i.unidade, i.quantidade, c.fornecedor
     FROM orcamento_itens i LEFT JOIN catalogo c ON c.id = i.catalogo_id
     WHERE i.orcamento_id = ? AND i.tipo = 'produto' AND (COALESCE(i.opcional, 0) = 0 OR i.aceito = 1)
       AND (? IS NULL OR i.pacote_id IS NULL OR i.pacote_id = ?) ORDER BY i.descricao`,
    [orcamentoId, versao, versao],
  );
  const nomeDe = (item: { fornecedor: string | null }) => item.fornecedor?.trim() ?? '';
  return [...new Set(itens.map(nomeDe))]
    .sort((a, b) => Number(!a) - Number(!b) || a.localeCompare(b, 'pt-BR'))
    .map((fornecedor) => ({ fornecedor, itens: itens.filter((item) => nomeDe(item) === fornecedor) }));
}

/** A draft without prices, in which the supplier is only a suggestion. */
export const solicitacaoDoGrupo = (
  orcamentoId: number,
  { fornecedor, itens }: Grupo,
  digitadas: Readonly<Record<number, string>>,
): Solicitacao => ({
  itens: itens.map(({ id, descricao, unidade, quantidade, catalogo_id }) => ({
    nome: descricao,
    unidade: unidade || 'un',
    quantidade: numeroDigitado(digitadas[id] ?? '') || quantidade || 1,
    valor_unitario: 0,
    id_item_catalogo: catalogo_id,
  })),
  obs: fornecedor
    ? `Fornecedor sugerido: ${fornecedor} (definido no cadastro do produto).`
    : 'Gerado a partir do orçamento — fornecedor não definido no produto.',
  id_orcamento: orcamentoId,
  enviar_para_aprovacao: false,
});
