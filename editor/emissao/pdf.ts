/** "Exportar PDF". */
import { PdfProjeto } from '@/engenharia/documentos/pdfProjeto';
import { postar } from '../nucleo/ponte';
import { avisar, informar } from '../ui/avisos';
import { botao, campoLista } from '../ui/campos';
import { campoDe, desativado, h } from '../ui/dom';
import { criarFolha } from '../ui/folhas';
import { abrirDadosFolha } from './carimbo';
import { ESCOLHAS_INICIAIS, type Escolhas, montarPedido } from './pedido';

/**
 * Keeps the options of the PDF and turns them into a request. The controls change this one object,
 * a copy of the initial choices that lives as long as the module, so the options survive closing
 * the sheet. Changes go through `escolher`, which also refreshes the sheet, because one choice can
 * disable others. `pedirPdf` builds the request from the object, tries it and posts it, and only
 * then closes the sheet.
 */
const escolhas = { ...ESCOLHAS_INICIAIS };

function escolher(mudanca: Partial<Escolhas>) {
  Object.assign(escolhas, mudanca);
  exportarPdf.atualizar();
}

/** The builder runs here first, so that what does not fit is said in its own words and the sheet stays open. */
export function pedirPdf() {
  try {
    const pedido = montarPedido(escolhas);
    // The HTML is not kept: an exception here leaves before anything is posted or closed.
    PdfProjeto.montarPdfProjetoHtml(pedido);
    postar({ tipo: 'pdf', ...pedido });
    exportarPdf.fechar();
    avisar('Gerando o PDF…');
  } catch (erro) {
    // Only a plain `Error`, such as the one `montarPedido` throws for an empty drawing, carries a
    // sentence for the user. A `TypeError` or another kind is a programming fault and goes on up.
    if (!(erro instanceof Error) || erro.name !== 'Error') throw erro;
    void informar('Não foi possível gerar o PDF', erro.message);
  }
}

/**
 * `foraDasFolhas` marks an option that the technical sheets do not use. While `folha` is ticked
 * its box shows unticked and disabled, but the value in `escolhas` is untouched and comes back
 * once `folha` is unticked.
 */
function marca(chave: Exclude<keyof Escolhas, 'papel' | 'escala'>, texto: string, foraDasFolhas = false) {
  const desligada = foraDasFolhas && escolhas.folha;
  const onchange = (e: Event) => escolher({ [chave]: campoDe(e).checked });
  const caixa = { id: `pdf-${chave}`, type: 'checkbox', checked: escolhas[chave] && !desligada, onchange };
  return h('label.ck', null, h('input', { ...caixa, ...desativado(desligada) }), h('span', null, texto));
}

const TAMANHOS = [
  ['a4', 'A4 (padrão)'],
  ['a3', 'A3'],
  ['a2', 'A2'],
  ['a1', 'A1'],
] as const;

/**
 * Zero stands for "Ajustar à folha": the pages then look for the first listed scale that fits the
 * paper. The choice matters only to the technical sheets, as the coloured report does not read it.
 */
const escala = () =>
  h(
    'select#pdf-escala',
    { 'aria-label': 'Escala', onchange: (e) => escolher({ escala: Number(campoDe(e).value) }) },
    [25, 0, 50, 75, 100].map((n) =>
      h('option', { value: n, selected: n === escolhas.escala }, n ? `1:${n}` : 'Ajustar à folha'),
    ),
  );

export const exportarPdf = criarFolha({
  id: 'sh-pdf',
  titulo: 'Exportar PDF',
  corpo: () => [
    campoLista('Tamanho da página', escolhas.papel, TAMANHOS, (papel) => escolher({ papel }), {
      livre: true,
      id: 'pdf-tamanho',
    }),
    marca('cotas-paredes', 'Exibir cotas/metragem das paredes'),
    marca('cotas-cabos', 'Exibir cotas/metragem dos cabos'),
    marca('fiacao-num', 'Fiação numerada no desenho (mais limpo; a legenda explica cada número)'),
    marca('cones', 'Mostrar cones de visão das câmeras (deixa o desenho mais carregado)'),
    marca('lista-materiais', 'Exibir lista de materiais'),
    marca('diagrama-unifilar', 'Exibir diagrama unifilar (dispositivos por painel/NVR)', true),
    marca(
      'folha',
      'Folha técnica em preto e branco (carimbo, moldura e escala 1:100/1:200). Desmarcada, o PDF sai igual à visão 2D, com cores',
    ),
    h('div.recuo', null, escala(), botao('Dados do carimbo', abrirDadosFolha)),
    marca('eletrica', 'Exibir quadro de cargas e diagramas elétricos (unifilar e multifilar)'),
    marca('memoriais', 'Incluir memorial descritivo e memorial de cálculo'),
    marca('fotos-equip', 'Exibir fotos dos equipamentos anexadas', true),
    h('button#pdf-gerar-btn.btn-pri', { onclick: pedirPdf }, 'Gerar PDF'),
  ],
});
