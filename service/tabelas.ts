/** How a synchronised kind of record behaves. What is not said here is the same for all kinds. */
export type RegraDeTabela = {
  /** Its name in the `id_map` of a push answer, where that differs from the table's. */
  nomeNoMapa?: string;
  /** The module that a user needs to see it. */
  modulo?: string;
  /** Section of the pull that lists deleted ids. */
  secaoExcluidos?: string;
};

export const TABELAS: Record<string, RegraDeTabela> = {
  clientes: { modulo: 'clientes', secaoExcluidos: 'clientes_excluidos' },
  catalogo: { modulo: 'catalogo', secaoExcluidos: 'catalogo_excluidos' },
  orcamentos: { modulo: 'orcamentos', nomeNoMapa: 'orcamento', secaoExcluidos: 'orcamentos_excluidos_ids' },
  orcamento_pacotes: { modulo: 'orcamentos', nomeNoMapa: 'orcamento_pacote' },
  orcamento_itens: { modulo: 'orcamentos', nomeNoMapa: 'orcamento_item' },
  os: { modulo: 'os', secaoExcluidos: 'os_excluidas_ids' },
  usuarios: {},
  cargos: {},
};
