import type { Familia } from './declaracao';

/** The professionals' network. */
export const rede = {
  parceiros: {
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      nome: 'TEXT',
      especialidade: 'TEXT',
      cidade: 'TEXT',
      estado: 'TEXT',
      telefone: 'TEXT',
      email: 'TEXT',
      avaliacao: 'REAL DEFAULT 0',
      bio: 'TEXT',
      avatar_url: 'TEXT',
      empresa_id: 'INTEGER',
    },
  },
  forum_topicos: {
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      titulo: 'TEXT',
      categoria: 'TEXT',
      tipo: "TEXT DEFAULT 'pergunta'",
      status: "TEXT DEFAULT 'aberto'",
      corpo: 'TEXT',
      autor_id: 'INTEGER',
      autor_nome: 'TEXT',
      votos: 'INTEGER DEFAULT 0',
      respostas: 'INTEGER DEFAULT 0',
      fixado: 'INTEGER DEFAULT 0',
      criado_em: 'TEXT',
    },
  },
  forum_respostas: {
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      topico_id: 'INTEGER',
      corpo: 'TEXT',
      autor_id: 'INTEGER',
      autor_nome: 'TEXT',
      votos: 'INTEGER DEFAULT 0',
      criado_em: 'TEXT',
    },
  },
} as const satisfies Familia;
