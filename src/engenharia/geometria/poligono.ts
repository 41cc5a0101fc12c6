/** A point or direction as rooms and roofs speak it. */
export type Par = [number, number];
/** Closes by itself: the first point is not repeated. */
export type Poligono = Par[];
export type Caixa = { x0: number; y0: number; x1: number; y1: number };

/** The member at `i` of a ring that is not empty; `i` may run past either end. */
export const noAnel = <T>(anel: readonly T[], i: number) => anel[((i % anel.length) + anel.length) % anel.length] as T;

export const sub = (a: Par, b: Par): Par => [a[0] - b[0], a[1] - b[1]];
/** The point `t` times the direction `d` away from `p`. */
export const avancar = (p: Par, d: Par, t: number): Par => [p[0] + d[0] * t, p[1] + d[1] * t];
export const meio = (a: Par, b: Par): Par => [(a[0] + b[0]) / 2, (a[1] + b[1]) / 2];
export const dot = (a: Par, b: Par) => a[0] * b[0] + a[1] * b[1];
export const cruz = (a: Par, b: Par) => a[0] * b[1] - a[1] * b[0];
export const modulo = (a: Par) => Math.sqrt(a[0] * a[0] + a[1] * a[1]);
export const dist = (a: Par, b: Par) => Math.sqrt((a[0] - b[0]) ** 2 + (a[1] - b[1]) ** 2);
/** Turned by +90°: into a polygon of positive area. */
export const normal = (u: Par): Par => [0 - u[1], u[0]];
export const radianos = (graus: number) => (graus * Math.PI) / 180;
export const graus = (rad: number) => (rad * 180) / Math.PI;
export const limitar = (v: number, minimo: number, maximo: number) => Math.max(minimo, Math.min(maximo, v));

/** The unit direction from `a` to `b`; zero when they coincide. */
export function direcao(a: Par, b: Par): Par {
  const n = dist(a, b) || 1;
  return [(b[0] - a[0]) / n, (b[1] - a[1]) / n];
}

/** Every edge as [from, to], the closing one last. */
export const arestas = <T>(anel: readonly T[]) => anel.map((p, i): [T, T] => [p, noAnel(anel, i + 1)]);

/** Signed: positive when the polygon runs clockwise on the screen. */
export function area(poly: Poligono) {
  let soma = 0;
  for (let i = 0; i < poly.length; i++) soma += cruz(noAnel(poly, i), noAnel(poly, i + 1));
  return soma / 2;
}

export const perimetro = (poly: Poligono) => poly.reduce((s, p, i) => s + dist(p, noAnel(poly, i + 1)), 0);

/** By the even-odd rule; a point on an edge may fall either way. */
export function dentro(x: number, y: number, poly: Poligono) {
  let impar = false;
  let b = poly[poly.length - 1] as Par;
  for (const a of poly) {
    if (a[1] > y !== b[1] > y && x < ((b[0] - a[0]) * (y - a[1])) / (b[1] - a[1]) + a[0]) impar = !impar;
    b = a;
  }
  return impar;
}

export function centroide(poly: Poligono): Par {
  let soma = 0;
  let x = 0;
  let y = 0;
  for (const [a, b] of arestas(poly)) {
    const c = cruz(a, b);
    soma += c;
    x += (a[0] + b[0]) * c;
    y += (a[1] + b[1]) * c;
  }
  return Math.abs(soma) < 1e-9 ? (poly[0] ?? [0, 0]) : [x / (3 * soma), y / (3 * soma)];
}

export function caixaDe(pontos: readonly Par[]): Caixa {
  const caixa = { x0: Infinity, y0: Infinity, x1: -Infinity, y1: -Infinity };
  for (const p of pontos) {
    caixa.x0 = Math.min(caixa.x0, p[0]);
    caixa.x1 = Math.max(caixa.x1, p[0]);
    caixa.y0 = Math.min(caixa.y0, p[1]);
    caixa.y1 = Math.max(caixa.y1, p[1]);
  }
  return caixa;
}

export function distanciaAoSegmento(p: Par, a: Par, b: Par) {
  const r = sub(b, a);
  return dist(p, avancar(a, r, limitar(dot(sub(p, a), r) / (dot(r, r) || 1), 0, 1)));
}

/** The stretches [from, to] inside the polygons of the line on which the coordinate `eixo` equals `valor`. */
export function vaosNaLinha(polys: Poligono[], eixo: 0 | 1, valor: number): Par[] {
  const outro = eixo ? 0 : 1;
  const cortes = polys
    .flatMap(arestas)
    .filter(([a, b]) => a[eixo] > valor !== b[eixo] > valor)
    .map(([a, b]) => a[outro] + ((valor - a[eixo]) * (b[outro] - a[outro])) / (b[eixo] - a[eixo]))
    .sort((a, b) => a - b);
  return Array.from({ length: cortes.length >> 1 }, (_, i) => [noAnel(cortes, 2 * i), noAnel(cortes, 2 * i + 1)]);
}
