// Not everything in the agenda takes somebody's time.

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
