import type { Parametros, Rota } from '@/ui/navegacao/rotas';

/** The id of the first row in a table of the phone; with an SQL condition, of the first that meets it. */
export type PrimeiroId = (tabela: string, condicao?: string) => number;

const da = (tabela: string, condicao?: string) => (id: PrimeiroId) => ({ id: id(tabela, condicao) });

/** With what the walk opens a route. One without a line gets `{}`, and must not crash on it. */
export const PARAMETROS: { [R in Rota]?: (id: PrimeiroId) => Parametros[R] } = {
  AjudaArtigo: () => ({ slug: 'como-trabalhar-sem-internet' }),
  AjudaColecao: () => ({ colecao: 'vendas' }),

  CatalogoItem: da('catalogo'),
  CategoriaEdit: da('catalogo_categorias'),
  KitEdit: da('kits'),

  ChatConversa: () => ({ conversaId: 3, outroNome: 'Elisa Prates' }),

  ClienteDetail: da('clientes'),
  ClienteEdit: da('clientes'),
  EquipamentoForm: (id) => ({ clienteId: id('clientes'), clienteNome: 'Ana' }),

  CompraDetail: da('pedidos_compra'),
  SolicitarCompraOrcamento: (id) => ({ id_orcamento: id('orcamentos', "status = 'aprovado'") }),

  ContratoDetail: da('contratos'),

  FeedPostDetail: () => ({ postId: 8 }),
  PerfilUsuario: () => ({ userId: 6 }),
  ImageEditor: () => ({ uri: '/storage/rede/0/solar.svg' }),

  DevConfigHistorico: () => ({ chave: 'suporte_email' }),
  DevEmpresaDetail: () => ({ id: 1, nome: 'Duarte' }),
  DevSuporteUsuario: () => ({ id: 3, nome: 'Cícero' }),

  OrcamentoDetail: da('orcamentos'),
  OrcamentoEdit: da('orcamentos', "status = 'rascunho'"),
  OrcamentoPDF: da('orcamentos'),
  OrcamentoSignature: da('orcamentos'),
  PropostaComercialPDF: da('orcamentos'),

  OSChecklist: da('os'),
  OSDetail: da('os'),
  OSEdit: da('os'),
  OSEquipamentos: da('os'),
  OSItens: da('os'),
  OSNotes: da('os'),
  OSPDF: da('os'),
  OSPhotos: da('os'),
  OSPreparacao: da('os'),
  OSSignature: da('os'),

  PipelineDetail: da('orcamentos'),

  Projeto2dViewer: da('projetos_2d'),

  ReciboDetail: da('recibos'),
  ReciboEdit: da('recibos'),
  ReciboPDF: da('recibos'),

  RotaDia: () => ({ tecnico_id: 1 }),

  SeguidoresLista: () => ({ userId: 1, nome: 'Marina', modo: 'seguidores' }),
  StoryViewer: () => {
    const story = { url: '/storage/rede/0/solar.svg', tipo: 'foto', criado_em: '2025-03-05 14:00:00' };
    const stories = [
      { ...story, id: 1, meu: true },
      { ...story, id: 2 },
    ];
    return { grupos: [{ user_id: 1, user_nome: 'Marina', todos_vistos: false, stories }], indexInicial: 0 };
  },

  UsuarioDetail: da('usuarios'),
};

/** Who signs in where it is not the company's owner, by the feature's folder. */
export const QUEM_ENTRA: Record<string, string | undefined> = {
  ajuda: 'otto@demo.com.br',
  plataforma: 'otto@demo.com.br',
};
