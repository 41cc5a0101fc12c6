import { doStatus, emSql } from './tabela';

type Estado = { label: string; cor: string };

/** The states of a contract, in the order in which the list offers them. */
export const STATUS_CONTRATO = {
  ativo: { label: 'Ativo', cor: '#16a34a' },
  rascunho: { label: 'Rascunho', cor: '#64748b' },
  encerrado: { label: 'Encerrado', cor: '#64748b' },
  cancelado: { label: 'Cancelado', cor: '#dc2626' },
} as const satisfies Readonly<Record<string, Estado>>;

/** The states of a visit that a contract promises. */
export const STATUS_PREVENTIVA = {
  pendente: { label: 'Pendente', cor: '#b45309', aberta: true },
  cancelada: { label: 'Cancelada', cor: '#64748b', aberta: false },
  concluida: { label: 'Concluída', cor: '#16a34a', aberta: false },
} as const satisfies Readonly<Record<string, Estado & { aberta: boolean }>>;

export type StatusDaPreventiva = keyof typeof STATUS_PREVENTIVA;

export const preventivaEncerrada = (status: string | null | undefined) =>
  doStatus(STATUS_PREVENTIVA, status)?.aberta === false;

/** For SQL's `IN`. */
export const SQL_PREVENTIVAS_ENCERRADAS = emSql(Object.keys(STATUS_PREVENTIVA).filter(preventivaEncerrada));
