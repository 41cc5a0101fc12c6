import type { Familia } from './declaracao';

export const garantias = {
  garantias: {
    rotulo: 'Garantia',
    modulo: 'garantias',
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      id_orcamento: 'INTEGER',
      id_os: 'INTEGER',
      cliente_id: 'INTEGER',
      cliente_nome: 'TEXT',
      status: "TEXT DEFAULT 'ativa'",
      data_inicio: 'TEXT',
      data_fim: 'TEXT',
      observacoes: 'TEXT',
      certificado_gerado: 'INTEGER DEFAULT 0',
      atualizado_em: 'TEXT',
      _dirty: 'INTEGER DEFAULT 0',
      _deleted: 'INTEGER DEFAULT 0',
    },
    identidade: {
      refs: { cliente_id: 'clientes', id_orcamento: 'orcamentos', id_os: 'os' },
      semPai: true,
      // The service names its items itself. Where a pull has brought them already, those made here are copies.
      aoNomear: [
        `DELETE FROM garantia_itens WHERE garantia_id = $local AND $local <> $servico
           AND EXISTS (SELECT 1 FROM garantia_itens WHERE garantia_id = $servico)`,
      ],
    },
  },
  garantia_itens: {
    modulo: 'garantias',
    colunas: {
      id: 'INTEGER PRIMARY KEY',
      garantia_id: 'INTEGER',
      descricao: 'TEXT',
      tipo: "TEXT DEFAULT 'servico'",
      meses: 'INTEGER DEFAULT 0',
      data_fim: 'TEXT',
      tem_garantia: 'INTEGER DEFAULT 1',
      orcamento_item_id: 'INTEGER',
    },
    identidade: { refs: { garantia_id: 'garantias', orcamento_item_id: 'orcamento_itens' } },
  },
} as const satisfies Familia;
