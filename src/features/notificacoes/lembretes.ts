import { paraData } from '@/core/datas';
import { horaMin } from '@/core/horas';
import { umaVez } from '@/core/umaVez';
import { novaChave } from '@/platform/chave';
import { agendar, cancelar, criarCanal, pedirPermissao } from '@/platform/notificacoes';
import type { Lembrete } from '@/platform/notificacoes.tipos';

export const CANAL_AGENDAMENTOS = 'agendamentos';

/** The channel of reminders, here without sound or without vibration where the user wants it so. */
export async function criarCanalDeLembretes(mudo = false, semVibrar = false): Promise<string> {
  const id = [CANAL_AGENDAMENTOS, mudo && 'sem_som', semVibrar && 'sem_vibracao'].filter(Boolean).join('_');
  await criarCanal({
    id,
    nome: ['Agendamentos', mudo && 'sem som', semVibrar && 'sem vibração'].filter(Boolean).join(', '),
    importancia: 'alta',
    corDaLuz: '#00B7C2',
    vibracao: semVibrar ? undefined : [0, 300, 200, 300],
    mudo,
  });
  return id;
}

/** Whether the app may notify. Who asks at the same time shares one question to the user. */
export const requestNotifPermissions = umaVez(async () => {
  // Some phones put the question only for an app that has a channel.
  await criarCanalDeLembretes();
  return pedirPermissao();
});

/** When and how a reminder fires: `agendar({ …, ...gatilhoData(data) })`. */
export const gatilhoData = (data: Date, canal = CANAL_AGENDAMENTOS) => ({ data, canal });

/** Also true for a date that is none. */
export const jaPassou = (data: Date) => !(data.getTime() > Date.now());

const TRINTA_DIAS_MS = 30 * 86_400_000;

/**
 * Books a reminder of the next 30 days. Android keeps 500 at most, and refuses further ones however near they are: later
 * ones are left to a later synchronisation, which books all anew.
 */
export const agendarSePerto = (lembrete: Lembrete) =>
  lembrete.data.getTime() - Date.now() > TRINTA_DIAS_MS ? undefined : agendar(lembrete);

/** A minute of a civil day, on this phone's clock; below 0, it is one of the day before. */
export function momentoDoDia(dia: string, minuto: number): Date {
  const data = paraData(dia) ?? new Date(Number.NaN);
  data.setHours(0, minuto);
  return data;
}

const INICIO_DO_PERIODO: Record<string, number> = { manha: 9, tarde: 13, noite: 19, comercial: 9, dia_inteiro: 8 };

const ANTECEDENCIAS: Record<string, [minutos: number, texto: string]> = {
  '10min': [10, '10 minutos antes'],
  '30min': [30, '30 minutos antes'],
  '1h': [60, '1 hora antes'],
  '24h': [1440, '24 horas antes'],
};

function quandoLembrar(dia: string, periodo: string, lembrete: string): [quando: Date, texto: string] | undefined {
  if (lembrete.startsWith('hora:')) {
    const texto = lembrete.slice('hora:'.length);
    const semHora = !/^\d/.test(texto); // it rings at eight
    return [momentoDoDia(dia, horaMin(texto) + (semHora ? 8 * 60 : 0)), `às ${texto}`];
  }
  const [minutos, texto] = ANTECEDENCIAS[lembrete] ?? [];
  if (minutos === undefined || !texto) return undefined;
  return [momentoDoDia(dia, (INICIO_DO_PERIODO[periodo] ?? 9) * 60 - minutos), texto];
}

/** An id that tells how many minutes before the work its reminder rings: the work may be moved. */
export const idDoLembrete = (antes: number) => `${novaChave()}:${antes}`;

/**
 * Books the reminder of a quote's scheduled work and gives its id, or null when nothing was booked.
 *
 * @param lembrete "hora:" and the clock time of that day, or how long before the period: "10min", "30min", "1h", "24h".
 */
export async function scheduleAgendamentoNotif(
  numero: string,
  dia: string,
  periodo: string,
  lembrete: string,
  descricao?: string | null,
  id = novaChave(),
): Promise<string | null> {
  const [data, quando] = quandoLembrar(dia, periodo, lembrete) ?? [];
  if (!data || jaPassou(data)) return null;
  try {
    if (!(await requestNotifPermissions())) return null;
    await agendarSePerto({
      id,
      titulo: `Lembrete ${quando}`,
      corpo: `Orçamento #${numero}${descricao ? ` — ${descricao}` : ''}`,
      dados: { tipo: 'agendamento', orcamento: numero },
      ...gatilhoData(data),
    });
    return id;
  } catch (erro) {
    console.warn('[notif] Erro ao agendar notificação:', erro);
    return null;
  }
}

/** Never fails: a reminder that is gone needs no cancelling. */
export async function cancelarNotif(id: string | null | undefined): Promise<void> {
  // It may have been shown already.
  if (id) await cancelar(id).catch(() => undefined);
}
