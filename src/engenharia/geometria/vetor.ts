/** A point or direction of the plan as walls speak it: centimetres, y downwards. */
export type Ponto = { x: number; y: number };

export const menos = (a: Ponto, b: Ponto): Ponto => ({ x: a.x - b.x, y: a.y - b.y });
/** The point `t` times the direction `d` away from `p`. */
export const aoLongo = (p: Ponto, d: Ponto, t: number): Ponto => ({ x: p.x + d.x * t, y: p.y + d.y * t });
export const produtoEscalar = (a: Ponto, b: Ponto) => a.x * b.x + a.y * b.y;
export const vetorial = (a: Ponto, b: Ponto) => a.x * b.y - a.y * b.x;
export const norma = (a: Ponto) => Math.sqrt(a.x * a.x + a.y * a.y);
export const distancia = (a: Ponto, b: Ponto) => Math.sqrt((a.x - b.x) ** 2 + (a.y - b.y) ** 2);
export const esquerda = (d: Ponto): Ponto => ({ x: 0 - d.y, y: d.x });

/** The zero vector stays zero. */
export function unitario(a: Ponto): Ponto {
  const n = norma(a) || 1;
  return { x: a.x / n, y: a.y / n };
}
