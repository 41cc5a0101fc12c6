import { doStatus, emSql } from './tabela';

type Estado = {
  label: string;
  /** Booked, going on, done, or undone: called off, or turned into an order that has its own place in the agenda. */
  fase: 'marcada' | 'em_curso' | 'feita' | 'desfeita';
};

/** The states of a visit. */
export const STATUS_VISITA = {
  agendado: { label: 'Agendado', fase: 'marcada' },
  confirmado: { label: 'Confirmado', fase: 'marcada' },
  a_caminho: { label: 'A caminho', fase: 'marcada' },
  em_execucao: { label: 'Em execução', fase: 'em_curso' },
  concluido: { label: 'Concluído', fase: 'feita' },
  cancelado: { label: 'Cancelado', fase: 'desfeita' },
  convertido: { label: 'Convertido', fase: 'desfeita' },
} as const satisfies Readonly<Record<string, Estado>>;

/** Appointments and the bookings of quotes have these states, too. */
export const STATUS_DA_AGENDA = {
  nao_confirmado: { label: 'A confirmar', fase: 'marcada' },
  pendente: { label: 'Pendente', fase: 'marcada' },
  ...STATUS_VISITA,
} as const satisfies Readonly<Record<string, Estado>>;

export type StatusDaAgenda = keyof typeof STATUS_DA_AGENDA;

type Status = string | null | undefined;

const em =
  (...fases: Estado['fase'][]) =>
  (status: Status) =>
    fases.some((fase) => fase === doStatus(STATUS_DA_AGENDA, status)?.fase);

/** Done or undone: it neither moves nor takes time any more. */
export const encerradoNaAgenda = em('feita', 'desfeita');
/** It does not stand on its day any more. */
export const desfeitoNaAgenda = em('desfeita');
/** A visit to which somebody still goes, or at which he is. */
export const visitaAberta = (status: Status) =>
  doStatus(STATUS_VISITA, status) !== undefined && !encerradoNaAgenda(status);

const sql = (teste: (status: Status) => boolean) => emSql(Object.keys(STATUS_VISITA).filter(teste));

/** For SQL's `IN`. The index of open visits (`registros/agenda.ts`) holds the first text: if that changes, so must its name. */
export const SQL_ENCERRADOS_NA_AGENDA = sql(encerradoNaAgenda);
export const SQL_DESFEITOS_NA_AGENDA = sql(desfeitoNaAgenda);
export const SQL_VISITAS_POR_COMECAR = sql(em('marcada'));
