import { doStatus, emSql } from './tabela';

type Estado = { fase: 'vigente' | 'acionada' | 'encerrada' };

/** The states of a warranty as they are stored. One in force ends with its last day, and keeps its state all the same. */
export const STATUS_GARANTIA = {
  ativa: { fase: 'vigente' },
  acionada: { fase: 'acionada' },
  expirada: { fase: 'encerrada' },
} as const satisfies Readonly<Record<string, Estado>>;

const em = (fase: Estado['fase']) => (status: string | null | undefined) =>
  doStatus(STATUS_GARANTIA, status)?.fase === fase;

export const garantiaVigente = em('vigente');
export const garantiaAcionada = em('acionada');

const sql = (teste: typeof garantiaVigente) => emSql(Object.keys(STATUS_GARANTIA).filter(teste));

/** For SQL's `IN`. */
export const SQL_GARANTIAS_VIGENTES = sql(garantiaVigente);
export const SQL_GARANTIAS_ACIONADAS = sql(garantiaAcionada);
export const SQL_GARANTIAS_ENCERRADAS = sql(em('encerrada'));

type Situacao = {
  rotulo: string;
  icone: string;
  cor: string;
  /** Whether the summary counts it. */
  noResumo: boolean;
  /** Whether its client may be reminded. */
  avisavel: boolean;
};

/**
 * How the service sees whatever the company answers for, in the summary's order. It looks at the days that remain, and
 * also at orders, quotes, equipment and contracts.
 */
export const SITUACOES_DA_GARANTIA = {
  vencida: { rotulo: 'Vencidas', icone: 'alert-octagon-outline', cor: '#DC2626', noResumo: true, avisavel: true },
  vencendo: {
    rotulo: 'Vencem em 30 dias',
    icone: 'clock-alert-outline',
    cor: '#D97706',
    noResumo: true,
    avisavel: true,
  },
  ativa: { rotulo: 'Ativas', icone: 'shield-check-outline', cor: '#0D9488', noResumo: true, avisavel: true },
  acionada: { rotulo: 'Acionadas', icone: 'wrench-outline', cor: '#0284C7', noResumo: true, avisavel: false },
  sem_prazo: {
    rotulo: 'Prazo a confirmar',
    icone: 'help-circle-outline',
    cor: 'neutro',
    noResumo: true,
    avisavel: false,
  },
  cancelada: { rotulo: 'Canceladas', icone: 'cancel', cor: 'neutro', noResumo: false, avisavel: false },
} as const satisfies Readonly<Record<string, Situacao>>;
