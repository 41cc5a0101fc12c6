import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { inserir } from '@/core/db/linhas';
import { enfileirarExclusao } from './criacoes';

/** Makes these the clauses of a quote, in this order. */
export async function salvarClausulasNaFila(
  bd: Banco,
  orcamentoId: number,
  clausulas: readonly { titulo: string; texto: string }[],
): Promise<void> {
  await bd.transacao(async (tx) => {
    const anteriores = await tx.getAllAsync<{ id: number }>(
      'SELECT id FROM orcamento_clausulas WHERE orcamento_id = ?',
      [orcamentoId],
    );
    for (const { id } of anteriores) {
      await enfileirarExclusao(tx, 'orcamento_clausulas', id, { orcamento_id: orcamentoId });
      await tx.runAsync('DELETE FROM orcamento_clausulas WHERE id = ?', [id]);
    }
    for (const [ordem, { titulo, texto }] of clausulas.entries()) {
      const clausula = { orcamento_id: orcamentoId, titulo, texto, origem: 'manual', ordem };
      const id = await inserir(tx, 'orcamento_clausulas', { ...clausula, _dirty: 1 });
      await enqueueSync(tx, 'orcamento_clausulas', id, 'create', clausula);
    }
  });
}
