import type { Familia } from './declaracao';

/** The company, its people and what they may do. */
export const empresa = {
  usuarios: {
    rotulo: 'Usuário',
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      nome: 'TEXT',
      email: 'TEXT',
      telefone: 'TEXT',
      cargo: 'TEXT',
      comissao_perc: 'REAL DEFAULT 0',
      ativo: 'INTEGER DEFAULT 1',
      is_admin: 'INTEGER DEFAULT 0',
      avatar_url: 'TEXT',
      empresa_id: 'INTEGER',
      comissao_venda_pct: 'REAL DEFAULT 0',
      comissao_instalacao_pct: 'REAL DEFAULT 0',
      permissoes: 'TEXT',
      papel: 'TEXT',
      acesso_plataforma: 'TEXT',
      cargo_id: 'INTEGER',
    },
    juntos: [['papel', 'is_admin', 'permissoes']],
    identidade: { identifica: ['email'] },
  },
  /** One row: what the signed-in user may do. */
  meu_acesso: {
    colunas: {
      id: 'INTEGER PRIMARY KEY CHECK (id = 1)',
      permissoes: 'TEXT',
      escopos: 'TEXT',
      proprietario: 'INTEGER DEFAULT 0',
      ver_valores: 'INTEGER DEFAULT 0',
      ver_deslocamento_equipe: 'INTEGER DEFAULT 0',
      atualizado_em: 'TEXT',
      desconto_aplicar: 'INTEGER DEFAULT 1',
      desconto_maximo_pct: 'REAL',
    },
  },
  cargos: {
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      nome: 'TEXT',
      chave: 'TEXT',
      permissoes: 'TEXT',
      escopos: 'TEXT',
      de_campo: 'INTEGER DEFAULT 0',
      sistema: 'INTEGER DEFAULT 0',
      ativo: 'INTEGER DEFAULT 1',
      desconto_max_pct: 'REAL',
      ordem: 'INTEGER DEFAULT 99',
    },
  },
  empresa_config: {
    rotulo: 'Dados da empresa',
    sozinha: true,
    juntos: [
      ['cep', 'endereco_rua', 'endereco_numero', 'endereco_bairro', 'endereco_cidade', 'endereco_uf'],
      ['assinatura_nome', 'assinatura_cargo'],
    ],
  },
  pdf_layout_config: { rotulo: 'Layout do PDF', sozinha: true },
  empresa_logo: { rotulo: 'Logotipo da empresa', sozinha: true },
  empresa_assinatura: { rotulo: 'Assinatura da empresa', sozinha: true },
} as const satisfies Familia;
