import type { Familia } from './declaracao';

export const notificacoes = {
  notificacoes: {
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      tipo: 'TEXT',
      titulo: 'TEXT',
      corpo: 'TEXT',
      lida: 'INTEGER DEFAULT 0',
      dados: 'TEXT',
      criado_em: 'TEXT',
    },
    indices: {
      idx_notif_lida: '(lida)',
    },
  },
} as const satisfies Familia;
