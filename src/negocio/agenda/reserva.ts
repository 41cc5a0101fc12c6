// Not everything in the agenda takes somebody's time, or the same.
import { horaMin } from '@/core/horas';

export const TIPOS_SEM_RESERVA = ['lembrete'];
/** These take time only when they are done in person. */
export const TIPOS_PRESENCIAIS = ['material', 'cobranca'];

export type ItemDaAgenda = { tipo?: string | null; presencial?: unknown };

const normal = (valor: unknown) =>
  String(valor ?? '')
    .trim()
    .toLowerCase();

/** A flag as any database may have written it. */
export const ehVerdadeiro = (valor: unknown) => ['1', 't', 'true', 'sim'].includes(normal(valor));

export const perguntaPresencial = (tipo: string | null | undefined) => TIPOS_PRESENCIAIS.includes(normal(tipo));

export function reservaHorario({ tipo, presencial }: ItemDaAgenda): boolean {
  if (TIPOS_SEM_RESERVA.includes(normal(tipo))) return false;
  return !perguntaPresencial(tipo) || ehVerdadeiro(presencial);
}

/** A whole day's work, in hours. */
export const DIA_INTEIRO = 8;

/** How long a quote's booking takes. Phones send its two times: only the one that made it stores its length too. */
export function minutosDaReserva(reserva: Readonly<Record<string, unknown>>): number {
  const { dia_inteiro, hora_inicio, hora_fim, duracao_horas } = reserva;
  if (dia_inteiro) return DIA_INTEIRO * 60;
  const minutos = hora_inicio && hora_fim ? horaMin(String(hora_fim)) - horaMin(String(hora_inicio)) : 0;
  return minutos > 0 ? minutos : Math.round((Number(duracao_horas) || 1) * 60);
}
