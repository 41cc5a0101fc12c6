import type { Familia } from './declaracao';

/** Technicians and teams. */
export const equipe = {
  tecnicos: {
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      empresa_id: 'INTEGER',
      nome: 'TEXT NOT NULL',
      telefone: 'TEXT',
      ativo: 'INTEGER DEFAULT 1',
      usuario_id: 'INTEGER',
      usuario_nome: 'TEXT',
      atualizado_em: 'TEXT',
      _deleted: 'INTEGER DEFAULT 0',
      jornada_inicio: 'TEXT',
      jornada_fim: 'TEXT',
      dias_semana: 'TEXT',
      equipe_id: 'INTEGER',
    },
  },
  equipes: {
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      nome: 'TEXT',
      cor: 'TEXT',
      responsavel_id: 'INTEGER',
    },
  },
  equipe_membros: {
    rotulo: 'Membro da equipe',
    colunas: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      nome: 'TEXT NOT NULL',
      cargo: 'TEXT',
      email: 'TEXT',
      telefone: 'TEXT',
      usuario_id: 'INTEGER',
      cor_agenda: "TEXT DEFAULT '#00B7C2'",
      status: "TEXT DEFAULT 'ativo'",
      obs: 'TEXT',
      foto_url: 'TEXT',
      empresa_id: 'INTEGER',
      criado_em: 'TEXT',
      _dirty: 'INTEGER DEFAULT 0',
      _deleted: 'INTEGER DEFAULT 0',
      tecnico_id: 'INTEGER',
      server_id: 'INTEGER',
    },
    indices: {
      idx_equipe_membros_status: '(status, _deleted)',
      idx_equipe_membros_server_id: '(server_id)',
    },
    inteiro: true,
    identidade: { crescente: true },
  },
  equipe_disponibilidade: {
    rotulo: 'Disponibilidade da equipe',
    colunas: {
      id: 'INTEGER PRIMARY KEY AUTOINCREMENT',
      membro_id: 'INTEGER NOT NULL',
      data: 'TEXT NOT NULL',
      tipo: "TEXT DEFAULT 'indisponivel'",
      obs: 'TEXT',
      empresa_id: 'INTEGER',
      _dirty: 'INTEGER DEFAULT 0',
      _deleted: 'INTEGER DEFAULT 0',
      server_id: 'INTEGER',
    },
    indices: {
      idx_equipe_disp_membro: '(membro_id, data)',
      idx_equipe_disponibilidade_server_id: '(server_id)',
    },
    identidade: { refs: { membro_id: 'equipe_membros' }, crescente: true, unicas: ['membro_id', 'data'] },
  },
} as const satisfies Familia;
