import { enderecoDaOs, enderecoDoCliente } from '@/registros/endereco';

/** A record of which this one is a part: it is seen, and deleted, with it. */
type Pai = {
  tabela: string;
  coluna: string;
  /** The phone takes the parts that come with their whole as all there are. */
  completo?: boolean;
};

/** How a synchronised kind of record behaves. What is not said here is the same for all kinds. */
type RegraDeTabela = {
  /** The module that a user needs; parts have their whole's. */
  modulo?: string;
  /** Everybody reads it, but only those who manage the team change it: it decides whose work people see. */
  daGestao?: true;
  /** Phones only read it: the service writes it by itself. */
  doServico?: true;
  /** The column that names whose it is. Others' are for administrators alone. */
  pessoal?: string;
  pai?: Pai;
  /** Columns that name other records, with the table of each. */
  referencias?: Readonly<Record<string, string>>;
  /** Columns that say whose work it is: users, and technicians. They count where a user doesn't see everybody's. */
  responsaveis?: { usuarios?: readonly string[]; tecnicos?: readonly string[] };
  /** What phones call a column in their changes, where that differs. */
  apelidos?: Readonly<Record<string, string>>;
  /** No two records agree in all of these columns: a second one is the first, changed. */
  unico?: readonly string[];
  /** A change of a deleted record brings it back. */
  revive?: true;
  /** The column by which the service looks records up. */
  busca?: string;
  /** Section of the pull that lists deleted ids. */
  secaoExcluidos?: string;
  /** Deleted records stay in the section, with the time of their end. */
  lapides?: boolean;
  /** The phone takes the section as all there are, so it comes whole or not at all. */
  completo?: boolean;
  /** Phones ask which of these records are still in the user's reach. */
  vigente?: boolean;
  /** Columns that only users who may see values receive. */
  valores?: readonly string[];
  /** Two people's edits are compared field by field. */
  conflito?: {
    /** Fields that mean something only together: who is asked about one is asked about all that differ. */
    juntos: readonly (readonly string[])[];
    /** Fields in which the last edit counts. */
    livres?: readonly string[];
  };
  /** What the kind is called where a push names new records, if not like its table. */
  nomeNoMapa?: string;
};

const DO_ORCAMENTO: Pai = { tabela: 'orcamentos', coluna: 'orcamento_id', completo: true };
const DA_OS: Pai = { tabela: 'os', coluna: 'os_id', completo: true };
const DO_ITEM: Pai = { tabela: 'catalogo', coluna: 'catalogo_id', completo: true };

const PRECO = ['preco', 'custo', 'markup_percent', 'preco_promocional'];

/** Wholes stand before their parts. */
export const TABELAS: Readonly<Record<string, RegraDeTabela>> = {
  usuarios: {},
  cargos: { daGestao: true },
  tecnicos: { daGestao: true },
  equipes: { daGestao: true, completo: true },
  equipe_membros: { daGestao: true, referencias: { tecnico_id: 'tecnicos' } },
  equipe_disponibilidade: {
    pai: { tabela: 'equipe_membros', coluna: 'membro_id' },
    unico: ['membro_id', 'data'],
    revive: true,
  },

  clientes: {
    modulo: 'clientes',
    secaoExcluidos: 'clientes_excluidos',
    responsaveis: { usuarios: ['vendedor_id'] },
    conflito: {
      juntos: [
        ['razao_social', 'nome', 'tipo'],
        ['telefone', 'celular', 'celular_whatsapp', 'whatsapp_numero'],
        ['cep', ...enderecoDoCliente.lista],
      ],
      livres: ['endereco_id'],
    },
  },

  catalogo: {
    modulo: 'catalogo',
    secaoExcluidos: 'catalogo_excluidos',
    valores: PRECO,
    conflito: { juntos: [], livres: ['seo_titulo', 'seo_slug', 'seo_descricao', 'seo_canonica'] },
  },
  catalogo_specs: { pai: DO_ITEM },
  catalogo_item_categoria: {
    pai: DO_ITEM,
    referencias: { categoria_id: 'catalogo_categorias' },
    unico: ['catalogo_id', 'categoria_id'],
  },
  catalogo_movimentacoes: { pai: { ...DO_ITEM, completo: false } },
  catalogo_relacionados: { modulo: 'catalogo' },
  catalogo_categorias: {
    modulo: 'catalogo',
    completo: true,
    referencias: { id_pai: 'catalogo_categorias' },
    unico: ['nome'],
  },
  catalogo_marcas: { modulo: 'catalogo' },
  kits: { nomeNoMapa: 'kit', modulo: 'catalogo', completo: true, valores: ['markup_percent', 'preco_fixo_total'] },
  kit_itens: {
    nomeNoMapa: 'kit_item',
    pai: { tabela: 'kits', coluna: 'kit_id', completo: true },
    referencias: { catalogo_id: 'catalogo' },
    valores: ['preco_unit'],
  },
  padroes_catalogo_material: {
    modulo: 'projetos',
    busca: 'material_key',
    referencias: { catalogo_id: 'catalogo' },
  },
  fornecedores: { modulo: 'compras' },

  projetos_2d: {
    modulo: 'projetos',
    secaoExcluidos: 'projetos_2d_excluidos',
    referencias: { id_cliente: 'clientes' },
  },

  orcamentos: {
    nomeNoMapa: 'orcamento',
    modulo: 'orcamentos',
    secaoExcluidos: 'orcamentos_excluidos_ids',
    vigente: true,
    busca: 'numero',
    referencias: { cliente_id: 'clientes', projeto_2d_id: 'projetos_2d' },
    responsaveis: { usuarios: ['usuario_criador_id'] },
  },
  orcamento_pacotes: { nomeNoMapa: 'orcamento_pacote', pai: DO_ORCAMENTO },
  orcamento_itens: {
    nomeNoMapa: 'orcamento_item',
    pai: DO_ORCAMENTO,
    referencias: { catalogo_id: 'catalogo', pacote_id: 'orcamento_pacotes' },
    apelidos: { id_orcamento: 'orcamento_id', preco_unitario: 'preco_unit', id_item_catalogo: 'catalogo_id' },
  },
  orcamento_item_composicao: { pai: DO_ORCAMENTO, referencias: { id_item_catalogo: 'catalogo' } },
  orcamento_condicoes_pagamento: { nomeNoMapa: 'orcamento_condicao_pagamento', pai: DO_ORCAMENTO },
  orcamento_fotos: { pai: DO_ORCAMENTO, apelidos: { id_orcamento: 'orcamento_id' } },
  orcamento_clausulas: { nomeNoMapa: 'orcamento_clausula', pai: DO_ORCAMENTO },
  orcamento_config: { pai: { ...DO_ORCAMENTO, completo: false }, unico: ['orcamento_id'] },
  orcamento_agendamentos: {
    pai: { ...DO_ORCAMENTO, completo: false },
    secaoExcluidos: 'orcamento_agendamentos_excluidos_ids',
    unico: ['orcamento_id'],
  },
  orcamento_alteracoes: { pai: { ...DO_ORCAMENTO, completo: false } },
  orcamento_visitas: { pai: { ...DO_ORCAMENTO, completo: false } },
  condicoes_pagamento: { modulo: 'orcamentos' },
  condicoes_pagamento_favoritas: { nomeNoMapa: 'condicao_favorita', modulo: 'orcamentos' },
  clausulas_biblioteca: { modulo: 'orcamentos', completo: true },
  empresa_clausulas: { nomeNoMapa: 'empresa_clausula', modulo: 'orcamentos', completo: true },
  pipeline_colunas: { modulo: 'pipeline' },
  pipeline_cards: { modulo: 'pipeline', referencias: { cliente_id: 'clientes' } },
  pipeline_interacoes: { pai: { ...DO_ORCAMENTO, completo: false } },

  os: {
    modulo: 'os',
    secaoExcluidos: 'os_excluidas_ids',
    vigente: true,
    busca: 'numero',
    referencias: { cliente_id: 'clientes', tecnico_id: 'tecnicos' },
    responsaveis: { tecnicos: ['tecnico_id'] },
    conflito: {
      juntos: [
        ['cliente_id', 'cliente_nome', 'cliente_telefone'],
        [...enderecoDaOs.lista, 'latitude', 'longitude'],
        ['contato_nome', 'contato_telefone'],
        ['data_prevista', 'hora_prevista', 'duracao_prevista_min'],
      ],
    },
  },
  os_fotos: { pai: DA_OS },
  os_tecnicos: { nomeNoMapa: 'os_tecnico', pai: DA_OS, unico: ['os_id', 'usuario_id'] },
  os_itens: { pai: DA_OS, referencias: { catalogo_id: 'catalogo' }, apelidos: { id_item_catalogo: 'catalogo_id' } },
  os_pendencias: { pai: DA_OS, referencias: { agenda_visita_id: 'agenda_visitas' }, unico: ['agenda_visita_id'] },
  os_checklist: { pai: DA_OS },
  os_apontamentos: { nomeNoMapa: 'os_apontamento', pai: DA_OS, referencias: { visita_id: 'agenda_visitas' } },
  os_equipamentos: { nomeNoMapa: 'os_equipamento', pai: DA_OS },
  os_notas: { nomeNoMapa: 'os_nota', pai: DA_OS },

  agenda_compromissos: {
    modulo: 'agenda',
    secaoExcluidos: 'agenda_compromissos_excluidos_ids',
    busca: 'data',
    referencias: { cliente_id: 'clientes', orcamento_id: 'orcamentos', os_id: 'os', tecnico_id: 'tecnicos' },
    responsaveis: { tecnicos: ['tecnico_id'] },
    conflito: {
      juntos: [
        ['cliente_id', 'cliente_nome'],
        ['tecnico_id', 'tecnico_nome'],
        ['data', 'hora', 'duracao_min'],
      ],
      livres: ['latitude', 'longitude'],
    },
  },
  agenda_visitas: {
    modulo: 'agenda',
    secaoExcluidos: 'agenda_visitas_excluidas_ids',
    busca: 'data',
    referencias: { cliente_id: 'clientes', retorno_de_visita_id: 'agenda_visitas', tecnico_id: 'tecnicos' },
    responsaveis: { tecnicos: ['tecnico_id'] },
    apelidos: { auxiliares: 'auxiliares_json' },
  },
  agenda_dias_nao_uteis: { modulo: 'agenda', referencias: { tecnico_id: 'tecnicos' } },

  recibos: {
    modulo: 'recibos',
    vigente: true,
    busca: 'numero',
    referencias: { cliente_id: 'clientes', id_orcamento: 'orcamentos', id_os: 'os' },
  },
  recibo_pagamentos: {
    pai: { tabela: 'recibos', coluna: 'recibo_id', completo: true },
    apelidos: { forma: 'forma_pagamento', parcelas: 'num_parcelas' },
  },
  contratos: { modulo: 'contratos', vigente: true, referencias: { cliente_id: 'clientes' } },
  contrato_visitas: { pai: { tabela: 'contratos', coluna: 'contrato_id' } },
  lancamentos: { modulo: 'financeiro', lapides: true },
  contas_bancarias: { modulo: 'financeiro' },
  comissoes: { modulo: 'comissoes', doServico: true, pessoal: 'id_usuario' },
  pedidos_compra: { modulo: 'compras' },
  pedido_compra_itens: { pai: { tabela: 'pedidos_compra', coluna: 'id_pedido', completo: true } },
  garantias: {
    modulo: 'garantias',
    referencias: { cliente_id: 'clientes', id_orcamento: 'orcamentos', id_os: 'os' },
  },
  garantia_itens: {
    pai: { tabela: 'garantias', coluna: 'garantia_id' },
    referencias: { orcamento_item_id: 'orcamento_itens' },
  },
  equipamentos_instalados: { modulo: 'clientes', referencias: { id_cliente: 'clientes' } },

  site_banners: { nomeNoMapa: 'site_banner' },
  banco_fotos: {},
  parceiros: {},
  forum_topicos: {},
  forum_respostas: { pai: { tabela: 'forum_topicos', coluna: 'topico_id' } },
};
