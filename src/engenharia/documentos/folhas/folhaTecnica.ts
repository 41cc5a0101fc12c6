// The project as technical sheets with frame and title block: first its views, then its tables.

import { carimbo } from '@/engenharia/documentos/carimbo';
import { DocumentacaoH, LINHA_DO_TITULO } from '@/engenharia/documentos/documentacaoH';
import type { Bloco, EntradaDoPdf, PaginaDeDesenho } from '@/engenharia/documentos/entrada';
import { svgItens } from '@/engenharia/documentos/itens';
import { hoje } from '@/engenharia/documentos/marcacao';
import { itensMoldura, type Medidas } from '@/engenharia/documentos/papel';
import { esc, escAtributo } from '@/ui/documentos/documento';
import { blocosDasFolhas, notasDaFolha } from './conteudo';
import { COLUNAS_DE_AVISOS, ENTRE_COLUNAS, type FolhaDeTabelas, paginar } from './paginacao';

/** What a sheet shows, and what its title block says of it. */
type Conteudo = { html: string; titulo: string; escala: string };

/**
 * Longer notes go to the table sheets instead of beside the title block, where the box is limited
 * to the title block's height and hides what exceeds it.
 */
const MAX_LINHAS_AO_LADO_DO_CARIMBO = 14;

function estilo({ Wm, Hm, mE, m, areaW, areaH, col, rodape }: Medidas) {
  // The base size grows with the paper but not below 9: a sheet 420 mm wide gives 4 and is raised
  // to 9, so tables use 5.94pt; one of 1189 mm gives 10 and 6.60pt.
  const letra = Math.max(9, Math.round(Wm / 120));
  // Sheets have a fixed size and hide their overflow, so content that is too tall is cut instead
  // of running onto another page. The column gap and the number of warning columns are the
  // constants of the pagination module, which keeps the page in step with it.
  return `
@page{size:${Wm}mm ${Hm}mm;margin:0}
*{box-sizing:border-box;-webkit-print-color-adjust:exact;print-color-adjust:exact}
body{margin:0;position:relative;font-family:Arial,Helvetica,sans-serif;color:#0f172a}
.doc-situacao{position:absolute;top:1mm;left:28mm;z-index:1;font:bold 8px Arial,sans-serif;padding:1px 6px;background:#fef3c7;color:#92400e}
.folha{position:relative;width:${Wm}mm;height:${Hm}mm;overflow:hidden;break-after:page}
.folha>*{position:absolute}
.carimbo{right:${m}mm;bottom:${m}mm;width:${col}mm;height:${rodape}mm}
.carimbo:before{content:'';position:absolute;top:.5mm;right:.5mm;bottom:.5mm;left:.5mm;background:#fff}
.carimbo svg{position:relative;display:block;overflow:visible}
.area{left:${mE + 4}mm;top:${m + 4}mm;width:${areaW}mm;height:${areaH}mm;display:flex;flex-direction:column}
.vista{align-items:center;justify-content:center}
.vista img{flex:none;max-width:${areaW}mm;max-height:${areaH - LINHA_DO_TITULO}mm}
.vista div{margin-top:1.5mm;min-width:min-content;font-size:12pt;font-weight:bold;white-space:nowrap}
.vista small{display:block;margin-top:.4mm;padding-top:.4mm;border-top:.35mm solid;font-size:9pt;font-weight:normal}
.tabelas{font-size:${(0.66 * letra).toFixed(2)}pt}
.colunas{display:flex;gap:${ENTRE_COLUNAS}mm;min-height:0}
.colunas>div{flex:1;min-width:0;overflow:hidden}
.bloco{margin-bottom:4mm;padding:0 1px;background:#fff;break-inside:avoid}
.notas{right:${m + 184}mm;bottom:${m}mm;width:${Math.min(190, Wm - mE - m - 188)}mm;max-height:${rodape}mm;overflow:hidden;font-size:${(0.6 * letra).toFixed(2)}pt}
.notas .bloco{margin-bottom:2mm}
.bloco h3{margin:0 0 1.2mm;font-size:1.15em;letter-spacing:.1mm;text-transform:uppercase;color:#0e7490}
.qc{width:100%;table-layout:fixed;border-collapse:collapse;font-size:2.5mm;line-height:1.3}
.qc+.qc{margin-top:2mm}
.qc th,.qc td{padding:1.1mm 1.2mm;border:.2mm solid #94a3b8;text-align:left;overflow-wrap:anywhere}
.notas .qc td{padding:.8mm 1.2mm}
.qc th{background:#f1f5f9;font-size:.85em}
.qc img{display:block}
.qc .q{font-weight:bold}
.qc .n{text-align:right}
.cargas th,.cargas td{padding:1.2mm .5mm;text-align:center}
.cargas .desc{width:12%;padding-left:1mm;text-align:left}
.nota{margin-top:.9mm;font-size:.85em;color:#475569}
.avisos{margin-top:.9mm;columns:${COLUNAS_DE_AVISOS}}
.avisos .nota{margin:0 0 .9mm;break-inside:avoid}
body .memorial{column-width:150mm;column-gap:12mm;column-fill:auto}`;
}

const blocoHtml = ({ titulo, html }: Bloco) => `<div class="bloco"><h3>${esc(titulo)}</h3>${html}</div>`;

function desenho(pagina: PaginaDeDesenho, escala: number | undefined, cabe: boolean, { areaW }: Medidas): Conteudo {
  const { nome = '', tituloH, larguraCm = 0, alturaCm = 0 } = pagina;
  // A view that demands its exact scale stops the whole document when it does not fit. Any other
  // is shrunk and labelled as having no scale.
  if (pagina.estritaH && !cabe) {
    throw new Error(`A vista ${nome} não cabe na folha em 1:${escala ?? '—'}. Escolha outra escala, recorte ou papel.`);
  }
  // Centimetres in the model become millimetres on paper: 1000 cm at 1:50 is 1000 × 10 / 50 =
  // 200.0mm.
  const noPapel = (cm: number) => `${((cm * 10) / (escala ?? 1)).toFixed(1)}mm`;
  const propria = cabe ? `1:${escala}` : 'Sem escala (ajustada)';
  // A composed view refers to the scales of its parts, even when the picture itself is set at its
  // own scale.
  const texto = pagina.compostaJ ? 'Conforme vistas' : propria;
  // Without a fixed size the picture is held by the `max-width` and `max-height` of the style
  // sheet. Its height limit leaves room for the title line below.
  const tamanho = cabe ? ` style="width:${noPapel(larguraCm)};height:${noPapel(alturaCm)}"` : '';
  const html =
    `<div class="area vista"><img src="${escAtributo(pagina.img)}"${tamanho} alt="">` +
    `<div style="width:${cabe ? noPapel(larguraCm) : `${areaW}mm`}">${esc(tituloH || 'PLANTA BAIXA')} — ${esc(nome.toUpperCase())}` +
    `<small>escala ${esc(texto)}</small></div></div>`;
  return { html, titulo: `${tituloH || 'Planta baixa'} — ${nome}`, escala: texto };
}

function tabelas({ topo, colunas }: FolhaDeTabelas): Conteudo {
  // Empty columns are dropped, and since the columns share the width evenly, the remaining ones
  // widen to fill the sheet.
  const ladoALado = colunas
    .filter((coluna) => coluna.length)
    .map((coluna) => `<div>${coluna.map(blocoHtml).join('')}</div>`);
  const html = `<div class="area tabelas">${topo ? blocoHtml(topo) : ''}<div class="colunas">${ladoALado.join('')}</div></div>`;
  return { html, titulo: 'Quadros e diagramas', escala: '—' };
}

/** Throws, with a sentence for the user, when the paper is no technical format or something does not fit it. */
export function folhaTecnicaHtml(entrada: EntradaDoPdf) {
  // Sizes are in points, and the fallback is A4 landscape. It applies to 0 as well as to a missing
  // size.
  const [pageW, pageH] = [entrada.pageW || 842, entrada.pageH || 595];
  const medidas = DocumentacaoH.areaFolha(pageW, pageH);
  const folha = entrada.folha ?? {};
  const desenhos = (folha.paginas ?? []).map((pagina) => {
    // A page's own scale wins over the sheet's. The fit test and the drawing must get the same
    // resolved value, or a view could be judged at one scale and drawn at another.
    const escala = pagina.escala || folha.escala;
    return desenho(pagina, escala, DocumentacaoH.cabe({ ...pagina, escala }, pageW, pageH), medidas);
  });

  const notas = notasDaFolha(folha);
  const [primeiro] = desenhos;
  // The notes go beside the title block when there is a drawing to carry them, the sheet is at
  // least 420 mm wide and they have at most 14 rows. Failing one of these, they become an ordinary
  // table block.
  const aoLadoDoCarimbo = notas && primeiro && medidas.Wm >= 420 && notas.linhas <= MAX_LINHAS_AO_LADO_DO_CARIMBO;
  // This changes the object held in `desenhos`, so it has to happen before the sheets are built
  // from `conteudos`.
  if (aoLadoDoCarimbo) primeiro.html += `<div class="notas">${blocoHtml(notas.bloco)}</div>`;
  // All contents are gathered before any title block is drawn, because each one states its number
  // and the total number of sheets.
  const conteudos = [
    ...desenhos,
    ...paginar(blocosDasFolhas(entrada, aoLadoDoCarimbo ? undefined : notas?.bloco), medidas).map(tabelas),
  ];

  // The sheet's own fields come first; the project and client names fill in where the sheet leaves
  // its project or owner empty.
  const dados = {
    ...folha,
    projeto: folha.projeto || entrada.nome,
    proprietario: folha.proprietario || entrada.clienteNome || '',
  };
  // The frame depends on the paper alone, so it is rendered once and repeated on the sheets.
  const moldura = svgItens(itensMoldura(medidas), medidas.Wm, medidas.Hm);
  const folhas = conteudos.map(({ html, titulo, escala }, i) => {
    const { items, W, H } = carimbo(dados, titulo, i + 1, conteudos.length, escala, hoje());
    return `<section class="folha">${moldura}${html}<div class="carimbo">${svgItens(items, W, H)}</div></section>`;
  });
  return { estilo: estilo(medidas), corpo: folhas.join('') };
}
