import type { Par } from '@/engenharia/geometria/poligono';
import { escAtributo } from '@/ui/documentos/documento';

/** One piece of a technical drawing: millimetres on the sheet, y downwards. */
export interface ItemDeDesenho {
  /** "linha", "polilinha", "texto" or "hachura"; any other kind is drawn as a polyline */
  tipo: string;
  camada?: string;
  /** line weight */
  peso?: number;
  pts?: Par[];
  fechada?: boolean;
  tracejado?: boolean;
  escalaTracejado?: number;
  /** start of a text's baseline */
  x?: number;
  y?: number;
  texto?: string;
  altura?: number;
  bold?: boolean;
  /** degrees, clockwise on the sheet */
  rot?: number;
  /** the closed boundaries of a hatch, and the spacing of its lines */
  loops?: Par[][];
  espacamento?: number;
}

export const PESO_PADRAO = 0.18;
const TINTA = '#111827';

export const retangulo = (x: number, y: number, w: number, h: number, peso: number): ItemDeDesenho => ({
  tipo: 'polilinha',
  pts: [
    [x, y],
    [x + w, y],
    [x + w, y + h],
    [x, y + h],
  ],
  fechada: true,
  peso,
});
export const linha = (de: Par, ate: Par, peso: number): ItemDeDesenho => ({ tipo: 'linha', pts: [de, ate], peso });
export const texto = (x: number, y: number, texto: string, altura: number, bold = false): ItemDeDesenho => ({
  tipo: 'texto',
  x,
  y,
  texto,
  altura,
  bold,
});
export const naCamada = (camada: string, itens: ItemDeDesenho[]) =>
  itens.map((item): ItemDeDesenho => ({ ...item, camada }));

function textoSvg({ x = 0, y = 0, altura = 2.5, bold, rot, texto }: ItemDeDesenho) {
  const giro = rot ? ` transform="rotate(${+rot} ${+x} ${+y})"` : '';
  return `<text x="${+x}" y="${+y}" font-size="${+altura}"${bold ? ' font-weight="bold"' : ''} fill="${TINTA}"${giro}>${escAtributo(texto)}</text>`;
}

function tracoSvg({ pts = [], fechada, peso = PESO_PADRAO, tracejado, escalaTracejado = 1 }: ItemDeDesenho) {
  if (!pts.length) return '';
  const tracos = tracejado ? ` stroke-dasharray="${4 * escalaTracejado} ${2 * escalaTracejado}"` : '';
  return `<path d="M${pts.map(([x, y]) => `${+x},${+y}`).join('L')}${fechada ? 'Z' : ''}" fill="none" stroke="${TINTA}" stroke-width="${+peso}"${tracos}/>`;
}

/** The items as an SVG picture of W × H millimetres. */
export const svgItens = (itens: readonly ItemDeDesenho[], W: number, H: number) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${W}mm" height="${H}mm" viewBox="0 0 ${W} ${H}" font-family="Arial,Helvetica,sans-serif">${itens.map((item) => (item.tipo === 'texto' ? textoSvg(item) : tracoSvg(item))).join('')}</svg>`;
