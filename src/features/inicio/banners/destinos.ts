import type { Caminho, RotaDePilha } from '@/ui/navegacao/rotas';

export const COR_BOTAO = '#0e7490';

/** The screens that a banner or an article's button may name. A stack alone stands for its list. */
export const TELAS_DESTINO: Readonly<Record<string, Caminho | RotaDePilha>> = {
  inicio: ['Home'],
  orcamentos: 'Orcamentos',
  clientes: 'Clientes',
  pipeline: 'Pipeline',
  recibos: 'Recibos',
  catalogo: 'Catalogo',
  garantias: ['Garantias'],
  operacoes: ['CentralOperacoes'],
  jornada: ['MinhaJornada'],
  agenda: ['Agenda'],
  equipe: ['GestaoEquipe'],
  projetos: 'Projetos',
  compras: 'Compras',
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

export type Texto = string | null | undefined;

export function destinoAbre(tipo: Texto, valor: Texto) {
  if (!valor) return false;
  if (tipo === 'tela') return Object.keys(TELAS_DESTINO).includes(valor);
  return tipo === 'artigo' || (tipo === 'externo' && /^https:\/\//i.test(valor));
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
