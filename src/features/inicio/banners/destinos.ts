import { abrirLink } from '@/platform/abrirLink';
import type { Caminho, Navegacao } from '@/ui/navegacao/rotas';

export const COR_BOTAO = '#0e7490';

/** The screens that a banner or an article's button may name. */
export const TELAS_DESTINO: Readonly<Record<string, Caminho>> = {
  inicio: ['Home'],
  orcamentos: ['Orcamentos', { screen: 'OrcamentosList', pop: true }],
  clientes: ['Clientes', { screen: 'ClientesList', pop: true }],
  pipeline: ['Pipeline', { screen: 'PipelineList', pop: true }],
  recibos: ['Recibos', { screen: 'RecibosList', pop: true }],
  catalogo: ['Catalogo', { screen: 'CatalogoList', pop: true }],
  garantias: ['Garantias'],
  operacoes: ['CentralOperacoes'],
  jornada: ['MinhaJornada'],
  agenda: ['Agenda'],
  equipe: ['GestaoEquipe'],
  projetos: ['Projetos', { screen: 'ProjetosList', pop: true }],
  compras: ['Compras', { screen: 'ComprasList', pop: true }],
  meu_site: ['MeuSite'],
  site_pedidos: ['SitePedidos'],
  site_editor: ['SiteEditor'],
  site_paginas: ['Paginas'],
  site_banners: ['SiteBanners'],
  financeiro: ['Relatorios'],
  comissoes: ['Comissoes'],
  feed: ['Feed'],
  mensagens: ['Feed', { screen: 'ChatList', initial: false }],
  ia: ['IaAssistente'],
  ferramentas: ['Ferramentas'],
  busca: ['Busca'],
  ajuda: ['AjudaCentral'],
  novidades: ['Novidades'],
  ideias: ['Ideias'],
  seguranca: ['Seguranca'],
  empresa: ['EmpresaConfig'],
  configuracoes: ['ConfigOperacao'],
  usuarios: ['Usuarios'],
  perfil: ['Perfil'],
  notificacoes: ['Notificacoes'],
};

type Texto = string | null | undefined;

export function destinoAbre(tipo: Texto, valor: Texto) {
  if (!valor) return false;
  if (tipo === 'tela') return Object.keys(TELAS_DESTINO).includes(valor);
  return tipo === 'artigo' || (tipo === 'externo' && /^https:\/\//i.test(valor));
}

export function abrirDestino({ navigate }: Pick<Navegacao, 'navigate'>, tipo: Texto, valor: Texto) {
  if (!valor || !destinoAbre(tipo, valor)) return;
  const tela = TELAS_DESTINO[valor];
  if (tipo === 'artigo') navigate('AjudaArtigo', { slug: valor });
  else if (tipo === 'externo') abrirLink(valor);
  else if (tela) navigate(...tela);
}

/** A run of plain or bold (`b`) text, or a link. */
export type PedacoInline = { t: string; b?: true; href?: string };

const MARCAS = /\*\*([\s\S]+?)\*\*|\[([^\]]{1,120})\]\((https:\/\/[^\s)]+)\)/g;

export function pedacosInline(texto: string): PedacoInline[] {
  const pedacos: PedacoInline[] = [];
  let lido = 0;
  for (const { 0: marca, 1: negrito, 2: rotulo = '', 3: href, index } of texto.matchAll(MARCAS)) {
    pedacos.push({ t: texto.slice(lido, index) }, negrito ? { t: negrito, b: true } : { t: rotulo, href });
    lido = index + marca.length;
  }
  return [...pedacos, { t: texto.slice(lido) }].filter(({ t }) => t);
}
