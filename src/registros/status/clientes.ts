type Estado = { rotulo: string; cor: string };

export const STATUS_CLIENTE = {
  ativo: { rotulo: 'Ativo', cor: '#16a34a' },
  novo_lead: { rotulo: 'Novo Lead', cor: '#d97706' },
  inativo: { rotulo: 'Inativo', cor: '#94a3b8' },
} as const satisfies Readonly<Record<string, Estado>>;

export type StatusDoCliente = keyof typeof STATUS_CLIENTE;

/** What is installed at a client's. */
export const STATUS_EQUIPAMENTO = {
  ativo: { rotulo: 'Ativo', cor: '#16a34a' },
  inativo: { rotulo: 'Inativo', cor: '#b45309' },
  removido: { rotulo: 'Removido', cor: '#dc2626' },
} as const satisfies Readonly<Record<string, Estado>>;
