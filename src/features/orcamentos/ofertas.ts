import type { Banco } from '@/core/db/banco';
import { enqueueSync, nomeNaFila } from '@/core/db/fila';
import { inserir } from '@/core/db/linhas';
import { lerNumero, numOuNull } from '@/core/numeros';
import { enfileirarExclusao } from '@/core/sync/envio/criacoes';
import { esperarPushAtual } from '@/core/sync/sincronizar';
import { acertarOrcamento } from '@/features/editorDeOrcamento/somas';
import { lerTaxas } from '@/features/empresa/taxas/useTaxasCartao';
import { exigirOrcamento } from '@/negocio/orcamentos/orcamentos';
import { calcularOferta, type TipoDeOferta } from '@/negocio/orcamentos/precoDaOferta';
import { filtroSemAcento } from '@/ui/textos/filtroBusca';

// An offer is a line that the client did not ask for and may accept on the quote's page.

export type Produto = {
  id: number;
  descricao: string;
  preco: number | null;
  unidade: string | null;
  tipo: string | null;
};

/** An offer as it is typed. */
export type NovaOferta = {
  produto: Produto;
  /** A combo's other products. */
  extras: readonly Produto[];
  tipo: TipoDeOferta;
  sobConsulta: boolean;
  preco: string;
  desconto: string;
  quantidade: string;
  chamada: string;
  motivo: string;
};

export function buscarCatalogoOferta(bd: Banco, texto: string) {
  const { sql, params } = filtroSemAcento(['descricao'], texto);
  return bd.getAllAsync<Produto>(
    `SELECT id, descricao, preco, unidade, tipo FROM catalogo
     WHERE ativo = 1 AND tipo = 'produto' AND coalesce(_deleted, 0) = 0${sql} ORDER BY descricao LIMIT 60`,
    params,
  );
}

type Escolha = Pick<NovaOferta, 'produto' | 'extras' | 'tipo'>;

const produtosDe = ({ produto, extras, tipo }: Escolha) => (tipo === 'combo' ? [produto, ...extras] : [produto]);

/** What the offer's products cost in the catalogue. */
export const precoDeTabela = (oferta: Escolha) =>
  produtosDe(oferta).reduce((soma, { preco }) => soma + (preco ?? 0), 0);

/** The same figures for the preview and for the stored line. */
export function precificar(oferta: NovaOferta) {
  const quantidade = Math.round((lerNumero(oferta.quantidade) ?? 0) * 1000) / 1000;
  const somaCombo = precoDeTabela(oferta);
  const base = lerNumero(oferta.preco) || somaCombo;
  const descontoPct = numOuNull(oferta.desconto) ?? 0;
  const { tipo, sobConsulta } = oferta;
  return { quantidade, ...calcularOferta({ base, descontoPct, quantidade, tipo, sobConsulta, somaCombo }) };
}

/** Stores the offer and gives its id. On a quote that the service does not know yet, it travels behind that. */
export const adicionarOferta = (bd: Banco, orcamentoId: number, oferta: NovaOferta) =>
  bd.transacao(async (tx) => {
    const orcamento = await exigirOrcamento(tx, orcamentoId);
    const { produto, tipo } = oferta;
    const produtos = produtosDe(oferta);
    const { quantidade, unit, total } = precificar(oferta);
    const linha = {
      tipo: produto.tipo || 'produto',
      descricao: produtos.map(({ descricao }) => descricao).join(' + '),
      unidade: produto.unidade || 'un',
      quantidade,
      total,
      opcional: 1,
      aceito: 0,
      opcional_motivo: oferta.motivo.trim() || null,
      opcional_tipo: tipo,
      opcional_titulo: oferta.chamada.trim() || null,
      opcional_sob_consulta: oferta.sobConsulta && tipo !== 'brinde' ? 1 : 0,
    };
    const id = await inserir(tx, 'orcamento_itens', {
      ...linha,
      orcamento_id: orcamentoId,
      catalogo_id: produto.id,
      preco_unit: unit,
      desconto: 0,
      ordem: 999,
      _dirty: 1,
    });
    const composicao = produtos.map((peca) => ({
      id_item_catalogo: peca.id,
      nome: peca.descricao,
      quantidade: 1,
      preco_unit: peca.preco ?? 0,
    }));
    await enqueueSync(tx, 'orcamento_itens', id, 'create', {
      ...linha,
      id_orcamento: nomeNaFila(orcamento),
      preco_unitario: unit,
      id_item_catalogo: produto.id,
      ...(tipo === 'combo' && { composicao }),
    });
    return id;
  });

export async function removerOferta(bd: Banco, ofertaId: number): Promise<void> {
  await esperarPushAtual();
  const maquininhas = await lerTaxas();
  await bd.transacao(async (tx) => {
    const oferta = await tx.getFirstAsync<{ orcamento_id: number; aceito: number | null }>(
      'SELECT orcamento_id, aceito FROM orcamento_itens WHERE id = ?',
      [ofertaId],
    );
    await enfileirarExclusao(tx, 'orcamento_itens', ofertaId);
    await tx.runAsync('DELETE FROM orcamento_item_composicao WHERE id_orcamento_item = ?', [ofertaId]);
    await tx.runAsync('DELETE FROM orcamento_itens WHERE id = ?', [ofertaId]);
    if (oferta?.aceito) await acertarOrcamento(tx, { id: oferta.orcamento_id }, { maquininhas });
  });
}
