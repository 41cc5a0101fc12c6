// Blocks onto sheets. Nothing can be measured before it is printed, so heights are estimated from the markup, in mm.

import type { Bloco } from '@/engenharia/documentos/entrada';
import type { Medidas } from '@/engenharia/documentos/papel';
import { soma } from '@/engenharia/motores/numeros';

export type FolhaDeTabelas = { topo?: Bloco; colunas: Bloco[][] };

export const ENTRE_COLUNAS = 6;
/** The warnings under a wide table stand side by side. */
export const COLUNAS_DE_AVISOS = 3;
/** A block's heading, and the room after it. */
const CABECA = 14;
const RESPIRO = 8;
const TABELA = /^([\s\S]*?<table[^>]*>)\s*(<thead[\s\S]*?<\/thead>)?([\s\S]*?)(<\/table>[\s\S]*)$/;

const colunasPorFolha = ({ areaW }: Medidas) => Math.max(1, Math.floor(areaW / 190));

const linhasDe = (html: string) =>
  html
    .replace(/<\/?tbody[^>]*>/g, '')
    .split('<tr')
    .slice(1)
    .map((linha) => `<tr${linha}`);
const letrasDe = (html: string) => html.replace(/<[^>]*>/g, '').replace(/&#?\w+;/g, '.').length;

/** The height of each table row, as if all columns were equally wide. */
function alturasDasLinhas(html: string, largura: number) {
  const linhas = linhasDe(html).map((linha) => {
    // For each lazy loop the phone's engine reads on to the text's end: it gets no more than the row.
    const celulas = linha.slice(0, linha.indexOf('</tr>')).matchAll(/<t[hd](\s[^>]*)?>([\s\S]*?)<\/t[hd]>/g);
    return Array.from(celulas, ([, atributos = '', conteudo = '']) => ({
      colunas: Number(/colspan="?(\d+)/.exec(atributos)?.[1] ?? 1),
      letras: letrasDe(conteudo),
    }));
  });
  const coluna = largura / Math.max(1, ...linhas.map((celulas) => soma(celulas, ({ colunas }) => colunas)));
  const altura = ({ colunas, letras }: { colunas: number; letras: number }) =>
    2 + 3.5 * Math.max(1, Math.ceil(letras / Math.max(2, Math.floor((coluna * colunas - 2) / 1.5))));
  return linhas.map((celulas) => Math.max(6, ...celulas.map(altura)));
}

function estimar(bloco: Bloco, medidas: Medidas): Bloco {
  if (bloco.largo && medidas.Wm < 420)
    throw new Error('O quadro de cargas precisa de A3 ou formato maior para manter a leitura.');
  const k = bloco.largo ? 1 : colunasPorFolha(medidas);
  const alturas = alturasDasLinhas(bloco.html, (medidas.areaW - ENTRE_COLUNAS * (k - 1)) / k);
  return alturas.length ? { ...bloco, mm: Math.max(bloco.mm, CABECA + alturas.length * Math.max(...alturas)) } : bloco;
}

function reduzir({ titulo, html, mm }: Bloco, disponivel: number): Bloco {
  const f = disponivel / (mm + RESPIRO);
  const reduzido = `<div style="transform:scale(${f.toFixed(3)});transform-origin:0 0;width:${(100 / f).toFixed(1)}%">${html}</div>`;
  return {
    titulo,
    html: `<div style="height:${Math.round(mm * f)}mm;overflow:hidden">${reduzido}</div>`,
    mm: disponivel - RESPIRO,
  };
}

/** A closer estimate of a wide block, row by row and note by note. */
const alturaImpressa = ({ html }: Bloco, { areaW }: Medidas) =>
  CABECA +
  soma(alturasDasLinhas(html, areaW), (altura) => altura) +
  4 * Math.ceil((html.split('class="nota"').length - 1) / COLUNAS_DE_AVISOS);

const AVISOS = '<div class="avisos">';

/** What stands under a table, with one piece's share of the warnings. */
function comParteDosAvisos(notas: string, i: number, pedacos: number) {
  const [antes = '', avisos = ''] = notas.split(AVISOS);
  const todos = avisos.split('</div>').slice(0, -2);
  const ate = (n: number) => Math.ceil((n * todos.length) / pedacos);
  return `${antes}${AVISOS}${todos
    .slice(ate(i), ate(i + 1))
    .map((aviso) => `${aviso}</div>`)
    .join('')}</div>`;
}

/**
 * A table too tall for a sheet goes on in pieces, each with its head and notes; anything else shrinks. Where all warnings
 * under each piece would run out of the sheet, the pieces share them.
 */
function dividir(bloco: Bloco, medidas: Medidas): Bloco[] {
  const disponivel = medidas.areaH - CABECA;
  if (bloco.mm + RESPIRO <= disponivel) return [bloco];
  const [, abertura, cabeca = '', corpo = '', notas = ''] = TABELA.exec(bloco.html) ?? [];
  const linhas = linhasDe(corpo);
  if (linhas.length < 2) return [reduzir(bloco, disponivel)];
  const altura = Math.max(3, (bloco.mm - CABECA) / linhas.length);
  const porPedaco = Math.max(1, Math.floor((disponivel - CABECA - RESPIRO) / altura));
  const quantos = Math.ceil(linhas.length / porPedaco);
  const pedaco = (i: number, embaixo: string) => {
    const parte = linhas.slice(i * porPedaco, (i + 1) * porPedaco);
    return {
      titulo: i ? `${bloco.titulo} (continuação)` : bloco.titulo,
      html: `${abertura}${cabeca}<tbody>${parte.join('')}</tbody>${embaixo}`,
      mm: CABECA + parte.length * altura,
      largo: bloco.largo,
    };
  };
  const cabem = !notas.includes(AVISOS) || alturaImpressa(pedaco(0, notas), medidas) <= medidas.areaH;
  return Array.from({ length: quantos }, (_, i) => pedaco(i, cabem ? notas : comParteDosAvisos(notas, i, quantos)));
}

export function paginar(blocos: Bloco[], medidas: Medidas): FolhaDeTabelas[] {
  const capacidade = medidas.areaH - 6;
  const ocupa = (bloco?: Bloco) => (bloco ? Math.min(capacidade, bloco.mm + RESPIRO) : 0);
  const folhas: FolhaDeTabelas[] = [];
  for (const bloco of blocos.flatMap((b) => dividir(estimar(b, medidas), medidas))) {
    if (bloco.largo) {
      folhas.push({ topo: bloco, colunas: [[]] });
      continue;
    }
    const { topo, colunas = [] } = folhas[folhas.length - 1] ?? {};
    const coluna = colunas[colunas.length - 1];
    // The top block as it prints counts too: what runs out of the sheet under it would be cut off.
    const impresso = topo ? alturaImpressa(topo, medidas) : 0;
    const naColuna = coluna && Math.max(ocupa(topo), impresso) + soma(coluna, ocupa) + ocupa(bloco) <= capacidade;
    const aoLado = coluna && colunas.length < colunasPorFolha(medidas) && impresso + bloco.mm <= medidas.areaH;
    if (naColuna) coluna.push(bloco);
    else if (aoLado) colunas.push([bloco]);
    else folhas.push({ colunas: [[bloco]] });
  }
  return folhas;
}
