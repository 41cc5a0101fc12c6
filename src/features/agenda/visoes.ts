import type { NomeIcone } from '@/ui/widgets/Ico';

/** In the order of the menu. */
export const VISOES_AGENDA = {
  operacao: { rotulo: 'Meu dia', icone: 'clipboard-check-outline' },
  mes: { rotulo: 'Mês', icone: 'calendar-month-outline' },
  semana: { rotulo: 'Semana', icone: 'calendar-week' },
  tresdias: { rotulo: '3 dias', icone: 'calendar-range-outline' },
  dia: { rotulo: 'Dia', icone: 'calendar-today' },
  despacho: { rotulo: 'Despacho', icone: 'account-group-outline' },
  agenda: { rotulo: 'Agenda', icone: 'format-list-bulleted' },
  historico: { rotulo: 'Histórico', icone: 'history' },
} satisfies Record<string, { rotulo: string; icone: NomeIcone }>;

export type Visao = keyof typeof VISOES_AGENDA;

/** The views on an hour grid, each with the days that its arrows move. */
export const VISOES_GRADE: Partial<Record<Visao, number>> = { semana: 7, tresdias: 3, dia: 1, despacho: 1 };

const AO_ABRIR: Readonly<Record<string, Visao>> = {
  semana: 'semana',
  '3dias': 'tresdias',
  dia: 'dia',
  despacho: 'despacho',
};

/** "mes" is what every company has until it chooses, and keeps "Meu dia". */
export const visaoAoAbrir = (vistaPadrao: string | undefined) => AO_ABRIR[vistaPadrao ?? ''] ?? 'operacao';

/** Sundays, and holidays on which nobody works. */
export const VERMELHO = '#dc2626';
