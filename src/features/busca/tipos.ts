import type { RotaDePilha, RotaSemParametros } from '@/ui/navegacao/rotas';
import { osStatus } from '@/ui/tema/status';
import { fmt, juntar } from '@/ui/textos/formatos';
import type { NomeIcone } from '@/ui/widgets/Ico';

/** What is common to a kind of result. */
export type TipoDeResultado = {
  rotulo: string;
  icone: NomeIcone;
  tela: RotaSemParametros | RotaDePilha;
  lista?: RotaSemParametros;
};

/**
 * The kinds of result; a tap opens the kind's own screen: a stack at its `lista`, not at the record that was seen last.
 * Site orders and posts are only at the service.
 */
export const TIPOS_BUSCA = {
  cliente: { rotulo: 'Cliente', icone: 'account-multiple-outline', tela: 'Clientes', lista: 'ClientesList' },
  orcamento: { rotulo: 'Orçamento', icone: 'file-document-outline', tela: 'Orcamentos', lista: 'OrcamentosList' },
  os: { rotulo: 'Ordem de serviço', icone: 'clipboard-check-outline', tela: 'CentralOperacoes' },
  recibo: { rotulo: 'Recibo', icone: 'receipt-text', tela: 'Recibos', lista: 'RecibosList' },
  agenda: { rotulo: 'Agenda', icone: 'calendar-blank-outline', tela: 'Agenda' },
  projeto: { rotulo: 'Projeto', icone: 'ruler-square-compass', tela: 'Projetos', lista: 'ProjetosList' },
  catalogo: { rotulo: 'Catálogo', icone: 'package-variant-closed', tela: 'Catalogo', lista: 'CatalogoList' },
  pedido: { rotulo: 'Pedido do site', icone: 'storefront-outline', tela: 'SitePedidos' },
  feed: { rotulo: 'BrovelaBook', icone: 'account-group-outline', tela: 'Feed', lista: 'FeedList' },
} satisfies Record<string, TipoDeResultado>;

export type TipoBusca = keyof typeof TIPOS_BUSCA;

type Linha = Readonly<Record<string, string | null>> & { readonly valor?: number | null };

type ConsultaBusca = {
  tipo: TipoBusca;
  tabela: string;
  /** Where the text is looked for. */
  colunas: string[];
  ordem: string;
  /** The columns that `mostrar` reads. */
  campos: string;
  /** Title and second line of a row. */
  mostrar: (linha: Linha) => [titulo: string, sub: string];
};

export const RESULTADOS_POR_TIPO = 6;

export const CONSULTAS_BUSCA: ConsultaBusca[] = [
  {
    tipo: 'cliente',
    tabela: 'clientes',
    colunas: ['nome', 'nome_fantasia', 'cpf_cnpj', 'celular'],
    ordem: 'nome COLLATE NOCASE',
    campos: 'nome, celular, telefone',
    mostrar: ({ nome, celular, telefone }) => [nome || 'Cliente', celular ?? telefone ?? ''],
  },
  {
    tipo: 'orcamento',
    tabela: 'orcamentos',
    colunas: ['numero', 'titulo', 'referencia', 'cliente_nome'],
    ordem: 'criado_em DESC',
    campos: 'numero, titulo, cliente_nome',
    mostrar: ({ numero, titulo, cliente_nome }) => [
      numero ? `Orçamento ${numero}` : titulo || 'Orçamento',
      cliente_nome ?? '',
    ],
  },
  {
    tipo: 'os',
    tabela: 'os',
    colunas: ['numero', 'titulo', 'endereco', 'cliente_nome'],
    ordem: 'criado_em DESC',
    campos: 'numero, titulo, cliente_nome, status',
    mostrar: ({ numero, titulo, cliente_nome, status }) => [
      numero ? `OS ${numero}` : titulo || 'OS',
      juntar([cliente_nome, osStatus[status ?? '']?.label ?? status]),
    ],
  },
  {
    tipo: 'recibo',
    tabela: 'recibos',
    colunas: ['numero', 'descricao', 'referencia', 'cliente_nome'],
    ordem: 'data_emissao DESC',
    campos: 'numero, cliente_nome, valor',
    mostrar: ({ numero, cliente_nome, valor }) => [
      numero ? `Recibo ${numero}` : 'Recibo',
      juntar([cliente_nome, valor ? `R$ ${valor.toFixed(2).replace('.', ',')}` : '']),
    ],
  },
  {
    tipo: 'agenda',
    tabela: 'agenda_visitas',
    colunas: ['titulo', 'local', 'descricao', 'cliente_nome'],
    ordem: 'data DESC',
    campos: 'titulo, cliente_nome, data',
    mostrar: ({ titulo, cliente_nome, data }) => [
      titulo ?? 'Compromisso',
      juntar([cliente_nome, data && fmt.date(data.slice(0, 10))]),
    ],
  },
  {
    tipo: 'catalogo',
    tabela: 'catalogo',
    colunas: ['descricao', 'codigo', 'marca', 'termos_busca'],
    ordem: 'descricao COLLATE NOCASE',
    campos: 'descricao, marca, codigo',
    mostrar: ({ descricao, marca, codigo }) => [descricao || 'Item', juntar([marca, codigo && `cód. ${codigo}`])],
  },
  {
    tipo: 'projeto',
    tabela: 'projetos_2d',
    colunas: ['nome', 'cliente_nome'],
    ordem: 'atualizado_em DESC',
    campos: 'nome, cliente_nome, status',
    mostrar: ({ nome, cliente_nome, status }) => [nome ?? 'Projeto', juntar([cliente_nome, status])],
  },
];
