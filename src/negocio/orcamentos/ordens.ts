import type { Banco } from '@/core/db/banco';
import { nomeNaFila } from '@/core/db/fila';

// The service order that an approval leads to.

type Ids = { id: number; server_id: number | null };

export type OrdemDoOrcamento = Ids & {
  numero: string | null;
  status: string | null;
  data_prevista: string | null;
  tecnico_id: number | null;
};

type Ligada = OrdemDoOrcamento & { orcamento_id: number | null; id_orcamento: number | null };

/**
 * Reads the orders of all quotes, or of some, and gives the function that tells a quote's, oldest first. An order names
 * its quote in either of two columns, by either of its ids.
 */
export async function lerOrdens(bd: Banco, de?: readonly Ids[]) {
  const DELES = 'IN (SELECT value FROM json_each($nomes))';
  const linhas = await bd.getAllAsync<Ligada>(
    `SELECT id, server_id, numero, status, data_prevista, tecnico_id, orcamento_id, id_orcamento FROM os
     WHERE coalesce(_deleted, 0) = 0
       AND ${de ? `(orcamento_id ${DELES} OR id_orcamento ${DELES})` : '(orcamento_id OR id_orcamento)'}`,
    de ? { $nomes: JSON.stringify(de.flatMap((orcamento) => [orcamento.id, nomeNaFila(orcamento)])) } : [],
  );
  const porNome = new Map<number | null, Ligada[]>();
  for (const os of linhas)
    for (const nome of new Set([os.orcamento_id, os.id_orcamento]))
      if (nome) porNome.set(nome, [...(porNome.get(nome) ?? []), os]);
  return ({ id, server_id }: Ids): OrdemDoOrcamento[] =>
    [...new Set([...(porNome.get(id) ?? []), ...(porNome.get(server_id) ?? [])])].sort((a, b) => a.id - b.id);
}

/** The quote's newest order. */
export const ordemDoOrcamento = async (bd: Banco, orcamento: Ids): Promise<OrdemDoOrcamento | null> =>
  (await lerOrdens(bd, [orcamento]))(orcamento).at(-1) ?? null;
