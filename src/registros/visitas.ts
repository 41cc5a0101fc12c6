import type { Familia } from './declaracao';

/** What a technician needs and answers at the client. */
export const visitas = {
  /** What a technician needs at the client, per order, as the service last sent it. */
  atendimento_cache: {
    colunas: {
      os_local_id: 'INTEGER PRIMARY KEY',
      conteudo: 'TEXT NOT NULL',
      atualizado_em: 'TEXT NOT NULL',
    },
    indices: {
      idx_atendimento_por_decidir: `(os_local_id)
    WHERE instr(conteudo, '"recebida"') + instr(conteudo, '"em_analise"') > 0`,
    },
    identidade: { refs: { os_local_id: 'os' } },
  },
  /** Answers of a technician that wait for the service. */
  atendimento_pendentes: {
    colunas: {
      uuid: 'TEXT PRIMARY KEY',
      os_local_id: 'INTEGER NOT NULL',
      payload: 'TEXT NOT NULL',
      recebido: 'INTEGER NOT NULL DEFAULT 0',
      erro: 'TEXT',
      criado_em: 'TEXT NOT NULL',
    },
    identidade: { refs: { os_local_id: 'os' } },
  },
  biblioteca_arquivos: {
    colunas: {
      documento_id: 'INTEGER PRIMARY KEY',
      sha256: 'TEXT NOT NULL',
      uri: 'TEXT NOT NULL',
      bytes: 'INTEGER NOT NULL DEFAULT 0',
    },
  },
} as const satisfies Familia;
