// Diagrams in CSS pixels.
import { esc } from '@/ui/documentos/documento';
import { atributos } from './marcacao';

type Extras = Record<string, string | number | undefined>;

/**
 * Also the default stroke of `traco` and the fixed fill of `letreiro`, unless their `extras`
 * replace it.
 */
export const TINTA = '#0f172a';
export const COR_DO_CONDUTOR = {
  R: TINTA,
  S: '#dc2626',
  T: '#7c3aed',
  N: '#06b6d4',
  PE: '#16a34a',
  retorno: '#eab308',
};
export const NEGRITO = { 'font-weight': 'bold' };
/**
 * With this among the extras, the `x` given to `letreiro` is the middle of the text instead of its
 * start.
 */
export const CENTRADO = { 'text-anchor': 'middle' };

/** Shrinks where the page is narrower than the drawing. */
/** `topo` is where the picture begins in a drawing that goes on from another one. */
export const svg = (width: number, height: number, partes: readonly string[], topo = 0) =>
  `<svg xmlns="http://www.w3.org/2000/svg"${atributos({ width, height, viewBox: `0 ${topo} ${width} ${height}` })} font-family="Arial,Helvetica,sans-serif" style="display:block;max-width:100%;height:auto;overflow:visible">${partes.join('')}</svg>`;

/**
 * `extras` is spread last, so a key such as `stroke-width` in it replaces the default set here.
 */
export const traco = (d: string, stroke = TINTA, largura = 1, extras: Extras = {}) =>
  `<path${atributos({ d, fill: 'none', stroke, 'stroke-width': largura, ...extras })}/>`;

export const ponto = (cx: number, cy: number, r: number, fill: string, stroke?: string) =>
  `<circle${atributos({ cx, cy, r, fill, stroke })}/>`;

/**
 * No fill is set here, and SVG paints a shape without one black, so an outline needs `fill:
 * 'none'` in `extras`.
 */
export const caixa = (x: number, y: number, width: number, height: number, extras: Extras) =>
  `<rect${atributos({ x, y, width, height, ...extras })}/>`;

/**
 * `y` is the text's baseline, not its top. `texto` goes through `esc` because it lands between
 * tags as markup.
 */
export const letreiro = (x: number, y: number, texto: string | number, tamanho: number, extras: Extras = {}) =>
  `<text${atributos({ x, y, 'font-size': tamanho, fill: TINTA, ...extras })}>${esc(texto)}</text>`;
