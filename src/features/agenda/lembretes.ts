import { diaCivilISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { atualizar } from '@/core/db/linhas';
import { comoHora, horaMin } from '@/core/horas';
import { epocaAtual } from '@/core/session/sessao';
import { emFila } from '@/core/umaVez';
import {
  agendarSePerto,
  cancelarNotif,
  gatilhoData,
  jaPassou,
  momentoDoDia,
  requestNotifPermissions,
  scheduleAgendamentoNotif,
} from '@/features/notificacoes/lembretes';
import { reprogramarLembretesVisitas } from '@/features/notificacoes/lembretesDeVisitas';
import { lerAgendaConfig } from '@/negocio/agenda/configuracao';
import { encerrado } from './eventos';

// A reminder follows its stored row: whoever changes an appointment or a visit calls `acertarLembrete`.

export type Aviso = { id: string | null; motivo: 'hora_passada' | 'sem_permissao' | 'falhou' | null };

/** Books a reminder so many minutes before a clock time. Never fails. */
export async function scheduleNotif(
  id: string,
  corpo: string,
  dia: string,
  hora: string,
  antes: number,
): Promise<Aviso> {
  const quando = momentoDoDia(dia, horaMin(hora) - antes);
  if (jaPassou(quando)) return { id: null, motivo: 'hora_passada' };
  try {
    if (!(await requestNotifPermissions())) return { id: null, motivo: 'sem_permissao' };
    await agendarSePerto({ id, titulo: 'Compromisso em breve', corpo, dados: {}, ...gatilhoData(quando) });
    return { id, motivo: null };
  } catch (erro) {
    console.warn('[agenda] aviso não programado:', erro);
    return { id: null, motivo: 'falhou' };
  }
}

export function recadoDoAviso({ motivo }: Aviso): string | null {
  if (motivo === 'sem_permissao') return 'O aparelho não autorizou notificações, então o aviso não foi programado.';
  return motivo === 'falhou' ? 'O aviso não pôde ser programado neste aparelho.' : null;
}

/** A visit has no column for its reminder's lead time: the identifier ends with it. */
export const lembreteDaAvaliacao = (visitaId: number, antes: number) => `avaliacao:${visitaId}:${antes}`;

const FONTES = {
  compromisso: { tabela: 'agenda_compromissos', coluna: 'notif_id', horario: 'hora, notificacao_min AS antes' },
  agenda_visita: { tabela: 'agenda_visitas', coluna: 'notif_local_id', horario: 'janela_inicio AS hora' },
};

type Fonte = keyof typeof FONTES;
type Linha = Record<'status' | 'hora' | 'lembrete', string | null> & {
  titulo: string;
  data: string;
  antes?: number | null;
  _deleted: number | null;
};

const SEM_AVISO: Aviso = { id: null, motivo: null };

const acertar = emFila(async (bd: Banco, fonte: Fonte, id: number, epoca: number): Promise<Aviso> => {
  const { tabela, coluna, horario } = FONTES[fonte];
  const linha = await bd.getFirstAsync<Linha>(
    `SELECT titulo, data, status, _deleted, ${coluna} AS lembrete, ${horario}
     FROM ${tabela} WHERE id = ?`,
    [id],
  );
  if (!linha || epoca !== epocaAtual()) return SEM_AVISO;
  const { lembrete, titulo, data, hora, status } = linha;
  await cancelarNotif(lembrete);

  const visita = fonte === 'agenda_visita';
  const antes = visita ? Number(lembrete?.split(':')[2]) : (linha.antes ?? 30);
  const nome = visita ? lembreteDaAvaliacao(id, antes) : `compromisso:${id}`;
  const config = await lerAgendaConfig(bd);
  let aviso = SEM_AVISO;
  if (antes > 0 && !linha._deleted && !encerrado({ fonte, status }))
    aviso = config.lembretes_ativo
      ? await scheduleNotif(nome, titulo, data.slice(0, 10), hora || config.jornada_inicio, antes)
      : { id: nome, motivo: null }; // silent until reminders are allowed again

  // The session's end has cleared the phone's reminders, perhaps a moment before this one was booked.
  if (epoca !== epocaAtual()) {
    await cancelarNotif(aviso.id);
    return SEM_AVISO;
  }
  // One that has rung keeps its id: the work may still move to a later day.
  const guardado = aviso.motivo === 'hora_passada' ? lembrete : aviso.id;
  if (guardado !== lembrete) await atualizar(bd, tabela, id, { [coluna]: guardado });
  return aviso;
});

const acertarUm = (bd: Banco, fonte: Fonte, id: number): Promise<Aviso> =>
  acertar(bd, fonte, id, epocaAtual()).catch(() => ({ id: null, motivo: 'falhou' }));

/**
 * Cancels the row's reminder and books it anew, unless the row is closed or deleted. Those by which a technician is
 * reminded of all his visits follow, too. Never fails.
 */
export function acertarLembrete(bd: Banco, fonte: Fonte, id: number): Promise<Aviso> {
  if (fonte === 'agenda_visita') void reprogramarLembretesVisitas();
  return acertarUm(bd, fonte, id);
}

type Reserva = Record<'data_execucao' | 'periodo' | 'lembrete' | 'hora_inicio' | 'descricao', string | null> & {
  status: string | null;
  _deleted: number | null;
  notif_id: string;
  numero: string | null;
};

function quandoLembrarDaReserva({ notif_id, data_execucao, hora_inicio, lembrete }: Reserva) {
  const dia = data_execucao ?? '';
  const antes = notif_id.split(':')[1];
  // Earlier versions of the app kept only the reminder's hour.
  if (!antes || !hora_inicio) return [dia, lembrete || `hora:${hora_inicio ?? ''}`] as const;
  const quando = momentoDoDia(dia, horaMin(hora_inicio) - Number(antes));
  return [diaCivilISO(quando), `hora:${comoHora(quando.getHours() * 60 + quando.getMinutes())}`] as const;
}

const acertarReserva = emFila(async (bd: Banco, id: number, epoca: number) => {
  const reserva = await bd.getFirstAsync<Reserva>(
    `SELECT a.*, o.numero FROM orcamento_agendamentos a LEFT JOIN orcamentos o ON o.id = a.orcamento_id
     WHERE a.id = ? AND a.notif_id <> ''`,
    [id],
  );
  if (!reserva || epoca !== epocaAtual()) return;
  const { notif_id, numero, periodo, descricao } = reserva;
  await cancelarNotif(notif_id);
  if (reserva._deleted || encerrado({ fonte: 'orcamento_agendamento', status: reserva.status })) {
    await atualizar(bd, 'orcamento_agendamentos', id, { notif_id: null });
    return;
  }
  const [dia, hora] = quandoLembrarDaReserva(reserva);
  await scheduleAgendamentoNotif(numero ?? '', dia, periodo ?? '', hora, descricao, notif_id);
  if (epoca !== epocaAtual()) await cancelarNotif(notif_id); // as above
});

/** The reminder of a quote's booking, where this phone has one, moves with it and ends with it. */
export const acertarLembreteDaReserva = (bd: Banco, id: number) => acertarReserva(bd, id, epocaAtual());

/**
 * For all that have a reminder on this phone: a colleague may have moved them, the settings have changed, or a session's
 * end has silenced them.
 */
export async function reprogramarLembretesDaAgenda() {
  const bd = await getDb();
  const linhas = await bd.getAllAsync<{ fonte: Fonte; id: number }>(
    `SELECT 'compromisso' AS fonte, id FROM agenda_compromissos WHERE notif_id <> ''
     UNION ALL SELECT 'agenda_visita', id FROM agenda_visitas WHERE notif_local_id <> ''`,
  );
  for (const { fonte, id } of linhas) await acertarUm(bd, fonte, id);
  const reservas = await bd.getAllAsync<{ id: number }>("SELECT id FROM orcamento_agendamentos WHERE notif_id <> ''");
  for (const { id } of reservas) await acertarLembreteDaReserva(bd, id);
}
