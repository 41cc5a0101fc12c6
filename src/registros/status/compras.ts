type Estado = {
  /** Still a request; bought from a supplier; arrived, so that what came is counted; or ended without a purchase. */
  fase: 'solicitada' | 'comprada' | 'recebida' | 'fora';
  /** The look of its badge, which shows the state as it is stored. */
  bg: string;
  cor: string;
  icone: string;
} & (
  | { /** Its tab in the list. */ aba: string /** Its step on the order's page. */; etapa: string }
  | { /** How the order ended off the way from draft to payment. */ fim: string }
);

/** The states of a purchase order, in the order of its way. */
export const STATUS_PEDIDO_COMPRA = {
  rascunho: {
    fase: 'solicitada',
    aba: 'Rascunho',
    etapa: 'Rascunho',
    bg: '#f1f5f9',
    cor: '#64748b',
    icone: 'note-edit-outline',
  },
  pendente: {
    fase: 'solicitada',
    aba: 'Pendente',
    etapa: 'Solicitação',
    bg: '#fef9c3',
    cor: '#854d0e',
    icone: 'timer-sand',
  },
  aprovado: {
    fase: 'comprada',
    aba: 'Aprovado',
    etapa: 'Pedido',
    bg: '#dcfce7',
    cor: '#15803d',
    icone: 'check-circle-outline',
  },
  enviado: {
    fase: 'comprada',
    aba: 'Enviado',
    etapa: 'Enviado',
    bg: '#dbeafe',
    cor: '#1d4ed8',
    icone: 'package-variant-closed',
  },
  recebido: {
    fase: 'recebida',
    aba: 'Recebido',
    etapa: 'Recebido',
    bg: '#ede9fe',
    cor: '#7c3aed',
    icone: 'factory',
  },
  pago: { fase: 'recebida', aba: 'Pago', etapa: 'Pago', bg: '#d1fae5', cor: '#065f46', icone: 'cash' },
  cancelado: { fase: 'fora', fim: 'Pedido cancelado', bg: '#fee2e2', cor: '#b91c1c', icone: 'close-circle-outline' },
  atendido_estoque: {
    fase: 'fora',
    fim: 'Atendido direto do estoque — sem compra',
    bg: '#e0f2fe',
    cor: '#0369a1',
    icone: 'inbox-arrow-down',
  },
} as const satisfies Readonly<Record<string, Estado>>;

export type StatusDaCompra = keyof typeof STATUS_PEDIDO_COMPRA;
