import type { Familia } from './declaracao';

export const notificacoes = {
  notificacoes: {
    colunas: {
      /** Negative for the platform's news, which the service does not follow. */
      id: 'INTEGER PRIMARY KEY',
      tipo: 'TEXT',
      titulo: 'TEXT',
      corpo: 'TEXT',
      lida: 'INTEGER DEFAULT 0',
      /** JSON; its `url` is an address of the professionals' network. */
      dados: 'TEXT',
      criado_em: 'TEXT',
    },
    indices: {
      idx_notif_lida: '(lida)',
    },
  },
} as const satisfies Familia;
