import type { Familia } from './declaracao';

export const contratos = {
  contratos: {
    rotulo: 'Contrato',
    modulo: 'contratos',
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      status: "TEXT DEFAULT 'ativo'",
      tipo: "TEXT DEFAULT 'manutencao'",
      cliente_id: 'INTEGER',
      cliente_nome: 'TEXT',
      titulo: 'TEXT',
      descricao: 'TEXT',
      data_inicio: 'TEXT',
      data_fim: 'TEXT',
      empresa_id: 'INTEGER',
      criado_em: 'TEXT',
      atualizado_em: 'TEXT',
      _dirty: 'INTEGER DEFAULT 0',
      id_orcamento: 'INTEGER',
      _deleted: 'INTEGER DEFAULT 0',
    },
    identidade: { refs: { cliente_id: 'clientes' }, semPai: true },
  },
  contrato_visitas: {
    rotulo: 'Visita do contrato',
    modulo: 'contratos',
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      contrato_id: 'INTEGER',
      data_prevista: 'TEXT',
      data_realizada: 'TEXT',
      status: "TEXT DEFAULT 'pendente'",
      observacoes: 'TEXT',
      tecnico_id: 'INTEGER',
      _dirty: 'INTEGER DEFAULT 0',
      _deleted: 'INTEGER DEFAULT 0',
    },
    identidade: { refs: { contrato_id: 'contratos' } },
  },
} as const satisfies Familia;
