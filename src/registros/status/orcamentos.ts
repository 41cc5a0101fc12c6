import { doStatus, emSql, type Selo } from './tabela';

type Estado = {
  label: string;
  /** Where the quote stands on its way. Several states mean the same: the service and older versions name them apart. */
  fase: 'rascunho' | 'enviado' | 'aguardando' | 'aprovado' | 'reprovado' | 'cancelado' | 'vencido' | 'expirado';
  selo: Selo;
  /** How the quote's own page shows it, on its dark head. */
  pagina: { label: string; cor: string; fundo: string };
  /** Its label's colour in the list. */
  cor: string;
};

const VENCIDO = { claro: { bg: '#fff7ed', text: '#c2410c' }, escuro: { bg: '#431407', text: '#fdba74' } };
const CINZA = { cor: '#64748b', fundo: 'rgba(100,116,139,.16)' };

const AGUARDANDO = {
  label: 'Aguardando',
  fase: 'aguardando',
  selo: { claro: { bg: '#e0f2fe', text: '#0369a1' }, escuro: { bg: '#0c2a3f', text: '#7dd3fc' } },
  pagina: { label: 'Aguardando aprovação', cor: '#2563eb', fundo: 'rgba(37,99,235,.14)' },
  cor: 'marca',
} as const;

const APROVADO = {
  label: 'Aprovado',
  fase: 'aprovado',
  selo: { claro: { bg: '#f0fdf4', text: '#15803d' }, escuro: { bg: '#14532d', text: '#86efac' } },
  pagina: { label: 'Aprovado', cor: '#16a34a', fundo: 'rgba(22,163,74,.14)' },
  cor: '#16a34a',
} as const;

const REPROVADO = {
  label: 'Reprovado',
  fase: 'reprovado',
  selo: { claro: { bg: '#fef2f2', text: '#b91c1c' }, escuro: { bg: '#450a0a', text: '#fca5a5' } },
  pagina: { label: 'Reprovado', cor: '#dc2626', fundo: 'rgba(220,38,38,.14)' },
  cor: '#dc2626',
} as const;

/** The states of a quote. */
export const STATUS_ORCAMENTO = {
  rascunho: {
    label: 'Rascunho',
    fase: 'rascunho',
    selo: { claro: { bg: '#f1f5f9', text: '#475569' }, escuro: { bg: '#1e293b', text: '#94a3b8' } },
    pagina: { label: 'Rascunho', cor: '#d97706', fundo: 'rgba(245,158,11,.16)' },
    cor: '#f59e0b',
  },
  enviado: {
    label: 'Enviado',
    fase: 'enviado',
    selo: { claro: { bg: '#eff6ff', text: '#1d4ed8' }, escuro: { bg: '#1e3a5f', text: '#93c5fd' } },
    pagina: { label: 'Enviado', cor: '#0891b2', fundo: 'rgba(8,145,178,.14)' },
    cor: '#0891b2',
  },
  aguardando_aprovacao: AGUARDANDO,
  aguardando: AGUARDANDO,
  aprovado: APROVADO,
  aceito: APROVADO,
  reprovado: REPROVADO,
  rejeitado: REPROVADO,
  recusado: REPROVADO,
  cancelado: {
    label: 'Cancelado',
    fase: 'cancelado',
    selo: { claro: { bg: '#f1f5f9', text: '#64748b' }, escuro: { bg: '#1e293b', text: '#94a3b8' } },
    pagina: { label: 'Cancelado', ...CINZA },
    cor: '#dc2626',
  },
  vencido: { label: 'Vencido', fase: 'vencido', selo: VENCIDO, pagina: { label: 'Vencido', ...CINZA }, cor: '#f59e0b' },
  expirado: {
    label: 'Expirado',
    fase: 'expirado',
    selo: VENCIDO,
    pagina: { label: 'Expirado', ...CINZA },
    cor: '#f59e0b',
  },
} as const satisfies Readonly<Record<string, Estado>>;

export type StatusDoOrcamento = keyof typeof STATUS_ORCAMENTO;
export type FaseDoOrcamento = Estado['fase'];

type Status = string | null | undefined;

export const chaveDoStatus = (status: Status) => (status ?? 'rascunho').toLowerCase();
export const faseDoOrcamento = (status: Status): FaseDoOrcamento | undefined =>
  doStatus(STATUS_ORCAMENTO, chaveDoStatus(status))?.fase;

const em =
  (...fases: FaseDoOrcamento[]) =>
  (status: Status) =>
    fases.some((fase) => fase === faseDoOrcamento(status));

export const ehAprovado = em('aprovado');
/** Its way has ended without an approval. */
export const ehEncerrado = em('reprovado', 'cancelado', 'vencido');
export const ehAguardando = em('aguardando');

/** Whether the client may still sign it on this phone; one that is only overdue, he may. */
export const aceitaAssinatura = (status: Status) =>
  !ehAprovado(status) && (!ehEncerrado(status) || faseDoOrcamento(status) === 'vencido');

/** What people may set by hand. An approval and its undoing have ways of their own. */
export const TRANSICOES_ORCAMENTO: Readonly<Record<StatusDoOrcamento, readonly StatusDoOrcamento[]>> = {
  rascunho: ['enviado'],
  enviado: ['reprovado'],
  aguardando_aprovacao: ['reprovado'],
  aguardando: ['reprovado'],
  reprovado: ['rascunho'],
  aprovado: [],
  aceito: [],
  rejeitado: [],
  recusado: [],
  cancelado: [],
  vencido: [],
  expirado: [],
};

export const podeVirar = (status: Status, destino: StatusDoOrcamento) =>
  doStatus(TRANSICOES_ORCAMENTO, chaveDoStatus(status))?.includes(destino) ?? false;

const todos = (teste: (status: Status) => boolean) => Object.keys(STATUS_ORCAMENTO).filter(teste);

/** For SQL's `IN`. */
export const SQL_APROVADOS = emSql(todos(ehAprovado));
export const SQL_AGUARDANDO = emSql(todos(ehAguardando));
/** The client has the quote and has not answered. */
export const SQL_COM_O_CLIENTE = emSql(todos(em('enviado', 'aguardando')));
/** The service's word for a deleted quote, which no screen shows. */
export const EXCLUIDO = 'excluido';
/** Refused, cancelled or deleted: nothing will come of it. */
export const SQL_PERDIDOS = emSql([...todos(em('reprovado', 'cancelado')), EXCLUIDO]);
/** In one of these states a quote no longer expires. */
export const SQL_SEM_PRAZO = emSql([...todos(em('aprovado', 'reprovado', 'cancelado')), EXCLUIDO]);
