export const PDF_LAYOUT_BLOCKS: readonly string[] = [
  'header',
  'faixa_orcamento',
  'cliente',
  'servicos',
  'materiais',
  'totais',
  'condicoes_garantia',
  'anotacoes',
  'actions',
  'footer_assinatura',
];

const nenhum = <T>() => null as T | null;

/** How a quote's documents look. */
export const PDF_LAYOUT_DEFAULT = {
  template: 'classic',
  order: PDF_LAYOUT_BLOCKS,
  hidden: [] as readonly string[],
  pdf_logo_posicao: 'left',
  pdf_header_mostrar_cnpj: true,
  pdf_header_mostrar_endereco: false,
  pdf_header_mostrar_whatsapp: true,
  pdf_header_mostrar_email: true,
  pdf_header_mostrar_instagram: false,
  pdf_header_mostrar_facebook: false,
  pdf_header_mostrar_youtube: false,
  pdf_mostrar_documento_cliente: true,
  pdf_mostrar_endereco_cliente: true,
  pdf_mostrar_email_cliente: true,
  pdf_mostrar_assinatura: true,
  pdf_mostrar_botao_whatsapp: true,
  pdf_modo_formal: false,
  pdf_show_logo: true,
  pdf_show_internal_notes: false,
  pdf_mostrar_preco_unitario: true,
  pdf_mostrar_numero_item: true,
  pdf_servico_mostrar_preco: true,
  pdf_servico_mostrar_subtotal: true,
  pdf_servico_mostrar_detalhes: true,
  pdf_produto_mostrar_lista: true,
  pdf_produto_mostrar_preco: true,
  pdf_produto_mostrar_subtotal: true,
  pdf_produto_mostrar_detalhes: true,
  cor_primaria: nenhum<string>(),
  pdf_font_size_empresa: 18,
  pdf_font_size_titulo: 12,
  pdf_font_size_item: 11,
  pdf_font_size_preco: 11,
  pdf_font_family: 'sans',
  pdf_font_family_titulo: 'sans',
  pdf_font_family_corpo: 'sans',
  pdf_cor_destaque: '#00B7C2',
  pdf_show_dados_pagamento: true,
  pdf_show_qrcode_pix: true,
  pdf_rodape_modo: 'basico',
  pdf_rodape_logo: false,
  pdf_rodape_logo_lado: 'esquerda',
  banner_ativo: false,
  link_layout: 'cartoes',
  banner_modo: 'faixa',
  banner_titulo: nenhum<string>(),
  banner_subtitulo: nenhum<string>(),
  banner_anos: nenhum<number>(),
  banner_servicos: nenhum<number>(),
  banner_certificacoes: nenhum<string>(),
  banner_imagem_url: nenhum<string>(),
};

type Completo = typeof PDF_LAYOUT_DEFAULT;
/** A stored layout may lack any key. */
export type Layout = Partial<Completo>;
export type ChaveDeTipo<T> = { [K in keyof Completo]: Completo[K] extends T ? K : never }[keyof Completo];
export type Interruptor = ChaveDeTipo<boolean>;

const SO_QUANDO_LIGADOS: readonly Interruptor[] = ['pdf_show_internal_notes', 'pdf_modo_formal', 'pdf_rodape_logo'];

/** The one reading of a switch, for the document and for the controls. */
export const ligado = (layout: Layout | undefined, chave: Interruptor) =>
  SO_QUANDO_LIGADOS.includes(chave) ? layout?.[chave] === true : layout?.[chave] !== false;

export const oculto = (layout: Layout | undefined, bloco: string) => layout?.hidden?.includes(bloco) ?? false;

/** Blocks that a switch mirrors: the block is hidden exactly when its switch is off. */
export const GEMEO_DO_BLOCO: Readonly<Record<string, Interruptor>> = { footer_assinatura: 'pdf_mostrar_assinatura' };
const GEMEOS = Object.entries(GEMEO_DO_BLOCO);

function mostrarBloco(layout: Layout, bloco: string, visivel: boolean): Layout {
  const gemeo = GEMEO_DO_BLOCO[bloco];
  const jaEsta = oculto(layout, bloco) !== visivel;
  if (jaEsta && (!gemeo || ligado(layout, gemeo) === visivel)) return layout;
  const antes = layout.hidden ?? [];
  const hidden = jaEsta ? antes : visivel ? antes.filter((outro) => outro !== bloco) : [...antes, bloco];
  return { ...layout, hidden, ...(gemeo && { [gemeo]: visivel }) };
}

export const normalizarGemeos = (layout: Layout) =>
  GEMEOS.reduce((l, [bloco, gemeo]) => mostrarBloco(l, bloco, ligado(l, gemeo) && !oculto(l, bloco)), layout);

export const alinharGemeos = (layout: Layout, mudanca: Layout) =>
  GEMEOS.reduce((l, [bloco, gemeo]) => (gemeo in mudanca ? mostrarBloco(l, bloco, ligado(l, gemeo)) : l), layout);

export const alternarBloco = (layout: Layout, bloco: string) => mostrarBloco(layout, bloco, oculto(layout, bloco));

export const ordemDosBlocos = (ordem: unknown): readonly string[] =>
  Array.isArray(ordem) && ordem.length > 0 ? ordem : PDF_LAYOUT_BLOCKS;
