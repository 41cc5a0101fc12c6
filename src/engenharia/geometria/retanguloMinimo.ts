/*
 * Finds the smallest rectangle by building the convex hull from two half chains and trying one
 * rectangle along each hull edge, because a smallest one has a side on such an edge.
 */
import { arestas, caixaDe, cruz, direcao, dist, dot, graus, noAnel, normal, type Par, sub } from './poligono';

/** `w` runs along `ang`, which lies above −45° and at most at 45°. */
export type Retangulo = { area: number; cx: number; cy: number; w: number; h: number; ang: number };

function meioCasco(pontos: Par[]) {
  const cadeia: Par[] = [];
  for (const p of pontos) {
    // Popping at zero too removes duplicates and points on a straight run, so points on one line
    // leave a hull of at most two.
    while (cadeia.length >= 2 && cruz(sub(noAnel(cadeia, -1), noAnel(cadeia, -2)), sub(p, noAnel(cadeia, -2))) <= 0) {
      cadeia.pop();
    }
    cadeia.push(p);
  }
  // The other half starts with this last point.
  return cadeia.slice(0, -1);
}

/** The smallest turned rectangle that covers the points; null when they lie on one line. */
export function retanguloMinimo(pts: readonly Par[]): Retangulo | null {
  const ordenados = [...pts].sort((a, b) => a[0] - b[0] || a[1] - b[1]);
  const casco = [...meioCasco(ordenados), ...meioCasco(ordenados.reverse())];
  if (casco.length < 3) return null;

  let melhor: Retangulo | null = null;
  for (const [a, b] of arestas(casco)) {
    if (dist(a, b) < 1e-6) continue;
    const d = direcao(a, b);
    const n = normal(d);
    const { x0, x1, y0, y1 } = caixaDe(casco.map((p) => [dot(p, d), dot(p, n)]));
    const [w, h, u, v] = [x1 - x0, y1 - y0, (x0 + x1) / 2, (y0 + y1) / 2];
    if (melhor && w * h >= melhor.area - 1e-6) continue;
    melhor = {
      area: w * h,
      cx: d[0] * u + n[0] * v,
      cy: d[1] * u + n[1] * v,
      w,
      h,
      ang: graus(Math.atan2(d[1], d[0])),
    };
  }
  // Each quarter turn swaps the sides and keeps the rectangle: 135° becomes 45°, and −45° becomes
  // 45°.
  while (melhor && (melhor.ang > 45 || melhor.ang <= -45)) {
    melhor = { ...melhor, w: melhor.h, h: melhor.w, ang: melhor.ang - Math.sign(melhor.ang) * 90 };
  }
  return melhor;
}
