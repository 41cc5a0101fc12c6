import { SELOS_DO_SERVICO, STATUS_OS } from '@/registros/status/ordens';
import type { Selo } from '@/registros/status/tabela';

type VisualStatus = Readonly<{ bg: string; text: string; label: string }>;
type Visuais = Readonly<Record<string, VisualStatus | undefined>>;
/** Label; background and text on light; background and text on dark. */
type Linha = readonly [label: string, bg: string, text: string, bgEscuro: string, textEscuro: string];

const espera: Linha = ['Aguardando', '#e0f2fe', '#0369a1', '#0c2a3f', '#7dd3fc'];
const aprovado: Linha = ['Aprovado', '#f0fdf4', '#15803d', '#14532d', '#86efac'];
const reprovado: Linha = ['Reprovado', '#fef2f2', '#b91c1c', '#450a0a', '#fca5a5'];

const ORCAMENTO: Record<string, Linha> = {
  rascunho: ['Rascunho', '#f1f5f9', '#475569', '#1e293b', '#94a3b8'],
  aguardando_aprovacao: espera,
  aguardando: espera,
  aceito: aprovado,
  rejeitado: reprovado,
  recusado: reprovado,
  cancelado: ['Cancelado', '#f1f5f9', '#64748b', '#1e293b', '#94a3b8'],
  enviado: ['Enviado', '#eff6ff', '#1d4ed8', '#1e3a5f', '#93c5fd'],
  aprovado,
  reprovado,
  expirado: ['Expirado', '#fff7ed', '#c2410c', '#431407', '#fdba74'],
  vencido: ['Vencido', '#fff7ed', '#c2410c', '#431407', '#fdba74'],
};

const visuais = (linhas: Record<string, Linha>, escuro: boolean): Visuais =>
  Object.fromEntries(
    Object.entries(linhas).map(([chave, [label, bg, text, bgEscuro, textEscuro]]) => [
      chave,
      escuro ? { label, bg: bgEscuro, text: textEscuro } : { label, bg, text },
    ]),
  );

const selos = (tabela: Readonly<Record<string, { label: string; selo: Selo }>>, modo: keyof Selo): Visuais =>
  Object.fromEntries(Object.entries(tabela).map(([status, { label, selo }]) => [status, { label, ...selo[modo] }]));

const OS = { ...STATUS_OS, ...SELOS_DO_SERVICO };

/** Colours and labels of service orders and of quotes. A status that is missing here has no entry. */
export const osStatus = selos(OS, 'claro');
export const osStatusDark = selos(OS, 'escuro');
export const orcStatus = visuais(ORCAMENTO, false);
export const orcStatusDark = visuais(ORCAMENTO, true);
