import { agoraISO, diaCivilISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { recortar } from '@/core/db/linhas';
import { alterarOs, buscarOs, excluirOs } from '@/features/ordens/linhas';
import { proximosHorarios, slotsDoDia } from '@/negocio/agenda/horariosLivres';
import type { OrdemDoOrcamento } from '@/negocio/orcamentos/ordens';

// Booking the service order that an approval leads to.

/** Work that has begun or ended is not booked anew. */
export const aindaNaoComecou = ({ status }: Pick<OrdemDoOrcamento, 'status'>) =>
  status === 'aberta' || status === 'agendada';

/** Somebody may have begun it since the screen was drawn. */
async function exigirPorComecar(tx: Banco, id: number) {
  const os = await buscarOs(tx, id);
  if (!os || !aindaNaoComecou(os)) throw new Error('Esta OS já foi iniciada, encerrada ou excluída.');
  return os;
}

export type Marcacao = { data: string; hora: string; duracao: number; tecnicoId: number | null };

const UMA_HORA = 60;

/**
 * The next free hour. Without a technician, one of them may be free while nobody has taken another order of that time
 * yet: such an hour is not among those that the day offers, and is not suggested either.
 */
export async function sugerirMarcacao(bd: Banco, tecnicoId: number | null): Promise<Marcacao> {
  const proximos = await proximosHorarios(bd, UMA_HORA, tecnicoId, null, Infinity).catch(() => []);
  const base = { duracao: UMA_HORA, tecnicoId };
  for (const { data, hora: aPartirDe } of proximos) {
    const slots = await slotsDoDia(bd, data, tecnicoId, UMA_HORA);
    const oferecido = slots.find(({ hora, livre }) => livre && hora >= aPartirDe);
    if (oferecido) return { ...base, data, hora: oferecido.hora };
  }
  return { ...base, data: proximos[0]?.data ?? diaCivilISO(), hora: proximos[0]?.hora ?? '08:00' };
}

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
    const { tecnico_id: _naoSeCompara, ...comparados } = campos;
    await alterarOs(tx, osId, campos, {
      daLinha: { tecnico_nome: tecnico?.nome ?? null, atualizado_em: agoraISO() },
      // A colleague may have begun the work, which must not read as booked again: the service asks.
      doEnvio: { _os_base: recortar(os, Object.keys(comparados)) },
    });
  });

/** The quote stays approved. */
export const descartarOsDaAprovacao = (bd: Banco, osId: number) =>
  bd.transacao(async (tx) => {
    await exigirPorComecar(tx, osId);
    await excluirOs(tx, osId);
  });
