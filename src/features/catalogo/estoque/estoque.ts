import type { Banco } from '@/core/db/banco';
import { quantidadeDigitada } from '@/core/numeros';
import type { TipoDeMovimentacao } from '../gravar';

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

/** The typed quantity, or null where it is none. Only an adjustment may be 0 or less. */
export function lerQuantidade(tipo: TipoDeMovimentacao, texto: string): number | null {
  const quantidade = quantidadeDigitada(texto);
  return tipo === 'ajuste' || (quantidade ?? 0) > 0 ? quantidade : null;
}

/** The balance that the dialog announces; a withdrawal shows none below 0. */
export function saldoPrevisto(tipo: TipoDeMovimentacao, saldo: number, texto: string): number {
  const quantidade = quantidadeDigitada(texto) ?? 0;
  if (tipo === 'ajuste') return quantidade;
  return tipo === 'entrada' ? saldo + quantidade : Math.max(0, saldo - quantidade);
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
