import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, inserir, type Registro, recortar } from '@/core/db/linhas';
import { arredondar, lerNumero } from '@/core/numeros';
import { enfileirarEdicao, enfileirarExclusao } from '@/core/sync/envio/criacoes';

type Numero = number | string | null | undefined;

/** An item as the quote editor holds it; numbers may still be as typed. */
export type ItemDoOrcamento = {
  /** Its row; a new item has none. */
  db_id?: number;
  server_id?: number | null;
  /** Its place among the quote's lines; that in the list, unless it says. */
  ordem?: number;
  catalogo_id?: number | null;
  tipo: string;
  descricao: string;
  unidade?: string | null;
  quantidade?: Numero;
  preco_unit?: Numero;
  /** In reais. */
  desconto?: Numero;
  detalhes?: string | null;
  duracao_estimada?: string | null;
  opcional?: boolean | number | null;
  aceito?: boolean | number | null;
  opcional_motivo?: string | null;
  /** The version that it belongs to; none for all. */
  pacote_id?: number | null;
};

const numero = (valor: Numero) => lerNumero(valor) ?? 0;

/** In whole cents, as the line is printed. */
export const totalDoItem = ({
  quantidade,
  preco_unit,
  desconto,
}: Pick<ItemDoOrcamento, 'quantidade' | 'preco_unit' | 'desconto'>): number =>
  Math.max(0, arredondar(numero(quantidade) * numero(preco_unit) - numero(desconto)));

/** The columns of an item at this place of the list. */
export const linhaDoItem = (item: ItemDoOrcamento, ordem: number) => ({
  catalogo_id: item.catalogo_id ?? null,
  tipo: item.tipo,
  descricao: item.descricao,
  unidade: item.unidade || 'un',
  quantidade: numero(item.quantidade),
  preco_unit: numero(item.preco_unit),
  desconto: numero(item.desconto),
  total: totalDoItem(item),
  detalhes: item.detalhes || null,
  ordem,
  opcional: item.opcional ? 1 : 0,
  aceito: item.aceito ? 1 : 0,
  opcional_motivo: item.opcional_motivo || null,
  pacote_id: item.pacote_id ?? null,
  duracao_estimada: item.duracao_estimada || null,
  _dirty: 1,
});

const COMO_NA_LINHA = [
  'tipo',
  'descricao',
  'unidade',
  'quantidade',
  'desconto',
  'total',
  'detalhes',
  'ordem',
  'opcional',
  'aceito',
  'opcional_motivo',
  'pacote_id',
];

/** An item's row as its queued change tells it. */
export const payloadDoItem = (linha: Registro): Registro => ({
  ...recortar(linha, COMO_NA_LINHA),
  preco_unitario: linha.preco_unit,
  id_item_catalogo: linha.catalogo_id,
  catalogo_local_id: linha.catalogo_id,
});

/**
 * Saves the items of a quote that the service knows, in this order.
 *
 * @param carregados The rows that the editor started from or last saved: those that it no longer has are deleted.
 */
export async function salvarItensComMerge<Item extends ItemDoOrcamento>(
  bd: Banco,
  orcamentoId: number,
  itens: readonly Item[],
  carregados: readonly number[],
): Promise<(Item & ItemDoOrcamento)[]> {
  return bd.transacao(async (tx) => {
    const mantidos = new Set(itens.map(({ db_id }) => db_id));
    for (const id of carregados) {
      if (mantidos.has(id)) continue;
      await enfileirarExclusao(tx, 'orcamento_itens', id);
      await tx.runAsync('DELETE FROM orcamento_itens WHERE id = ?', [id]);
    }
    const salvos: Item[] = [];
    for (const [lugar, item] of itens.entries()) {
      const linha = linhaDoItem(item, item.ordem ?? lugar);
      const atual = await tx.getFirstAsync<{ id: number; server_id: number | null }>(
        'SELECT id, server_id FROM orcamento_itens WHERE id = ?',
        [item.db_id ?? null],
      );
      const id = atual?.id ?? (await inserir(tx, 'orcamento_itens', { ...linha, orcamento_id: orcamentoId }));
      if (atual) {
        await atualizar(tx, 'orcamento_itens', id, linha);
        await enfileirarEdicao(tx, 'orcamento_itens', id, payloadDoItem(linha));
      } else
        await enqueueSync(tx, 'orcamento_itens', id, 'create', { ...payloadDoItem(linha), id_orcamento: orcamentoId });
      salvos.push({ ...item, db_id: id, server_id: atual?.server_id ?? null });
    }
    return salvos;
  });
}
