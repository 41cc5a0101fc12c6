import type { Banco } from '@/core/db/banco';
import { configSet } from '@/core/db/config';
import { atualizar } from '@/core/db/linhas';
import { VISITA_MOVIDA } from '@/core/sync/nomes/anotacoes';
import type { LinhaDe } from '@/registros/declaracao';
import type { ordens } from '@/registros/ordens';

type HorarioDaOs = Partial<
  Pick<
    LinhaDe<typeof ordens.os>,
    'data_prevista' | 'hora_prevista' | 'duracao_prevista_min' | 'tecnico_id' | 'tecnico_nome'
  >
>;

/**
 * The order takes the schedule of its visit. Not queued: the service copies the same from the visit, unless a colleague
 * has closed a visit that is moved here. The next pull finds out.
 */
export async function copiarHorarioNaOs(tx: Banco, osId: number, horario: HorarioDaOs, visitaMovida?: number) {
  await atualizar(tx, 'os', osId, horario);
  if (visitaMovida !== undefined) await configSet(tx, `${VISITA_MOVIDA}${visitaMovida}`, String(osId));
}
