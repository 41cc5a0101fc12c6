import type { Familia } from './declaracao';

/** What a quote is put together from. */
export const editorDeOrcamento = {
  banco_fotos: {
    acompanhada: false,
    colunas: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      server_id: 'INTEGER UNIQUE',
      nome: "TEXT DEFAULT ''",
      path: 'TEXT',
      uri: "TEXT NOT NULL DEFAULT ''",
      criado_em: "TEXT DEFAULT (datetime('now'))",
      _dirty: 'INTEGER DEFAULT 0',
      uri_local: 'TEXT',
    },
    indices: {
      idx_banco_fotos_server: '(server_id)',
    },
    identidade: { crescente: true, locais: ['uri_local'] },
  },
  empresa_clausulas: {
    rotulo: 'Cláusula da empresa',
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      titulo: 'TEXT',
      texto: 'TEXT',
      categoria: "TEXT DEFAULT 'geral'",
      tipo_contrato: "TEXT DEFAULT 'ambos'",
      ordem: 'INTEGER DEFAULT 0',
      ativo: 'INTEGER DEFAULT 1',
      atualizado_em: 'TEXT',
      _dirty: 'INTEGER DEFAULT 0',
      _deleted: 'INTEGER DEFAULT 0',
    },
    inteiro: true,
    identidade: { nomeNoMapa: 'empresa_clausula' },
  },
  /** Clauses offered to every company of a trade. */
  clausulas_biblioteca: {
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      ramo: "TEXT DEFAULT 'geral'",
      categoria: 'TEXT',
      titulo: 'TEXT',
      texto: 'TEXT',
      variaveis: 'TEXT',
      ordem: 'INTEGER DEFAULT 0',
    },
    indices: {
      idx_clau_bib_ramo: '(ramo, ordem)',
    },
  },
  condicoes_pagamento: {
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      nome: 'TEXT',
      parcelas: 'INTEGER DEFAULT 1',
      descricao: 'TEXT',
      empresa_id: 'INTEGER',
    },
  },
  condicoes_pagamento_favoritas: {
    rotulo: 'Condição de pagamento favorita',
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      server_id: 'INTEGER',
      empresa_id: 'INTEGER',
      titulo: 'TEXT',
      forma_entrada: 'TEXT',
      valor_entrada: 'REAL',
      forma_parcelas: 'TEXT',
      num_parcelas: 'INTEGER',
      descricao: 'TEXT',
      ordem: 'INTEGER DEFAULT 0',
      atualizado_em: 'TEXT',
      _dirty: 'INTEGER DEFAULT 0',
      _deleted: 'INTEGER DEFAULT 0',
    },
    indices: {
      idx_cond_fav_server_id: '(server_id)',
    },
    identidade: { crescente: true, nomeNoMapa: 'condicao_favorita' },
  },
} as const satisfies Familia;
