import { doStatus, emSql, type Selo } from './tabela';

type Estado = {
  label: string;
  /** Whether there is work left to do; a closed order was served, a cancelled one was not. */
  fase: 'aberta' | 'fechada' | 'cancelada';
  /** Its label's colour in lists. */
  cor: string;
  selo: Selo;
};

/** The states of a service order, in the order in which people choose among them. */
export const STATUS_OS = {
  aberta: {
    label: 'Aberta',
    fase: 'aberta',
    cor: '#94a3b8',
    selo: { claro: { bg: '#eff6ff', text: '#1d4ed8' }, escuro: { bg: '#1e3a5f', text: '#93c5fd' } },
  },
  agendada: {
    label: 'Agendada',
    fase: 'aberta',
    cor: '#b45309',
    selo: { claro: { bg: '#fffbeb', text: '#b45309' }, escuro: { bg: '#3b2f12', text: '#fcd34d' } },
  },
  em_andamento: {
    label: 'Em andamento',
    fase: 'aberta',
    cor: '#f97316',
    selo: { claro: { bg: '#fefce8', text: '#a16207' }, escuro: { bg: '#3d2e00', text: '#fde68a' } },
  },
  pausada: {
    label: 'Pausada',
    fase: 'aberta',
    cor: '#0891b2',
    selo: { claro: { bg: '#ecfeff', text: '#0e7490' }, escuro: { bg: '#083344', text: '#67e8f9' } },
  },
  concluida: {
    label: 'Concluída',
    fase: 'fechada',
    cor: '#15803d',
    selo: { claro: { bg: '#f0fdf4', text: '#15803d' }, escuro: { bg: '#14532d', text: '#86efac' } },
  },
  faturada: {
    label: 'Faturada',
    fase: 'fechada',
    cor: '#0891b2',
    selo: { claro: { bg: '#ecfeff', text: '#0891b2' }, escuro: { bg: '#083344', text: '#67e8f9' } },
  },
  cancelada: {
    label: 'Cancelada',
    fase: 'cancelada',
    cor: '#dc2626',
    selo: { claro: { bg: '#fef2f2', text: '#b91c1c' }, escuro: { bg: '#450a0a', text: '#fca5a5' } },
  },
} as const satisfies Readonly<Record<string, Estado>>;

export type StatusOs = keyof typeof STATUS_OS;

/** Badges of states that only the service gives an order: nobody chooses them here. */
export const SELOS_DO_SERVICO = {
  aguardando: {
    label: 'Aguardando',
    selo: { claro: { bg: '#fdf4ff', text: '#7e22ce' }, escuro: { bg: '#3b0764', text: '#d8b4fe' } },
  },
  orcamento: {
    label: 'Orçamento',
    selo: { claro: { bg: '#fff7ed', text: '#c2410c' }, escuro: { bg: '#431407', text: '#fdba74' } },
  },
} as const satisfies Readonly<Record<string, Pick<Estado, 'label' | 'selo'>>>;

type Status = string | null | undefined;

/** To choose among, or to look up a label. */
export const SITUACOES_DA_OS = Object.entries(STATUS_OS).map(([key, { label }]) => ({ key: key as StatusOs, label }));

/** The service was done, and perhaps billed. */
export const fechaAtendimento = (status: Status) => doStatus(STATUS_OS, status)?.fase === 'fechada';
/** Closed or cancelled: no more work is done on it. */
export const osEncerrada = (status: Status) => (doStatus(STATUS_OS, status)?.fase ?? 'aberta') !== 'aberta';

type Encerrada = { [S in StatusOs]: (typeof STATUS_OS)[S]['fase'] extends 'aberta' ? never : S }[StatusOs];

/**
 * The states of `osEncerrada`. The indexes of open orders (`registros/ordens.ts`) hold this text, and a phone's database
 * uses them only for queries that spell it alike: another closed state comes last, and gives them new names.
 */
export const SQL_ENCERRADAS = emSql(
  Object.keys({ concluida: 1, cancelada: 1, faturada: 1 } satisfies Record<Encerrada, 1>),
);

/** The states of `fechaAtendimento`. */
export const SQL_FECHADAS = emSql(Object.keys(STATUS_OS).filter(fechaAtendimento));

/** The team's workload counts billed orders as open, too. */
export const SQL_SEM_TRABALHO_DA_EQUIPE = emSql(
  Object.keys(STATUS_OS).filter((status) => osEncerrada(status) && status !== 'faturada'),
);
