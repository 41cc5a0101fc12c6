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
      /**
       * 1 once the change has left: nobody may alter or withdraw it any more. Of a batch it stays 1, whatever comes back,
       * until the service refuses the change. For kinds that are sent alone it is set back as soon as the service surely
       * lacks the change: there, 1 means that it may have arrived.
       */
      enviado: 'INTEGER DEFAULT 0',
      /** Batches only. 1 while an answer is missing, so that the service may have the change. */
      sem_resposta: 'INTEGER DEFAULT 0',
    },
    indices: {
      idx_sync_queue: '(entidade, tentativas)',
    },
  },
} as const satisfies Familia;
