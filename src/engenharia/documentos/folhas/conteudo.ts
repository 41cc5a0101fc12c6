// What the table sheets hold, in their order.
import { wrap } from '@/engenharia/documentos/carimbo';
import { blocosEletrica, TITULO_DA_SITUACAO, TITULO_DAS_REGRAS } from '@/engenharia/documentos/eletrica/blocos';
import type { Bloco, EntradaDoPdf, FolhaDoPdf } from '@/engenharia/documentos/entrada';
import { destaque, icone, negrito, quantidade, tabela, tabelaAreas } from '@/engenharia/documentos/marcacao';
import { letreiro, ponto, svg, traco } from '@/engenharia/documentos/svg';

export const TITULO_DAS_NOTAS = 'Notas e controle de revisões';
const COR = '#334155';

/**
 * Each name is written 8 to 10 units to the right of its mark, so moving a mark in the path means
 * moving its `x` in the object as well.
 */
const MARCAS_DE_CONDUTORES: Bloco = {
  titulo: 'Marcas de condutores na planta',
  mm: 22,
  html: svg(330, 30, [
    traco('M8,4V20M62,4V20M124,4V20M119,4H129M186,4V20M182,8L190,2', COR),
    ponto(62, 5, 2.2, 'none', COR),
    ...Object.entries({ Fase: 16, Neutro: 70, Terra: 134, Retorno: 196 }).map(([nome, x]) => letreiro(x, 15, nome, 8)),
  ]),
};

/** One table row for each line of text; null when the sheet has neither notes nor revisions. */
export function notasDaFolha({ notas, aprovacoes, revisoes }: FolhaDoPdf) {
  const textos: [string, string][] = [];
  if (notas) textos.push(['Notas gerais', notas]);
  if (aprovacoes) textos.push(['Aprovações / observações', aprovacoes]);
  for (const { n, data, desc } of revisoes ?? []) textos.push([`Revisão ${n} · ${data ?? ''}`, desc]);
  // Text is wrapped at 95 characters before it becomes rows, which makes the row count, and so the
  // height, known in advance. The first row of a text carries its reference and the rest leave
  // that cell empty.
  const linhas = textos.flatMap(([referencia, texto]) =>
    wrap(texto, 95).map((linha, i) => [negrito(i ? '' : referencia), linha]),
  );
  if (!linhas.length) return null;
  const html = tabela([{ texto: 'Referência', estilo: 'width:38mm' }, 'Descrição'], linhas);
  // The row count is returned beside the block because the caller uses it to decide whether the
  // notes fit next to the title block.
  return { linhas: linhas.length, bloco: { titulo: TITULO_DAS_NOTAS, html, mm: 16 + 6 * linhas.length } };
}

function blocosDeCalculo({ eletrica, memoriais, blocosExtras }: EntradaDoPdf) {
  const blocos = [
    // The calculation memorial lists the rules itself.
    ...blocosEletrica(eletrica).filter(({ titulo }) => !memoriais?.calculo || titulo !== TITULO_DAS_REGRAS),
    ...(blocosExtras ?? []),
    ...(eletrica ? [MARCAS_DE_CONDUTORES] : []),
  ];
  // A wide block opens a sheet: before it, the status would stand alone on one.
  const largo = blocos.findIndex((bloco) => bloco.largo);
  // The inner `splice` runs first and removes the status, which shifts the wide block one place
  // down; inserting at the old index therefore lands just after it. From status, loads, demand,
  // with `largo` at 1, comes loads, status, demand. Without a wide block the index is -1 and the
  // order stays.
  if (blocos[0]?.titulo === TITULO_DA_SITUACAO && largo > 0) blocos.splice(largo, 0, ...blocos.splice(0, 1));
  return blocos;
}

/**
 * The order here is the reading order on the sheets: calculations, notes, equipment, areas,
 * materials. `notas` is left undefined when the notes already stand on the first drawing, which
 * keeps them from appearing twice.
 */
export function blocosDasFolhas(entrada: EntradaDoPdf, notas?: Bloco): Bloco[] {
  const { legendaEquip, areas, rows } = entrada;
  const blocos = [...blocosDeCalculo(entrada), ...(notas ? [notas] : [])];
  if (legendaEquip?.length) {
    const linhas = legendaEquip.map((e) => [{ html: icone(e.icone, 13) }, e.nome, e.nums.join(', ')]);
    const html = tabela([{ texto: 'Símbolo', estilo: 'width:16mm' }, 'Descrição', 'Qtd'], linhas);
    blocos.push({ titulo: 'Legenda de equipamentos', html, mm: 16 + 6 * linhas.length });
  }
  // Like the other lists, an empty one adds no block, so no heading appears over an empty table.
  if (areas?.length)
    blocos.push({ titulo: 'Quadro de áreas', html: tabelaAreas(areas, 'qc'), mm: 18 + 5.2 * areas.length });
  if (rows?.length) {
    const html = tabela(
      [{ texto: 'Qtd', classe: 'n', estilo: 'width:20mm' }, 'Item', { texto: 'Un', estilo: 'width:16mm' }],
      rows.map(({ qtd, nome, un }) => [destaque(quantidade(qtd)), nome, un]),
    );
    blocos.push({ titulo: 'Lista de materiais', html, mm: 14 + 5.2 * rows.length });
  }
  return blocos;
}
