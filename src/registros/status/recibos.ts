type Estado = {
  /** On the forms. */
  label: string;
  /** Wherever the state is shown. */
  selo: string;
  /** Above the list. */
  filtro: string;
  cor: string;
};

/** The states of a receipt. Only the first one brought money (`negocio/recibos/recebidos.ts`). */
export const STATUS_RECIBO = {
  recebido: { label: 'Recebido', selo: 'Recebido', filtro: 'Recebidos', cor: '#16a34a' },
  a_receber: { label: 'A receber', selo: '⏳ A receber', filtro: 'A receber', cor: '#b45309' },
  em_atraso: { label: 'Em atraso', selo: 'Em atraso', filtro: 'Em atraso', cor: '#dc2626' },
} as const satisfies Readonly<Record<string, Estado>>;

export type StatusDoRecibo = keyof typeof STATUS_RECIBO;
