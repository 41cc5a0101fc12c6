import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { inserir } from '@/core/db/linhas';
import type { RespostaPendente } from './tipos';

/** Triages and diagnoses do not travel with the queue of changes: they wait here for their own sender. */
export async function guardarResposta(bd: Banco, osId: number, resposta: { tipo: string; client_uuid: string }) {
  const linha = { uuid: resposta.client_uuid, os_local_id: osId, payload: resposta, criado_em: agoraISO() };
  await inserir(bd, 'atendimento_pendentes', linha);
}

export const lerRespostas = (bd: Banco, osId: number) =>
  bd.getAllAsync<RespostaPendente>('SELECT * FROM atendimento_pendentes WHERE os_local_id = ? ORDER BY criado_em', [
    osId,
  ]);
