// The grid of structural axes, and the grid of a ceiling.
import {
  avancar,
  caixaDe,
  cruz,
  dist,
  graus,
  modulo,
  type Par,
  type Poligono,
  radianos,
  sub,
  vaosNaLinha,
} from './poligono';

export type SegmentoDeEixo = { x1: number; y1: number; x2: number; y2: number };
type OpcoesDeGrade = {
  x?: number;
  y?: number;
  ang?: number;
  /** how far each axis runs past the outermost ones that cross it */
  alem?: number;
  /** spacings of the numbered axes, and of the lettered ones */
  vaosX?: readonly number[];
  vaosY?: readonly number[];
};

/** Without I and O, which could be read as 1 and 0. */
export const LETRAS_EIXO = 'ABCDEFGHJKLMNPQRSTUVWXYZ';
const MAX_LINHAS_DO_FORRO = 4000;

/** A to Z, then AA, AB… */
export function rotuloLetraEixo(indice: number) {
  let rotulo = '';
  for (let i = Math.floor(indice); i >= 0; i = Math.floor(i / LETRAS_EIXO.length) - 1) {
    rotulo = LETRAS_EIXO.charAt(i % LETRAS_EIXO.length) + rotulo;
  }
  return rotulo;
}

function posicoes(vaos: readonly number[]) {
  let total = 0;
  const lista = [0];
  for (const vao of vaos) {
    total += vao;
    lista.push(total);
  }
  return { lista, total };
}

export function gerarGrade({ x = 0, y = 0, ang = 0, alem = 0, vaosX = [], vaosY = [] }: OpcoesDeGrade = {}) {
  const [cos, sen] = [Math.cos(radianos(ang)), Math.sin(radianos(ang))];
  const decimo = (v: number) => Math.round(v * 10) / 10 + 0;
  const eixo = (u1: number, v1: number, u2: number, v2: number): SegmentoDeEixo => ({
    x1: decimo(x + u1 * cos - v1 * sen),
    y1: decimo(y + u1 * sen + v1 * cos),
    x2: decimo(x + u2 * cos - v2 * sen),
    y2: decimo(y + u2 * sen + v2 * cos),
  });
  const [us, vs] = [posicoes(vaosX), posicoes(vaosY)];
  return {
    numeradas: us.lista.map((u) => eixo(u, alem, u, -vs.total - alem)),
    letradas: vs.lista.map((v) => eixo(-alem, -v, us.total + alem, -v)),
  };
}

/** `ang` is the direction of the first of the two axes. */
export function cruzamentosEixos(eixos: readonly SegmentoDeEixo[]) {
  const retas = eixos.map(({ x1, y1, x2, y2 }): [Par, Par] => [
    [x1, y1],
    [x2 - x1, y2 - y1],
  ]);
  const achados: { x: number; y: number; ang: number }[] = [];
  retas.forEach(([p, r], i) => {
    for (const [q, s] of retas.slice(i + 1)) {
      const den = cruz(r, s);
      if (Math.abs(den) < 1e-6 * (modulo(r) * modulo(s) || 1)) continue;
      const [t, u] = [cruz(sub(q, p), s) / den, cruz(sub(q, p), r) / den];
      if (Math.min(t, u) < -1e-6 || Math.max(t, u) > 1 + 1e-6) continue;
      const ponto = avancar(p, r, t);
      if (achados.some(({ x, y }) => dist([x, y], ponto) <= 1)) continue;
      achados.push({ x: ponto[0], y: ponto[1], ang: graus(Math.atan2(r[1], r[0])) });
    }
  });
  return achados;
}

/** Lines every `px` and `py`, inside the room and outside its holes. */
export function linhasGradeForro(poly: Poligono, furos: Poligono[] | null | undefined, px: number, py: number) {
  const linhas: [Par, Par][] = [];
  if (!(px > 0 && py > 0)) return linhas;
  const { x0, x1, y0, y1 } = caixaDe(poly);
  const bordas = [poly, ...(furos ?? [])];
  for (let x = x0 + px; x < x1 && linhas.length < MAX_LINHAS_DO_FORRO; x += px) {
    for (const [de, ate] of vaosNaLinha(bordas, 0, x))
      linhas.push([
        [x, de],
        [x, ate],
      ]);
  }
  for (let y = y0 + py; y < y1 && linhas.length < MAX_LINHAS_DO_FORRO; y += py) {
    for (const [de, ate] of vaosNaLinha(bordas, 1, y))
      linhas.push([
        [de, y],
        [ate, y],
      ]);
  }
  return linhas;
}
