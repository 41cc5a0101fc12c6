import type { Banco } from '@/core/db/banco';
import { agrupar } from '@/core/listas';
import { ehAprovado } from '@/registros/status/orcamentos';
import { fmt } from '@/ui/textos/formatos';
import type { Orcamento, Versao } from './tipos';
import {
  type CamposDoTotal,
  COLUNAS_DO_TOTAL,
  type Faixa,
  faixaDasVersoes,
  type ItemDoTotal,
  totalDaVersao,
  versaoEmVigor,
} from './totais';

// The stored `total` of a quote with versions adds up all its alternatives: it is nobody's price.

type ComVersoes = CamposDoTotal & Pick<Orcamento, 'id' | 'status' | 'pacote_aprovado_id' | 'pacote_aprovado_nome'>;
type Parte = { orcamento_id: number };

const porOrcamento = <Linha extends Parte>(linhas: readonly Linha[]) =>
  agrupar(linhas, ({ orcamento_id }) => orcamento_id);

/** Said before items become a quote's lines; nothing when each has its price. */
export const avisoSemPreco = (itens: number) =>
  itens > 0 && `${itens} item(ns) estão sem preço — você precisa precificar antes de enviar.`;

/**
 * Reads what quotes cost, all of them or those with these ids (a list or a query), and gives the function that tells it
 * for one: the approved version's total, before approval the range of the versions, and without versions the
 * stored total.
 */
export async function lerPrecos(bd: Banco, ids?: readonly number[] | `SELECT ${string}`) {
  const lista = typeof ids === 'object' ? [JSON.stringify(ids)] : [];
  const escolhidos = typeof ids === 'object' ? 'SELECT value FROM json_each(?)' : ids;
  const quais = `IN (SELECT orcamento_id FROM orcamento_pacotes
    ${escolhidos ? `WHERE orcamento_id IN (${escolhidos})` : ''} GROUP BY orcamento_id HAVING count(*) > 1)`;
  const ler = <Linha>(sql: string) => bd.getAllAsync<Linha>(sql, lista);
  const [orcamentos, versoes, itens] = await Promise.all([
    ler<ComVersoes>(
      `SELECT id, status, pacote_aprovado_id, pacote_aprovado_nome, ${COLUNAS_DO_TOTAL} FROM orcamentos WHERE id ${quais}`,
    ),
    ler<Versao & Parte>(
      `SELECT orcamento_id, id, nome, recomendado FROM orcamento_pacotes WHERE orcamento_id ${quais} ORDER BY ordem, abs(id)`,
    ).then(porOrcamento),
    ler<ItemDoTotal & Parte>(
      `SELECT orcamento_id, tipo, pacote_id, sum(round(total * 100)) / 100 AS valor FROM orcamento_itens
       WHERE orcamento_id ${quais} AND (NOT coalesce(opcional, 0) OR aceito) GROUP BY orcamento_id, pacote_id, tipo`,
    ).then(porOrcamento),
  ]);

  const faixas = new Map<number, Faixa | null>();
  for (const orcamento of orcamentos) {
    const suas = versoes.get(orcamento.id) ?? [];
    const linhas = itens.get(orcamento.id) ?? [];
    const todas = suas.map(({ id }) => id);
    const faixa = ehAprovado(orcamento.status)
      ? exato(totalDaVersao(linhas, orcamento, versaoEmVigor(suas, orcamento)?.id))
      : faixaDasVersoes(linhas, orcamento, todas);
    faixas.set(orcamento.id, faixa);
  }
  return ({ id, total }: Pick<Orcamento, 'id' | 'total'>): Faixa => faixas.get(id) ?? exato(Number(total) || 0);
}

export const exato = (valor: number): Faixa => ({ min: valor, max: valor });

/** "R$ 300,00", or "R$ 300,00 – R$ 500,00". */
export const textoDoPreco = ({ min, max }: Faixa) => (min === max ? fmt.brl(min) : `${fmt.brl(min)} – ${fmt.brl(max)}`);
