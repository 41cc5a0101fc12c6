import { somarValores } from '@/negocio/orcamentos/totais';
import { escAtributo, Html, html, type Parte } from '@/ui/documentos/documento';
import { corSegura, tamanhoSeguro } from '@/ui/documentos/seguro';
import { type ChaveDeTipo, type Layout, ligado, oculto, PDF_LAYOUT_DEFAULT } from '../layout/layout';
import { comoTemplate, type Template } from '../templates';
import { blockCliente, blockFaixa, blockHeader } from './abertura';
import { blockFotos, blockManutencao, blockProjeto2d } from './anexos';
import { blockClausulas, blockCondicoes } from './condicoes';
import { ESTILO_BASE, ESTILO_DO_TEMPLATE } from './estilos';
import { blockActions, blockAnotacoes, blockAssinaturas, blockDadosPagamento, blockVersaoOnline } from './fecho';
import { blockItens, separarItens } from './itens';
import { estiloDaPrevia, PAGINADOR } from './paginador';
import { blockFooterFixo, emFolhas } from './rodape';
import { dataDeEmissao } from './textos';
import type { Aprovacao, Cliente, Condicao, Conta, Empresa, Foto, Item, Orcamento, Projeto } from './tipos';
import { blockTotais } from './totais';

const FONTES = new Map([
  ['serif', "'Lora','Times New Roman',Georgia,serif"],
  ['mono', "'Courier New',Courier,monospace"],
  ['modern', "'Montserrat','Segoe UI',Arial,sans-serif"],
  ['elegant', "'Playfair Display',Georgia,serif"],
]);
const FONTE_DO_TEMPLATE: Partial<Record<Template, string>> = { clean: 'serif', compact: 'mono' };

const SERVICO_DE_FONTES = process.env.EXPO_PUBLIC_FONTS_URL ?? 'https://fonts.googleapis.com';
const ARQUIVOS_DE_FONTES = process.env.EXPO_PUBLIC_FONT_FILES_URL ?? 'https://fonts.gstatic.com';
const PESOS = 'ital,wght@0,400;0,600;0,700';
const FONTES_DA_REDE = `<link rel="preconnect" href="${SERVICO_DE_FONTES}"><link rel="preconnect" href="${ARQUIVOS_DE_FONTES}" crossorigin><link rel="stylesheet" href="${SERVICO_DE_FONTES}/css2?family=Montserrat:${PESOS};0,900;1,400&family=Playfair+Display:${PESOS};1,400&family=Lora:${PESOS};1,400&display=swap">`;

export const resolveFontCss = (chave?: string) => FONTES.get(chave ?? '') ?? 'Roboto,Arial,Helvetica,sans-serif';

/** The fonts and styles of a document's head. What the layout sets wins over what a template sets. */
function estilos(template: Template, layout: Layout | undefined, preview: boolean) {
  const geral = layout?.pdf_font_family ?? FONTE_DO_TEMPLATE[template];
  const titulos = layout?.pdf_font_family_titulo ?? geral;
  const corpo = layout?.pdf_font_family_corpo ?? geral;
  const daRede = [titulos, corpo].some((fonte) => fonte !== 'mono' && FONTES.has(fonte ?? ''));
  const px = (chave: ChaveDeTipo<number>, mais = 0) =>
    `font-size:${tamanhoSeguro(layout?.[chave], PDF_LAYOUT_DEFAULT[chave]) + mais}px!important`;
  const [papel, tinta, numeros] =
    template === 'elite' ? ['#0a0e1a', '#cbd5e1', '#475569'] : ['#fff', '#0f172a', '#94a3b8'];
  const destaque =
    template !== 'classic' &&
    template !== 'elite' &&
    corSegura(layout?.pdf_cor_destaque, PDF_LAYOUT_DEFAULT.pdf_cor_destaque);
  return `${daRede ? FONTES_DA_REDE : ''}<style>${ESTILO_BASE}${ESTILO_DO_TEMPLATE[template]}
body{background:${papel};color:${tinta};font-family:${resolveFontCss(corpo)}}
.section-title,.pdf-empresa,.numero{font-family:${resolveFontCss(titulos)}}
.pdf-empresa{${px('pdf_font_size_empresa')}}.section-title{${px('pdf_font_size_titulo')}}td,.item{${px('pdf_font_size_item')}}
.trow .val{${px('pdf_font_size_preco')}}.trow.total .val{${px('pdf_font_size_preco', 9)}}
${destaque ? `.pdf-cor-bg{background-color:${destaque}!important}` : ''}</style>${preview ? `<style>${estiloDaPrevia(papel, numeros)}</style>` : ''}`;
}

const somar = (itens: readonly Item[]) => somarValores(itens.map(({ total }) => total));
const bloco = (conteudo: Parte, id?: string, classes = 'bloco') =>
  html`<div class="${classes}"${id && html` id="${id}"`}>${conteudo}</div>`;
const inteiro = (conteudo: Parte, id?: string) => bloco(conteudo, id, 'bloco inteiro');
/** What closes the document never stands alone on a sheet: what comes before it goes along. */
const fecho = (conteudo: Parte) => bloco(conteudo, undefined, 'bloco inteiro junto');

/** A quote as one self-contained page: to be printed, or, with `preview`, to be shown as sheets. */
export function buildOrcamentoPDF(
  quote: Orcamento,
  items: readonly Item[],
  client: Cliente | null | undefined,
  company: Empresa | string,
  template = 'classic',
  conditions: readonly Condicao[] = [],
  photos: readonly Foto[] = [],
  showInternalNotes = false,
  layout?: Layout,
  approvalLink?: string | null,
  preview = false,
  clientApproval?: Aprovacao | null,
  useSellerSignature = true,
  showSlogan = false,
  bankAccount?: Conta | null,
  pixQrSvg?: string | null,
  project?: Projeto | null,
  approvalQrSvg?: string | null,
): string {
  const t = comoTemplate(template);
  const empresa = typeof company === 'string' ? { nome: company } : company;
  const { servicos, materiais } = separarItens(items);
  const mostra = (chave: string) => !oculto(layout, chave);
  const formal = ligado(layout, 'pdf_modo_formal');

  const conteudo = [
    mostra('header') && bloco(blockHeader(t, empresa, dataDeEmissao(quote), layout, showSlogan)),
    mostra('faixa_orcamento') && bloco(blockFaixa(t, quote, layout)),
    mostra('cliente') && bloco(blockCliente(t, client, quote, layout)),
    quote.tipo_servico === 'manutencao' && bloco(blockManutencao(t, quote)),
    servicos.length > 0 &&
      mostra('servicos') &&
      bloco(blockItens(t, servicos, 'Serviços', true, layout), 'sec-servicos'),
    materiais.length > 0 &&
      mostra('materiais') &&
      bloco(blockItens(t, materiais, 'Materiais e Produtos', false, layout), 'sec-materiais'),
    mostra('totais') && inteiro(blockTotais(t, quote, somar(servicos), somar(materiais), layout), 'sec-totais'),
    mostra('condicoes_garantia') && inteiro(blockCondicoes(t, quote, conditions, layout)),
    bankAccount &&
      mostra('dados_pagamento') &&
      inteiro(
        blockDadosPagamento(
          t,
          bankAccount,
          pixQrSvg,
          ligado(layout, 'pdf_show_dados_pagamento'),
          ligado(layout, 'pdf_show_qrcode_pix'),
          layout?.cor_primaria,
        ),
      ),
    (showInternalNotes || ligado(layout, 'pdf_show_internal_notes')) &&
      mostra('anotacoes') &&
      bloco(blockAnotacoes(t, quote)),
    photos.length > 0 && mostra('fotos') && bloco(blockFotos(t, photos, layout)),
    project &&
      !formal &&
      inteiro(blockProjeto2d(t, project.nome, project.snapshotDataUri, project.legendaEquip, project.legendaCabos)),
    mostra('clausulas') && inteiro(blockClausulas(t, quote, layout)),
    mostra('footer_assinatura') &&
      fecho(blockAssinaturas(t, quote, empresa, layout, clientApproval, useSellerSignature)),
    formal
      ? approvalLink && fecho(blockVersaoOnline(layout, approvalLink, approvalQrSvg))
      : mostra('actions') && fecho(blockActions(t, approvalLink, layout)),
  ];
  const rodape = blockFooterFixo(t, empresa, layout, !preview);
  const corpo = preview
    ? html`${conteudo}${rodape}<script>${new Html(PAGINADOR)}</script>`
    : emFolhas(conteudo, rodape);
  const janela = preview ? 'width=794' : 'width=device-width,initial-scale=1,maximum-scale=3';
  return `<!DOCTYPE html><html lang="pt-BR"><head><meta charset="utf-8"><meta name="viewport" content="${janela}">${estilos(t, layout, preview)}</head><body class="template-${escAtributo(template)}${preview ? ' pdf-preview-mode' : ''}">${corpo.texto}</body></html>`;
}
