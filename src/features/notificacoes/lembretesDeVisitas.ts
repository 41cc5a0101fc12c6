/*
 * Keeps the phone's booked visit reminders in step with the local database. A run reads the
 * settings and the coming week's visits, works out the reminders still ahead, cancels the visit
 * reminders already booked and books the new set. Runs are chained on one module-level promise, so
 * two of them never mix their cancelling and booking. Each run carries the session epoch of its
 * request and books nothing once that session is over.
 */
import { diaCivilISO, somarDias } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { horaMin } from '@/core/horas';
import { getStoredUser } from '@/core/session/login';
import { epocaAtual } from '@/core/session/sessao';
import { agendadas, agendar } from '@/platform/notificacoes';
import type { Lembrete } from '@/platform/notificacoes.tipos';
import { SQL_VISITAS_POR_COMECAR } from '@/registros/status/agenda';
import {
  cancelarNotif,
  criarCanalDeLembretes,
  gatilhoData,
  jaPassou,
  momentoDoDia,
  requestNotifPermissions,
} from './lembretes';

const TIPO = 'visita_1h';

/** Minutes before the visit; one hour where the settings say nothing else. */
const ANTECEDENCIAS: Record<string, number[]> = {
  na_hora: [0],
  '10min': [10],
  '15min': [15],
  '30min': [30],
  '24h': [1440],
  '24h_1h': [1440, 60],
};

type Configuracao = {
  lembretes_ativo: number | null;
  lembrete_padrao: string | null;
  lembrete_som: number | null;
  lembrete_vibrar: number | null;
};

type Visita = { id: number; titulo: string; data: string; janela_inicio: string; local: string | null };

/**
 * Both ends of BETWEEN count: asked on the 10th, it takes visits from the 10th to the 17th. The
 * GLOB drops visits whose window does not begin with a digit, as no clock time could be read from
 * them.
 */
const buscarVisitas = (bd: Banco, usuario: number, hoje = diaCivilISO()) =>
  bd.getAllAsync<Visita>(
    `SELECT v.id, v.titulo, v.data, v.janela_inicio, v.local
     FROM agenda_visitas v JOIN tecnicos t ON t.id = v.tecnico_id AND t.usuario_id = ?
     WHERE date(v.data) BETWEEN ? AND ? AND v.janela_inicio GLOB '[0-9]*' AND v.origem_tipo != 'orcamento'
       AND v.status IN ${SQL_VISITAS_POR_COMECAR} AND coalesce(v._deleted, 0) = 0`,
    [usuario, hoje, somarDias(hoje, 7)],
  );

/** What the signed-in technician should be reminded of in the coming week. */
async function lembretesDoUsuario(): Promise<Lembrete[]> {
  const user = await getStoredUser();
  if (!user) return [];
  const bd = await getDb();
  const config = await bd.getFirstAsync<Configuracao>('SELECT * FROM agenda_config WHERE id = 1');
  // Only a stored 0 turns reminders off; a missing row or a null leaves them on.
  if (config?.lembretes_ativo === 0) return [];
  const visitas = await buscarVisitas(bd, user.id);
  // The user is asked only when there is a visit to remind of.
  if (visitas.length === 0 || !(await requestNotifPermissions())) return [];

  const mudo = config?.lembrete_som === 0;
  const semVibrar = config?.lembrete_vibrar === 0;
  // Android fixes a channel's sound and vibration once it exists, so each combination has its own
  // id: without sound it is `agendamentos_sem_som`.
  const canal = await criarCanalDeLembretes(mudo, semVibrar);
  // With `24h_1h`, a visit at 09:00 gives 540 - 1440 = -900, which is 09:00 of the day before, and
  // 540 - 60 = 480, which is 08:00.
  const antecedencias = ANTECEDENCIAS[config?.lembrete_padrao ?? ''] ?? [60];
  const lembretes = visitas.flatMap(({ id, titulo, data, janela_inicio, local }) =>
    antecedencias.map((antes) => ({
      id: `visita-${id}-${antes}`,
      titulo: `Visita às ${janela_inicio.slice(0, 5)}`,
      corpo: local ? `${titulo} — ${local}` : titulo,
      dados: { tipo: TIPO, visita_id: id },
      mudo,
      semVibrar,
      ...gatilhoData(momentoDoDia(data.slice(0, 10), horaMin(janela_inicio) - antes), canal),
    })),
  );
  return lembretes.filter(({ data }) => !jaPassou(data));
}

async function cancelarDeVisitas() {
  for (const { id, dados } of await agendadas()) if (dados.tipo === TIPO) await cancelarNotif(id);
}

async function reprogramar(epoca: number) {
  const mesmaSessao = () => epoca === epocaAtual();
  if (!mesmaSessao()) return;
  // Read before the old ones are cancelled: if the read fails, the booked reminders stay.
  const lembretes = await lembretesDoUsuario();
  await cancelarDeVisitas();
  // One reminder that the phone refuses must not keep the others back.
  for (const lembrete of lembretes) if (mesmaSessao()) await agendar(lembrete).catch(() => undefined);
  // The session's end has cleared the phone's reminders, perhaps a moment before the last one was booked.
  if (!mesmaSessao()) await cancelarDeVisitas();
}

let anterior = Promise.resolve();

/** Books the reminders of visits anew, from what the phone now knows. Runs follow each other; none fails. */
export function reprogramarLembretesVisitas(): Promise<void> {
  // Taken at the call, not when the run's turn comes: a run that waited while the session changed
  // then does nothing.
  const epoca = epocaAtual();
  anterior = anterior
    .then(() => reprogramar(epoca))
    .catch((erro) => console.warn('[notif] lembretes de visita:', erro));
  return anterior;
}
