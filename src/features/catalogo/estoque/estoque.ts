import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync, novaSyncChave } from '@/core/db/fila';
import { atualizar, inserir } from '@/core/db/linhas';
import { arredondar, numOuNull } from '@/core/numeros';

export type SituacaoDoEstoque = 'empty' | 'low' | 'ok';

/** Only products have one. With a minimum of 0, stock is never low. */
export function stockStatus(item: {
  tipo: string | null;
  estoque_atual: number;
  estoque_minimo: number;
}): SituacaoDoEstoque | null {
  if (item.tipo !== 'produto') return null;
  if (item.estoque_atual <= 0) return 'empty';
  return item.estoque_atual <= item.estoque_minimo ? 'low' : 'ok';
}

export type TipoDeMovimentacao = 'entrada' | 'saida' | 'ajuste';

/** The typed quantity, or null where it is none. Only an adjustment may be 0 or less. */
export function lerQuantidade(tipo: TipoDeMovimentacao, texto: string): number | null {
  const quantidade = numOuNull(texto);
  return tipo === 'ajuste' || (quantidade ?? 0) > 0 ? quantidade : null;
}

/** The balance that the dialog announces; a withdrawal shows none below 0. */
export function saldoPrevisto(tipo: TipoDeMovimentacao, saldo: number, texto: string): number {
  const quantidade = numOuNull(texto) ?? 0;
  if (tipo === 'ajuste') return quantidade;
  return tipo === 'entrada' ? saldo + quantidade : Math.max(0, saldo - quantidade);
}

const ESTOQUE_DEPOIS: Readonly<Record<TipoDeMovimentacao, (antes: number, quantidade: number) => number>> = {
  entrada: (antes, quantidade) => antes + quantidade,
  saida: (antes, quantidade) => antes - quantidade,
  ajuste: (_antes, quantidade) => quantidade,
};

/** Changes an item's stock, also below zero. The service gets the movement and works out the stock itself. */
export async function movimentarCatalogoLocal(
  bd: Banco,
  itemId: number,
  tipo: TipoDeMovimentacao,
  quantidade: number,
  motivo: string | null,
): Promise<void> {
  if (!Number.isFinite(quantidade) || (tipo !== 'ajuste' && quantidade <= 0)) throw new Error('Movimentação inválida.');
  await bd.transacao(async (tx) => {
    const item = await tx.getFirstAsync<{ controla_estoque: number | null; estoque_atual: number | null }>(
      'SELECT controla_estoque, estoque_atual FROM catalogo WHERE id = ? AND coalesce(_deleted, 0) = 0',
      [itemId],
    );
    if (!item || item.controla_estoque === 0) throw new Error('Item não disponível para estoque.');
    const antes = item.estoque_atual ?? 0;
    // 0.3 less 0.1 is not quite 0.2, and would not be enough for a job that needs 0.2.
    const depois = arredondar(ESTOQUE_DEPOIS[tipo](antes, quantidade), 6);
    const agora = agoraISO();
    await atualizar(tx, 'catalogo', itemId, { estoque_atual: depois, atualizado_em: agora, _dirty: 1 });
    const movimentacao = { catalogo_id: itemId, tipo, motivo, sync_chave: novaSyncChave('catalogo') };
    const id = await inserir(tx, 'catalogo_movimentacoes', {
      ...movimentacao,
      quantidade: Math.abs(quantidade),
      estoque_antes: antes,
      estoque_depois: depois,
      criado_em: agora,
      _dirty: 1,
    });
    await enqueueSync(tx, 'catalogo_movimentacoes', id, 'create', { ...movimentacao, quantidade });
  });
}

export type Movimentacao = {
  id: number;
  tipo: string;
  quantidade: number;
  estoque_antes: number | null;
  estoque_depois: number | null;
  motivo: string | null;
  criado_em: string;
};

/** Newest first. The service writes its times with a blank where this phone has a "T". */
export const loadHistorico = (bd: Banco, itemId: number, limite: number) =>
  bd.getAllAsync<Movimentacao>(
    `SELECT id, tipo, quantidade, estoque_antes, estoque_depois, motivo, criado_em FROM catalogo_movimentacoes
     WHERE catalogo_id = ? ORDER BY replace(criado_em, ' ', 'T') DESC, id DESC LIMIT ?`,
    [itemId, limite],
  );
