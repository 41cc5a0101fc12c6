import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar } from '@/core/db/linhas';
import { nomeNaFila } from '@/negocio/orcamentos/orcamentos';
import type { OrdemDoOrcamento } from '@/negocio/orcamentos/ordens';

// Booking the service order that an approval leads to.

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
