import { congelar } from './tabelas';

/** From best to worst. */
export const ORDEM_ESTADO = congelar(['valido', 'estimado', 'revisar', 'pendente', 'invalido'] as const);
export type Estado = (typeof ORDEM_ESTADO)[number];

export const ROT_ESTADO: Readonly<Record<Estado, string>> = congelar({
  valido: 'Sem erro',
  estimado: 'Estimado',
  revisar: 'Revisar',
  pendente: 'Pendente',
  invalido: 'Inválido',
});

export interface Alerta {
  /** level */
  n: Estado;
  /** text shown */
  t: string;
}

export const alerta = (n: Estado, t: string): Alerta => ({ n, t });

/** The grade of a result: the worst state among its alerts. */
export function piorEstado(alertas: readonly Alerta[]): Estado {
  const pior = alertas.reduce((p, a) => Math.max(p, ORDEM_ESTADO.indexOf(a.n)), 0);
  return ORDEM_ESTADO[pior] ?? 'valido';
}
