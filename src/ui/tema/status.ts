import { STATUS_ORCAMENTO } from '@/registros/status/orcamentos';
import { SELOS_DO_SERVICO, STATUS_OS } from '@/registros/status/ordens';
import type { Selo } from '@/registros/status/tabela';

type Visuais = Readonly<Record<string, { bg: string; text: string; label: string } | undefined>>;

const visuais = (tabela: Readonly<Record<string, { label: string; selo: Selo }>>, modo: keyof Selo): Visuais =>
  Object.fromEntries(Object.entries(tabela).map(([status, { label, selo }]) => [status, { label, ...selo[modo] }]));

const OS = { ...STATUS_OS, ...SELOS_DO_SERVICO };

/** Colours and labels of service orders and of quotes. A status that is missing here has no entry. */
export const osStatus = visuais(OS, 'claro');
export const osStatusDark = visuais(OS, 'escuro');
export const orcStatus = visuais(STATUS_ORCAMENTO, 'claro');
export const orcStatusDark = visuais(STATUS_ORCAMENTO, 'escuro');
