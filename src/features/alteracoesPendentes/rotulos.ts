const ROTULOS: Readonly<Record<string, string>> = {
  orcamentos: 'Orçamento',
  orcamento_itens: 'Item do orçamento',
  orcamento_config: 'Configuração do PDF do orçamento',
  orcamento_condicoes_pagamento: 'Condição de pagamento',
  orcamento_clausulas: 'Cláusula do orçamento',
  orcamento_fotos: 'Foto do orçamento',
  orcamento_pacotes: 'Versão do orçamento',
  recibos: 'Recibo',
  recibo_pagamentos: 'Pagamento do recibo',
  clientes: 'Cliente',
  catalogo: 'Item do catálogo',
  kits: 'Kit',
  kit_itens: 'Item do kit',
  os: 'Ordem de serviço',
  os_itens: 'Item da OS',
  os_checklist: 'Tarefa da OS',
  os_notas: 'Nota da OS',
  os_pendencias: 'Pendência da OS',
  os_equipamentos: 'Equipamento da OS',
  os_tecnicos: 'Técnico da OS',
  os_apontamentos: 'Registro de horas da OS',
  agenda_visitas: 'Visita da agenda',
  agenda_compromissos: 'Compromisso da agenda',
  garantias: 'Garantia',
  projetos_2d: 'Projeto',
  pedidos_compra: 'Pedido de compra',
  catalogo_movimentacoes: 'Movimento de estoque',
  contas_bancarias: 'Conta bancária',
  empresa_config: 'Dados da empresa',
  empresa_logo: 'Logotipo da empresa',
  empresa_assinatura: 'Assinatura da empresa',
};

/** What a kind of record is called; one without a name of its own goes by the table's. */
export const rotuloEntidade = (entidade: string): string => ROTULOS[entidade] ?? entidade;

export const precisamDeDecisao = (quantas: number): string =>
  quantas === 1 ? 'Uma alteração precisa da sua decisão.' : `${quantas} alterações precisam da sua decisão.`;
