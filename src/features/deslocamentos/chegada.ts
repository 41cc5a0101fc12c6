import { paraMs } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, registros } from '@/core/db/linhas';
import type { Coordenada } from '@/core/distancias';
import { arredondar } from '@/core/numeros';
import { sqlOsDaVisita } from '@/negocio/visitas/ordemDaVisita';
import { fechada } from '@/negocio/visitas/visita';

// The moment of arriving: the travel ends and its visit is checked in, both or neither.

/** One moment, as each of the records keeps it. */
export function instanteDaChegada(agora = Date.now()) {
  const agoraIso = new Date(agora).toISOString();
  return {
    agoraIso,
    agoraServidor: agoraIso.slice(0, 19).replace('T', ' '),
    horasDe: (inicio: string | null) => Math.max(0, agora - (paraMs(inicio) ?? agora)) / 3_600_000,
  };
}

type Instante = ReturnType<typeof instanteDaChegada>;
export type OrigemDaChegada = 'manual' | 'geofence_confirmada';
type Fecho = Omit<Instante, 'agoraServidor'> & { apId: number; origem: OrigemDaChegada; pos?: Coordenada | null };

async function lerApontamento(bd: Banco, id: number) {
  const apontamento = await bd.getFirstAsync<
    { os_id: number; inicio: string; fim: string | null } & Record<
      'server_id' | 'visita_id' | 'os_no_servico' | 'visita_no_servico',
      number | null
    >
  >(
    `SELECT a.server_id, a.os_id, a.inicio, a.fim, a.visita_id, os.server_id AS os_no_servico,
       v.server_id AS visita_no_servico
     FROM os_apontamentos a LEFT JOIN os ON os.id = a.os_id LEFT JOIN agenda_visitas v ON v.id = a.visita_id
     WHERE a.id = ?`,
    [id],
  );
  if (!apontamento) throw new Error('Deslocamento não encontrado neste aparelho');
  return apontamento;
}

async function lerVisita(bd: Banco, id: number | null) {
  const visita = await bd.getFirstAsync<{
    server_id: number | null;
    status: string;
    check_in_em: string | null;
    os_id: number | null;
  }>(
    `SELECT server_id, status, check_in_em, ${sqlOsDaVisita('v')} AS os_id
     FROM agenda_visitas v WHERE id = ? AND coalesce(_deleted, 0) = 0`,
    [id],
  );
  return visita && { ...visita, perdida: fechada(visita) && !visita.check_in_em };
}

/** Ends the travel and queues that, in its caller's transaction. One that has ended stays as it is. */
export async function fecharApontamentoDb(
  tx: Banco,
  fecho: Fecho & { visitaServerId?: number | null; semVisita?: boolean },
) {
  const { apId, origem, pos, agoraIso, horasDe, visitaServerId, semVisita } = fecho;
  const apontamento = await lerApontamento(tx, apId);
  if (apontamento.fim) return;
  const campos = {
    fim: agoraIso,
    horas_calc: arredondar(horasDe(apontamento.inicio)),
    lat_fim: pos?.lat ?? null,
    lng_fim: pos?.lng ?? null,
  };
  await atualizar(tx, 'os_apontamentos', apId, { ...campos, _dirty: 1 });
  const visita_id = semVisita ? null : (visitaServerId ?? apontamento.visita_no_servico);
  await enqueueSync(tx, 'os_apontamentos', apId, 'update', {
    id: apontamento.server_id ?? apId,
    ...campos,
    os_id: apontamento.os_no_servico ?? apontamento.os_id,
    chegada_origem: origem,
    ...(Number(visita_id) > 0 && { visita_id }),
    ...(semVisita && { sem_chegada: true }),
  });
}

type Chegada = Instante &
  Partial<Pick<Fecho, 'origem' | 'pos'>> & { visitaId: number; ativo?: { apId: number; osLocalId: number } | null };

/** Checks the visit in, and ends the open travel when that led to the visit's order. */
export const registrarChegadaDb = (bd: Banco, { visitaId, ativo, origem = 'manual', ...momento }: Chegada) =>
  bd.transacao(async (tx) => {
    const visita = await lerVisita(tx, visitaId);
    if (!visita) throw new Error('Visita não encontrada neste aparelho');
    if (visita.perdida) throw new Error('Esta visita já foi encerrada');
    const fechouDeslocamento = ativo?.osLocalId === visita.os_id;
    if (ativo && fechouDeslocamento)
      await fecharApontamentoDb(tx, { ...momento, apId: ativo.apId, origem, visitaServerId: visita.server_id });
    if (visita.check_in_em) return { resultado: 'ja_registrada' as const, fechouDeslocamento };
    const campos = { check_in_em: momento.agoraServidor, status: 'em_execucao' };
    await atualizar(tx, 'agenda_visitas', visitaId, { ...campos, _dirty: 1 });
    await enqueueSync(tx, 'agenda_visitas', visitaId, 'update', { id: visita.server_id ?? visitaId, ...campos });
    return { resultado: 'registrada' as const, fechouDeslocamento };
  });

/** Ends this travel, with the arrival at its visit unless that was called off meanwhile. Asked twice, it does no harm. */
export const fecharPorProximidadeDb = (bd: Banco, fecho: Fecho & Instante) =>
  bd.transacao(async (tx): Promise<'chegada' | 'sem_chegada'> => {
    const { os_id, visita_id, fim } = await lerApontamento(tx, fecho.apId);
    const visita = await lerVisita(tx, visita_id);
    if (fim) return visita && !visita.check_in_em ? 'sem_chegada' : 'chegada';
    if (visita && visita_id && os_id && !visita.perdida)
      await registrarChegadaDb(tx, { ...fecho, visitaId: visita_id, ativo: { apId: fecho.apId, osLocalId: os_id } });
    else await fecharApontamentoDb(tx, { ...fecho, semVisita: visita?.perdida });
    return visita?.perdida ? 'sem_chegada' : 'chegada';
  });

/** Pulled time records name their visit by the service's id: here they name it by the local one. */
export async function vincularVisitaLocalDosTrechos(bd: Banco, apontamentos: unknown) {
  const pares = registros(apontamentos)
    .filter(({ id }) => id)
    .map(({ id, visita_id }) => [Number(id), Number(visita_id) || null]);
  if (pares.length === 0) return;
  await bd.runAsync(
    `UPDATE os_apontamentos SET visita_id =
       (SELECT v.id FROM agenda_visitas v WHERE v.server_id = par.value ->> 1 AND coalesce(v._deleted, 0) = 0)
     FROM json_each(?) par WHERE os_apontamentos.server_id = par.value ->> 0 AND coalesce(_dirty, 0) = 0`,
    [JSON.stringify(pares)],
  );
}
