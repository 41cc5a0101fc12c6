import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { inserir } from '@/core/db/linhas';
import { enfileirarExclusao } from '@/core/sync/envio/criacoes';

export type Clausula = { titulo: string; texto: string };
type Linha = Clausula & { id: number; ordem: number };

const lerLinhas = (bd: Banco, orcamentoId: number) =>
  bd.getAllAsync<Linha>(
    `SELECT id, coalesce(titulo, '') AS titulo, coalesce(texto, '') AS texto, coalesce(ordem, 0) AS ordem
     FROM orcamento_clausulas WHERE orcamento_id = ? AND coalesce(_deleted, 0) = 0 ORDER BY ordem, id`,
    [orcamentoId],
  );

export const lerClausulas = async (bd: Banco, orcamentoId: number): Promise<Clausula[]> =>
  (await lerLinhas(bd, orcamentoId)).map(({ titulo, texto }) => ({ titulo, texto }));

/** Those that stay keep their rows, as long as the others find their places between them. */
function repartir(antes: readonly Linha[], clausulas: readonly Clausula[]) {
  const novas: Omit<Linha, 'id'>[] = [];
  const ficam: Linha[] = [];
  let restam = antes;
  let ordem = 0;
  for (const { titulo, texto } of clausulas) {
    const igual = restam.find((linha) => linha.titulo === titulo && linha.texto === texto);
    if (igual) ficam.push(igual);
    else novas.push({ titulo, texto, ordem });
    ordem = (igual?.ordem ?? ordem) + 1;
    restam = igual ? restam.slice(restam.indexOf(igual) + 1) : restam.filter((linha) => linha.ordem >= ordem);
  }
  return { novas, saem: antes.filter((linha) => !ficam.includes(linha)) };
}

/**
 * Makes these the clauses of a quote, in this order. What stays is left alone: made anew by two people at once, it would
 * stand twice.
 */
export async function salvarClausulasNaFila(
  bd: Banco,
  orcamentoId: number,
  clausulas: readonly Clausula[],
): Promise<void> {
  await bd.transacao(async (tx) => {
    const { novas, saem } = repartir(await lerLinhas(tx, orcamentoId), clausulas);
    for (const { id } of saem) {
      await enfileirarExclusao(tx, 'orcamento_clausulas', id, { orcamento_id: orcamentoId });
      await tx.runAsync('DELETE FROM orcamento_clausulas WHERE id = ?', [id]);
    }
    for (const nova of novas) {
      const clausula = { orcamento_id: orcamentoId, ...nova, origem: 'manual' };
      const id = await inserir(tx, 'orcamento_clausulas', { ...clausula, _dirty: 1 });
      await enqueueSync(tx, 'orcamento_clausulas', id, 'create', clausula);
    }
  });
}
