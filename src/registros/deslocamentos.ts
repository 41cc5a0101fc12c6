import type { Familia } from './declaracao';

/** Routes, and what driving costs. */
export const deslocamentos = {
  rota_config: {
    rotulo: 'Configuração das rotas',
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      km_por_litro: 'REAL',
      preco_combustivel: 'REAL',
      custo_hora_padrao: 'REAL',
      origem_tipo: 'TEXT',
      endereco_base: 'TEXT',
      lat_base: 'REAL',
      lng_base: 'REAL',
      padrao: 'TEXT',
      _dirty: 'INTEGER DEFAULT 0',
      atualizado_em: 'TEXT',
      rigor_janela: 'TEXT',
      lat_empresa: 'REAL',
      lng_empresa: 'REAL',
      rotulo_empresa: 'TEXT',
    },
  },
  rota_ordem_dia: {
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      data: 'TEXT NOT NULL',
      tecnico_id: 'INTEGER NOT NULL',
      chave: 'TEXT NOT NULL',
      ordem: 'INTEGER NOT NULL',
      previsao_chegada: 'TEXT',
      previsao_inicio: 'TEXT',
      aplicado_por: 'INTEGER',
      atualizado_em: 'TEXT',
    },
  },
} as const satisfies Familia;
