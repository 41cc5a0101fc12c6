// The project as a coloured report that flows over ordinary pages.
import { esc, escAtributo } from '@/ui/documentos/documento';
import { buildDiagramaUnifilarHtml } from './diagramaDeRede';
import { eletricaHtml } from './eletrica/blocos';
import type { EntradaDoPdf, LegendaDeCabo, LegendaDeEquipamento, LinhaDeMaterial } from './entrada';
import { destaque, hoje, icone, quantidade, secao, tabela, tabelaAreas } from './marcacao';
import { COR_DO_CONDUTOR as COR, svg, traco } from './svg';

/** The plan leaves room for the header on the first page; the page is measured in points. */
const estilo = (pageW: number, pageH: number) => `
@page{size:${pageW}pt ${pageH}pt;margin:24px 0}
@page:first{margin-top:0}
*{box-sizing:border-box;-webkit-print-color-adjust:exact;print-color-adjust:exact}
body{margin:0;padding:24px 24px 0;font:11px/1.35 Roboto,Arial,sans-serif;color:#0f172a}
.doc-situacao{font:bold 10px Arial,sans-serif;padding:5px 8px;margin-bottom:8px;background:#fef3c7;color:#92400e}
header{display:flex;align-items:center;gap:22px;padding:12px 16px;border:1px solid #cbd5e1;border-left:5px solid #00B7C2;border-radius:6px}
header h1{margin:0;font-size:19px;line-height:1.2;font-weight:900;overflow-wrap:anywhere}
.titulo{flex:1;color:#0f172a}
.titulo p{margin:2px 0 0;color:#64748b}
.dado{max-width:26%;font-weight:700}
.dado small{display:block;font-size:8px;letter-spacing:.6px;text-transform:uppercase;color:#64748b}
.planta{display:block;width:100%;max-height:${pageH - 150}pt;object-fit:contain;margin-top:12px;border:1px solid #e2e8f0;border-radius:6px}
h2{margin:20px 0 8px;padding-bottom:3px;border-bottom:1.5px solid #cffafe;font-size:12px;font-weight:900;letter-spacing:.4px;text-transform:uppercase;color:#0e7490;break-after:avoid}
table{width:100%;border-collapse:collapse}
tr,svg,.fotos,.legenda>div{break-inside:avoid}
tbody tr:first-child{break-after:avoid}
tbody tr:last-child{break-before:avoid}
th,td{padding:5px 8px;border-bottom:1px solid #e2e8f0;text-align:left}
th{background:#f1f5f9;color:#475569;font-size:.9em}
td{overflow-wrap:break-word}
.q{font-weight:700}
.n{text-align:right;white-space:nowrap}
.qc{font-size:8.5px}
.qc th,.qc td{padding:3px 5px;border:1px solid #cbd5e1}
.cargas th,.cargas td{padding:3px 1.5px;text-align:center}
.cargas .desc{text-align:left;min-width:64px;overflow-wrap:anywhere}
.nota{margin-top:3px;font-size:8.5px;color:#64748b}
table+.nota{break-before:avoid}
table+table{margin-top:6px}
.legenda{display:grid;grid-template-columns:1fr 1fr;gap:6px 24px}
.legenda>div{display:flex;align-items:center;gap:8px;min-height:22px}
.legenda svg,.legenda img{flex:none}
.selo{min-width:24px;max-width:45%;padding:2px 6px;border-radius:9px;background:#00B7C2;color:#fff;font-size:9px;font-weight:800;text-align:center}
.fotos{margin-bottom:8px;padding:8px 10px;border:1px solid #e2e8f0;border-radius:6px;font-weight:700}
.fotos div{display:flex;flex-wrap:wrap;gap:6px;margin-top:6px}
.fotos img{width:110px;height:110px;object-fit:cover;border-radius:4px}
footer{margin-top:22px;padding-top:6px;border-top:1px solid #e2e8f0;font-size:8.5px;color:#64748b;text-align:center;break-before:avoid}`;

/**
 * Built once when the module loads, and shared by every legend entry marked `fiacao`.
 */
const MARCAS_DE_FIACAO = svg(44, 18, [
  traco('M1,10H43', '#475569'),
  traco('M8,4V16', COR.R, 2),
  traco('M17,16V4h-4', COR.N, 2),
  traco('M26,13V3M22,3H30', COR.PE, 2),
  traco('M35,6V14', COR.retorno, 2),
]);

/**
 * A missing or empty client name shows a dash, so the box keeps its place in the header.
 */
function cabecalho({ nome, clienteNome }: EntradaDoPdf) {
  const dados = Object.entries({ Cliente: clienteNome || '—', Data: hoje(), Escala: 'ver barra gráfica' });
  return (
    `<header><div class="titulo"><h1>${esc(nome)}</h1><p>Projeto Técnico — Brovela App</p></div>` +
    `${dados.map(([rotulo, valor]) => `<div class="dado"><small>${rotulo}</small>${esc(valor)}</div>`).join('')}</header>`
  );
}

/**
 * Returns nothing when both lists are empty, so no heading is left standing without entries.
 */
function legenda(equipamentos: LegendaDeEquipamento[], cabos: LegendaDeCabo[]) {
  // A wiring entry gets the fixed picture and its own colour and dashes are ignored. Others get a
  // short line in their colour, with a dash list such as [4, 2] written as "4,2".
  const amostra = ({ cor, dash, fiacao }: LegendaDeCabo) =>
    fiacao ? MARCAS_DE_FIACAO : svg(24, 12, [traco('M1,6H23', cor, 3, { 'stroke-dasharray': dash?.join(',') })]);
  // Equipment comes before cables. The numbers of one kind share a badge, so [1, 2] reads "1, 2",
  // and cable names are given the word "Cabo" unless the entry opts out.
  const itens = [
    ...equipamentos.map(
      (e) => `<span class="selo">${esc(e.nums.join(', '))}</span>${icone(e.icone, 20)}${esc(e.nome)}`,
    ),
    ...cabos.map((cabo) => `${amostra(cabo)}${cabo.semPrefixo ? '' : 'Cabo '}${esc(cabo.nome)}`),
  ];
  return itens.length
    ? secao('Legenda Técnica', `<div class="legenda">${itens.map((item) => `<div>${item}</div>`).join('')}</div>`)
    : '';
}

/**
 * Metres and square metres are printed with the quantity, as in "2,5 m"; any other unit gives "3
 * ×" and is read from the last column.
 */
const materiais = (rows: LinhaDeMaterial[]) =>
  tabela(
    [{ texto: 'Qtd', classe: 'n', estilo: 'width:70px' }, 'Item', { texto: 'Un', estilo: 'width:40px' }],
    rows.map(({ qtd, nome, un }) => [destaque(`${quantidade(qtd)} ${un === 'm' || un === 'm²' ? un : '×'}`), nome, un]),
    '',
  );

/**
 * The shape is checked at run time, whatever the type promises: entries without a list of columns
 * or of rows are skipped, and so are tables with no rows. The filter has to come first, because
 * the mapping takes both lists for granted.
 */
const tabelasHtml = (tabelas: EntradaDoPdf['tabelas']) =>
  (Array.isArray(tabelas) ? tabelas : [])
    .filter((extra) => Array.isArray(extra?.[1]) && Array.isArray(extra[2]) && extra[2].length)
    .map(([titulo, colunas, linhas]) => {
      // `??` blanks only null and undefined, so a count of 0 is still printed.
      const comoTexto = (celulas: unknown[]) => celulas.map((celula) => String(celula ?? ''));
      return secao(titulo, tabela(comoTexto(colunas), linhas.map(comoTexto), ''));
    })
    .join('');

/** The photos of each equipment that has any, by its uid. */
export function fotosHtml(
  equipamentos: readonly { uid: string; nome?: string | null }[],
  fotos: Readonly<Record<string, readonly string[] | undefined>>,
) {
  // Follows the order of the equipment, not that of the photos. Photos whose uid belongs to no
  // equipment are not shown.
  const caixas = equipamentos.flatMap(({ uid, nome }) => {
    // The test for an array also turns away what a uid such as 'constructor' would find on the
    // object's prototype.
    const imagens = Array.isArray(fotos[uid]) ? fotos[uid].map((src) => `<img src="${escAtributo(src)}" alt="">`) : [];
    // Equipment without photos adds nothing, and if that holds for all of them the section
    // disappears, heading included.
    return imagens.length
      ? [`<div class="fotos">${esc(nome || 'Equipamento')}<div>${imagens.join('')}</div></div>`]
      : [];
  });
  return caixas.length ? secao('Fotos dos Equipamentos', caixas.join('')) : '';
}

/**
 * Puts the report together in its printed order and returns it with the style sheet made for its
 * page size. Sections without data become empty strings, so they leave neither heading nor gap.
 * Extra blocks and the photo section arrive as finished markup and are inserted as they are.
 */
export function relatorio(entrada: EntradaDoPdf) {
  const { img, rows, areas, diagramaUnifilar: rede } = entrada;
  // A size that is absent, zero or not a number falls back to upright A4, 595 × 842 points. Both
  // numbers are needed for the body as well as for the style.
  const [pageW, pageH] = [Number(entrada.pageW) || 595, Number(entrada.pageH) || 842];
  // The network diagram is given the page width less 48, the two side paddings of 24 in the body's
  // style: 595 leaves 547.
  const corpo = [
    cabecalho(entrada),
    img ? `<img class="planta" src="${escAtributo(img)}" alt="">` : '',
    legenda(entrada.legendaEquip ?? [], entrada.legendaCabos ?? []),
    rede?.nodes?.length
      ? secao('Diagrama Unifilar', buildDiagramaUnifilarHtml(rede.nodes, rede.edges ?? [], esc, pageW - 48))
      : '',
    eletricaHtml(entrada.eletrica),
    ...(entrada.blocosExtras ?? []).map(({ titulo, html }) => secao(titulo, html)),
    entrada.fotosHtml ?? '',
    rows?.length ? secao('Lista de Materiais', materiais(rows)) : '',
    areas?.length ? secao('Quadro de Áreas', tabelaAreas(areas)) : '',
    tabelasHtml(entrada.tabelas),
    `<footer>Gerado pelo módulo Projetos 2D — Brovela App · ${hoje()}</footer>`,
  ].join('');
  // The style takes the page height too, as it limits the plan on the first page: 842 gives at
  // most 692 points.
  return { estilo: estilo(pageW, pageH), corpo };
}
