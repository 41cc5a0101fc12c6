import type { RotaDePilha, RotaSemParametros } from '@/ui/navegacao/rotas';
import type { Figura } from '@/ui/tema/figuras';
import type { NomeIcone } from '@/ui/widgets/Ico';

/** What decides whether an entry is shown to this user. */
export type Situacao = {
  temAcesso: (modulo: string) => boolean;
  podePlataforma: (permissao: string) => boolean;
  isAdmin: boolean;
  isAfiliado: boolean;
  redeLiberada: boolean;
  /** The company is one person. */
  sozinho: boolean;
  tecnico: boolean;
  podeAlterarOperacao: boolean;
};

export type Entrada = {
  rotulo: string;
  /** A route of the drawer. */
  rota: RotaSemParametros | RotaDePilha;
  /** A screen of the route's stack. */
  tela?: RotaSemParametros;
  icone: NomeIcone;
  /** Takes the icon's place. */
  figura?: Figura;
  quando?: (situacao: Situacao) => boolean;
  /** Leads into another entry's route, so it is not marked as the current one. */
  atalho?: boolean;
};

export type Secao = { titulo: string; cor?: string; entradas: Entrada[] };

const modulo =
  (...modulos: string[]) =>
  ({ temAcesso }: Situacao) =>
    modulos.some(temAcesso);
const naRede = ({ temAcesso, redeLiberada }: Situacao) => redeLiberada && temAcesso('rede');
const emEquipe = ({ sozinho }: Situacao) => !sozinho;

export const SECOES_MENU: Secao[] = [
  {
    titulo: 'PRINCIPAL',
    entradas: [
      {
        rotulo: 'Orçamentos',
        rota: 'Orcamentos',
        tela: 'OrcamentosList',
        icone: 'clipboard-text-outline',
        figura: 'orcamentos',
        quando: modulo('orcamentos'),
      },
      {
        rotulo: 'Central de operações',
        rota: 'CentralOperacoes',
        icone: 'monitor-dashboard',
        quando: modulo('os', 'agenda'),
      },
      { rotulo: 'Minha jornada', rota: 'MinhaJornada', icone: 'routes', quando: ({ tecnico }) => tecnico },
      { rotulo: 'Agenda', rota: 'Agenda', icone: 'calendar', figura: 'agenda' },
      { rotulo: 'Meu Site', rota: 'MeuSite', icone: 'web' },
      {
        rotulo: 'Clientes',
        rota: 'Clientes',
        icone: 'account-multiple-outline',
        figura: 'clientes',
        quando: modulo('clientes'),
      },
    ],
  },
  {
    titulo: 'GESTÃO',
    entradas: [
      {
        rotulo: 'Gestão de Equipe',
        rota: 'GestaoEquipe',
        icone: 'account-group-outline',
        figura: 'gestao_equipe',
        quando: emEquipe,
      },
      {
        rotulo: 'Pipeline CRM',
        rota: 'Pipeline',
        tela: 'PipelineList',
        icone: 'chart-timeline-variant',
        figura: 'pipeline_crm',
      },
      { rotulo: 'Compras', rota: 'Compras', tela: 'ComprasList', icone: 'cart-outline', figura: 'compras' },
      { rotulo: 'Projetos 2D/3D', rota: 'Projetos', tela: 'ProjetosList', icone: 'ruler-square', figura: 'projetos' },
      {
        rotulo: 'Recibos',
        rota: 'Recibos',
        tela: 'RecibosList',
        icone: 'receipt-text',
        figura: 'recibos',
        quando: modulo('recibos'),
      },
      { rotulo: 'Garantias', rota: 'Garantias', icone: 'shield-check-outline', figura: 'garantias' },
      {
        rotulo: 'Financeiro',
        rota: 'Relatorios',
        icone: 'cash',
        figura: 'financeiro',
        quando: modulo('relatorios'),
      },
      { rotulo: 'Comissões', rota: 'Comissoes', icone: 'trending-up', figura: 'comissoes_novo' },
    ],
  },
  {
    titulo: 'BROVELABOOK',
    entradas: [
      {
        rotulo: 'Publicações',
        rota: 'Feed',
        tela: 'FeedList',
        icone: 'post-outline',
        figura: 'feed_rede',
        quando: naRede,
      },
      {
        rotulo: 'Mensagens',
        rota: 'Feed',
        tela: 'ChatList',
        icone: 'comment-text-outline',
        figura: 'mensagens',
        quando: naRede,
      },
    ],
  },
  {
    titulo: 'FERRAMENTAS',
    entradas: [
      { rotulo: 'Assistente IA', rota: 'IaAssistente', icone: 'robot-outline', figura: 'assistente_ia' },
      { rotulo: 'Ferramentas Técnicas', rota: 'Ferramentas', icone: 'cog-outline', figura: 'ferramentas_novo' },
      { rotulo: 'Central de ajuda', rota: 'AjudaCentral', icone: 'help-circle-outline' },
    ],
  },
  {
    titulo: 'CADASTROS',
    entradas: [
      {
        rotulo: 'Produtos/Serviços',
        rota: 'Catalogo',
        icone: 'package-variant-closed',
        figura: 'catalogo',
        quando: modulo('catalogo'),
      },
      { rotulo: 'Usuários', rota: 'Usuarios', icone: 'shield-account-outline', quando: emEquipe },
    ],
  },
  {
    titulo: 'CONFIGURAÇÕES',
    entradas: [{ rotulo: 'Dados da empresa', rota: 'EmpresaConfig', icone: 'domain' }],
  },
  {
    titulo: 'PLATAFORMA',
    cor: '#0891b2',
    entradas: [
      {
        rotulo: 'Painel Dev',
        rota: 'DevPanel',
        tela: 'DevDashboard',
        icone: 'tools',
        quando: ({ podePlataforma }) => podePlataforma('painel_dev'),
      },
    ],
  },
  {
    titulo: 'AFILIADOS',
    cor: '#f97316',
    entradas: [
      {
        rotulo: 'Meu Painel de Afiliado',
        rota: 'AfiliadoPanel',
        icone: 'handshake-outline',
        figura: 'afiliado',
        quando: ({ isAfiliado }) => isAfiliado,
      },
    ],
  },
  {
    titulo: 'ADMINISTRADOR',
    cor: '#d97706',
    entradas: [
      {
        rotulo: 'Gerenciar Taxas do Cartão',
        rota: 'Orcamentos',
        tela: 'TaxasAdmin',
        icone: 'lock-check-outline',
        atalho: true,
        quando: ({ isAdmin }) => isAdmin,
      },
    ],
  },
  {
    titulo: 'SISTEMA',
    entradas: [{ rotulo: 'Notificações', rota: 'Notificacoes', icone: 'bell-outline' }],
  },
];

export type EntradaDaConta = Entrada & { separada?: boolean };

export const MENU_CONTA: EntradaDaConta[] = [
  { rotulo: 'Minha conta', rota: 'Perfil', icone: 'account-circle-outline' },
  {
    rotulo: 'Configurações',
    rota: 'ConfigOperacao',
    icone: 'cog-outline',
    quando: ({ podeAlterarOperacao }) => podeAlterarOperacao,
  },
  { rotulo: 'Segurança', rota: 'Seguranca', icone: 'shield-lock-outline' },
  { rotulo: 'Novidades', rota: 'Novidades', icone: 'bullhorn-outline', separada: true },
  { rotulo: 'Ideias e problemas', rota: 'Ideias', icone: 'message-text-outline' },
  { rotulo: 'Central de ajuda', rota: 'AjudaCentral', icone: 'help-circle-outline' },
];

const visivel = (situacao: Situacao) => (entrada: Entrada) => entrada.quando?.(situacao) ?? true;

/** The menu as this user sees it: a section without entries is left out. */
export const secoesVisiveis = (situacao: Situacao): Secao[] =>
  SECOES_MENU.map((secao) => ({ ...secao, entradas: secao.entradas.filter(visivel(situacao)) })).filter(
    ({ entradas }) => entradas.length > 0,
  );

export const contaVisivel = (situacao: Situacao) => MENU_CONTA.filter(visivel(situacao));
