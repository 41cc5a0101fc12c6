import type { Familia } from './declaracao';

/** Drawings, and photos of what they show. */
export const projetos = {
  projetos_2d: {
    rotulo: 'Projeto',
    sozinha: true,
    modulo: 'projetos',
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      nome: 'TEXT',
      id_cliente: 'INTEGER',
      cliente_nome: 'TEXT',
      status: "TEXT DEFAULT 'rascunho'",
      dados: 'TEXT',
      server_id: 'INTEGER',
      criado_em: 'TEXT',
      atualizado_em: 'TEXT',
      _dirty: 'INTEGER DEFAULT 0',
      _deleted: 'INTEGER DEFAULT 0',
      snapshot_uri: 'TEXT',
      snapshot_atualizado_em: 'TEXT',
      snapshot_legenda: 'TEXT',
      revisao: 'INTEGER DEFAULT 0',
      chave_criacao: 'TEXT',
      id_cliente_remoto: 'INTEGER',
    },
    indices: {
      idx_proj2d_atualizado: '(atualizado_em)',
    },
    identidade: {
      refs: { id_cliente: 'clientes' },
      semPai: true,
      porTempo: true,
      locais: ['snapshot_uri'],
      rascunhos: ['editor-recuperacao:'],
    },
  },
  projeto_equip_fotos: {
    acompanhada: false,
    colunas: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      server_id: 'INTEGER UNIQUE',
      projeto_id: 'INTEGER NOT NULL',
      equip_uid: 'TEXT NOT NULL',
      tipo: "TEXT DEFAULT 'instalada'",
      uri: "TEXT NOT NULL DEFAULT ''",
      path: 'TEXT',
      criado_em: "TEXT DEFAULT (datetime('now'))",
      _dirty: 'INTEGER DEFAULT 0',
      chave: 'TEXT',
    },
    indices: {
      idx_projeto_equip_fotos_lookup: '(projeto_id, equip_uid)',
      idx_projeto_equip_fotos_dirty: '(_dirty, server_id)',
    },
    identidade: { refs: { projeto_id: 'projetos_2d' } },
  },
} as const satisfies Familia;
