import type { Familia } from './declaracao';

export const pipeline = {
  pipeline_colunas: {
    modulo: 'pipeline',
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      nome: 'TEXT',
      ordem: 'INTEGER DEFAULT 0',
      cor: 'TEXT',
      empresa_id: 'INTEGER',
    },
  },
  pipeline_cards: {
    modulo: 'pipeline',
    acompanhada: false,
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      coluna_id: 'INTEGER',
      titulo: 'TEXT',
      descricao: 'TEXT',
      cliente_id: 'INTEGER',
      cliente_nome: 'TEXT',
      valor: 'REAL DEFAULT 0',
      responsavel_id: 'INTEGER',
      responsavel_nome: 'TEXT',
      data_prevista: 'TEXT',
      ordem: 'INTEGER DEFAULT 0',
      empresa_id: 'INTEGER',
      criado_em: 'TEXT',
      _dirty: 'INTEGER DEFAULT 0',
    },
    identidade: { refs: { cliente_id: 'clientes' }, semPai: true },
  },
  pipeline_interacoes: {
    rotulo: 'Interação do pipeline',
    modulo: 'pipeline',
    colunas: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      server_id: 'INTEGER',
      orcamento_id: 'INTEGER NOT NULL',
      usuario_nome: 'TEXT',
      tipo: "TEXT DEFAULT 'nota'",
      descricao: 'TEXT',
      criado_em: 'TEXT',
      _dirty: 'INTEGER DEFAULT 0',
    },
    indices: {
      idx_pipe_int_orc: '(orcamento_id)',
      idx_pipe_int_server: '(server_id)',
    },
    identidade: {
      refs: { orcamento_id: 'orcamentos' },
      crescente: true,
      identifica: ['orcamento_id', 'tipo', 'descricao'],
    },
  },
} as const satisfies Familia;
