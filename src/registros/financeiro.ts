import type { Familia } from './declaracao';

/** The cash book, commissions and bank accounts. */
export const financeiro = {
  lancamentos: {
    rotulo: 'Lançamento financeiro',
    modulo: 'financeiro',
    sozinha: true,
    colunas: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      tipo: "TEXT NOT NULL DEFAULT 'despesa'",
      categoria: 'TEXT',
      descricao: 'TEXT NOT NULL',
      valor: 'REAL NOT NULL DEFAULT 0',
      data: 'TEXT NOT NULL',
      forma_pagamento: 'TEXT',
      os_id: 'INTEGER',
      orcamento_id: 'INTEGER',
      recibo_id: 'INTEGER',
      observacoes: 'TEXT',
      empresa_id: 'INTEGER',
      criado_em: "TEXT DEFAULT (datetime('now'))",
      _dirty: 'INTEGER DEFAULT 0',
      _deleted: 'INTEGER DEFAULT 0',
      server_id: 'INTEGER',
    },
    indices: {
      idx_lanc_data: '(data, _deleted)',
      idx_lanc_server_id: '(server_id)',
    },
    identidade: { crescente: true, locais: ['criado_em', 'empresa_id'] },
  },
  comissoes: {
    modulo: 'comissoes',
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      id_os: 'INTEGER',
      id_orcamento: 'INTEGER',
      tipo: 'TEXT',
      id_usuario: 'INTEGER',
      usuario_nome: 'TEXT',
      valor_base: 'REAL DEFAULT 0',
      percentual: 'REAL DEFAULT 0',
      valor_comissao: 'REAL DEFAULT 0',
      status: "TEXT DEFAULT 'pendente'",
      gerada_em: 'TEXT',
      paga_em: 'TEXT',
      _deleted: 'INTEGER DEFAULT 0',
    },
    indices: {
      idx_comissoes_usuario: '(id_usuario, status)',
    },
    identidade: { refs: { id_os: 'os', id_orcamento: 'orcamentos' }, semPai: true },
  },
  contas_bancarias: {
    rotulo: 'Conta bancária',
    modulo: 'financeiro',
    sozinha: true,
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      apelido: 'TEXT',
      banco_codigo: 'TEXT',
      banco_nome: 'TEXT',
      agencia: 'TEXT',
      conta: 'TEXT',
      tipo_conta: "TEXT DEFAULT 'corrente'",
      doc_titular: 'TEXT',
      chave_pix: 'TEXT',
      padrao: 'INTEGER DEFAULT 0',
      criado_em: 'TEXT',
      atualizado_em: 'TEXT',
      _dirty: 'INTEGER DEFAULT 0',
      _deleted: 'INTEGER DEFAULT 0',
    },
    juntos: [['banco_codigo', 'banco_nome', 'agencia', 'conta', 'tipo_conta', 'doc_titular']],
    identidade: {
      identifica: ['apelido', 'conta'],
      // Choosing the default account changes all of them, in one queued change.
      aoConfirmar: [
        `UPDATE contas_bancarias SET _dirty = 0
           WHERE $local AND id NOT IN (SELECT entidade_id FROM sync_queue WHERE entidade = 'contas_bancarias')`,
      ],
    },
  },
} as const satisfies Familia;
