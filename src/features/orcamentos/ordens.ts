import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar } from '@/core/db/linhas';
import { nomeNaFila } from '@/negocio/orcamentos/orcamentos';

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

/** Work that has begun or ended is not booked anew. */
export const aindaNaoComecou = ({ status }: Pick<OrdemDoOrcamento, 'status'>) =>
  status === 'aberta' || status === 'agendada';

/** The order as it is now, while nobody has begun it. */
async function exigirPorComecar(tx: Banco, id: number) {
  const os = await tx.getFirstAsync<OrdemDoOrcamento>('SELECT * FROM os WHERE id = ? AND coalesce(_deleted, 0) = 0', [
    id,
  ]);
  if (!os || !aindaNaoComecou(os)) throw new Error('Esta OS já foi iniciada, encerrada ou excluída.');
  return os;
}

export type Marcacao = { data: string; hora: string; duracao: number; tecnicoId: number | null };

export const agendarDaAprovacao = (bd: Banco, osId: number, { data, hora, duracao, tecnicoId }: Marcacao) =>
  bd.transacao(async (tx) => {
    const os = await exigirPorComecar(tx, osId);
    const campos = {
      data_prevista: data,
      hora_prevista: hora || null,
      duracao_prevista_min: duracao,
      tecnico_id: tecnicoId,
      status: 'agendada',
    };
    // The order shows its technician by name, which the service fills in only once it has heard.
    const tecnico = await tx.getFirstAsync<{ nome: string }>('SELECT nome FROM tecnicos WHERE id = ?', [tecnicoId]);
    await atualizar(tx, 'os', osId, {
      ...campos,
      tecnico_nome: tecnico?.nome ?? null,
      atualizado_em: agoraISO(),
      _dirty: 1,
    });
    await enqueueSync(tx, 'os', osId, 'update', { id: nomeNaFila(os), ...campos });
  });

/** The quote stays approved. */
export const descartarOsDaAprovacao = (bd: Banco, osId: number) =>
  bd.transacao(async (tx) => {
    const os = await exigirPorComecar(tx, osId);
    await atualizar(tx, 'os', osId, { _deleted: 1, _dirty: 1 });
    await enqueueSync(tx, 'os', osId, 'delete', { id: nomeNaFila(os) });
  });
