import type { Familia } from './declaracao';

/** What the app keeps for itself. */
export const aparelho = {
  app_config: {
    colunas: {
      chave: 'TEXT PRIMARY KEY',
      valor: 'TEXT',
    },
  },
  /** Changes on their way to the service, in the order of their ids. */
  sync_queue: {
    colunas: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      entidade: 'TEXT',
      entidade_id: 'INTEGER',
      operacao: 'TEXT',
      payload: 'TEXT',
      tentativas: 'INTEGER DEFAULT 0',
      criado_em: "TEXT DEFAULT (datetime('now'))",
      falha_permanente: 'INTEGER DEFAULT 0',
      erro_msg: 'TEXT',
      erro_msg_anterior: 'TEXT',
      tentativas_anteriores: 'INTEGER',
      enviado: 'INTEGER DEFAULT 0',
      sem_resposta: 'INTEGER DEFAULT 0',
    },
    indices: {
      idx_sync_queue: '(entidade, tentativas)',
    },
  },
} as const satisfies Familia;
