import { agoraISO, paraMs } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, inserir } from '@/core/db/linhas';
import type { Coordenada } from '@/core/distancias';
import { useAppStore } from '@/core/session/estado';
import { osPorIdRemoto } from '@/core/sync/nomes/localizar';
import { tecnicoDoUsuario } from '@/negocio/operacao/equipe';
import { conflitoDeDeslocamento, prazoProvisorio } from './regras';

// A travel is a time record of an order, of the kind "deslocamento". It is open until it has an end.

const usuarioAtual = () => useAppStore.getState().user?.id ?? null;

/** Whose a time record is. Every one made on this phone carries both columns. */
export async function autoriaDoApontamento(bd: Banco) {
  const id_usuario = usuarioAtual();
  return { id_usuario, id_tecnico: await tecnicoDoUsuario(bd, id_usuario) };
}

export type DeslocamentoAtivo = {
  apontamentoLocalId: number;
  osLocalId: number;
  /** The order's number and place. */
  numero: string | null;
  lat: number | null;
  lng: number | null;
  expira_em: string | null;
};

/** The pull also brings the colleagues' open travels: this phone must neither record nor end those. */
export const deslocamentosAbertos = (bd: Banco, usuarioId = usuarioAtual()) =>
  bd.getAllAsync<DeslocamentoAtivo>(
    `SELECT a.id AS apontamentoLocalId, a.os_id AS osLocalId, a.expira_em, os.numero, os.latitude AS lat,
       os.longitude AS lng
     FROM os_apontamentos a LEFT JOIN os ON os.id = a.os_id
     WHERE a.tipo = 'deslocamento' AND a.fim IS NULL AND (
       a.id_usuario = $usuario
       OR a.id_tecnico IN (SELECT id FROM tecnicos WHERE usuario_id = $usuario AND coalesce(_deleted, 0) = 0)
       OR (a.id_usuario IS NULL AND a.id_tecnico IS NULL))
     ORDER BY a.id DESC`,
    { $usuario: usuarioId },
  );

/** The user's own open travel. One that cannot be read counts as none. */
export const deslocamentoAtivo = (bd: Banco, usuarioId = usuarioAtual()): Promise<DeslocamentoAtivo | null> =>
  deslocamentosAbertos(bd, usuarioId).then(
    ([ultimo]) => ultimo ?? null,
    () => null,
  );

export async function deslocamentoDeOutraOs(bd: Banco, osLocalId: number) {
  const ativo = await deslocamentoAtivo(bd);
  return conflitoDeDeslocamento(ativo, osLocalId) ? ativo : null;
}

export type InicioDoDeslocamento =
  | { ok: true; apontamentoLocalId: number; osLocalId: number; jaEstava: boolean }
  | { ok: false; motivo: 'os_nao_encontrada' }
  | { ok: false; motivo: 'outra_os'; numero: string | null };

/** The order's local id when a travel to it may begin; else why none does. */
export async function conferirPartida(bd: Banco, osServerId: number): Promise<number | InicioDoDeslocamento> {
  const os = await osPorIdRemoto(bd, osServerId).catch(() => null);
  if (!os) return { ok: false, motivo: 'os_nao_encontrada' };
  const abertos = await deslocamentosAbertos(bd);
  const mesmo = abertos.find(({ osLocalId }) => osLocalId === os.id);
  if (mesmo) return { ok: true, apontamentoLocalId: mesmo.apontamentoLocalId, osLocalId: os.id, jaEstava: true };
  return abertos[0] ? { ok: false, motivo: 'outra_os', numero: abertos[0].numero } : os.id;
}

type Partida = { osServerId: number; tecnicoNome: string | null; visitaServerId?: number | null; pos?: Coordenada };

/** Opens the travel and queues it, unless one is open by now. */
export const abrirDeslocamento = (bd: Banco, { osServerId, tecnicoNome, visitaServerId, pos }: Partida) =>
  bd.transacao(async (tx): Promise<InicioDoDeslocamento> => {
    const osLocalId = await conferirPartida(tx, osServerId);
    if (typeof osLocalId !== 'number') return osLocalId;
    const visita = await tx.getFirstAsync<{ id: number }>('SELECT id FROM agenda_visitas WHERE server_id = ? LIMIT 1', [
      visitaServerId ?? null,
    ]);
    const comum = {
      tipo: 'deslocamento',
      tecnico_nome: tecnicoNome,
      inicio: agoraISO(),
      lat_inicio: pos?.lat ?? null,
      lng_inicio: pos?.lng ?? null,
    };
    const id = await inserir(tx, 'os_apontamentos', {
      ...comum,
      ...(await autoriaDoApontamento(tx)),
      os_id: osLocalId,
      origem: 'app',
      visita_id: visita?.id ?? null,
      _dirty: 1,
    });
    await enqueueSync(tx, 'os_apontamentos', id, 'create', {
      os_id: osServerId,
      ...comum,
      ...(Number(visitaServerId) > 0 && { visita_id: visitaServerId }),
    });
    return { ok: true, apontamentoLocalId: id, osLocalId, jaEstava: false };
  });

/** When the travel expires. Until the service has said so, a provisional time is stored. */
export async function prazoGravado(bd: Banco, id: number): Promise<string | null> {
  const linha = await bd
    .getFirstAsync<{ expira_em: string | null; inicio: string }>(
      'SELECT expira_em, inicio FROM os_apontamentos WHERE id = ?',
      [id],
    )
    .catch(() => undefined);
  if (linha === undefined) return null;
  if (linha?.expira_em) return linha.expira_em;
  const expira_em = new Date(prazoProvisorio(paraMs(linha?.inicio))).toISOString();
  await atualizar(bd, 'os_apontamentos', id, { expira_em }).catch(() => undefined); // worked out again next time
  return expira_em;
}

/** The phone stopped recording at its own limit; whether the travel is over, the service will say. */
export const aguardarReconciliacao = (bd: Banco, id: number) =>
  atualizar(bd, 'os_apontamentos', id, { aguardando_reconciliacao: 1 }).catch(() => undefined);

/** The service has ended the travel. An end that is stored already stays; nothing is queued. */
export const encerrarPeloServico = (bd: Banco, id: number, fim: string | null, motivo: string | null) =>
  bd
    .runAsync('UPDATE os_apontamentos SET fim = coalesce(fim, ?), fim_motivo = ? WHERE id = ?', [fim, motivo, id])
    .catch(() => undefined); // the pull brings the same
