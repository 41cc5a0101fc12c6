/*
 * Cuts triangles along the six planes of a box, keeping what lies inside or outside it. Each
 * triangle passes through the planes as a polygon that may gain corners, and is split into
 * triangles again on output.
 */
import { arestas, noAnel } from '@/engenharia/geometria/poligono';

type Vertice = [number, number, number];
type Canto = { x: number; y: number; z: number };

/** A box is at least 1 in each direction. */
export function caixa(box: { min?: Canto | null; max?: Canto | null } | null | undefined) {
  const { min, max } = box ?? {};
  if (!min || !max) return false;
  return (['x', 'y', 'z'] as const).every(
    (eixo) => Number.isFinite(min[eixo]) && Number.isFinite(max[eixo]) && max[eixo] - min[eixo] >= 1,
  );
}

/** The part of the polygon where `d` is not negative. */
const recortar = (poligono: Vertice[], d: (v: Vertice) => number) =>
  arestas(poligono).flatMap(([p, q]) => {
    const [dp, dq] = [d(p), d(q)];
    // The small tolerance keeps corners that rounding has put just behind the plane.
    const vertices = dp >= -1e-7 ? [p] : [];
    // The crossing point follows from the distances: with `dp` = 2 and `dq` = -3 it lies 2/5 of
    // the way from p to q.
    const entre = (eixo: 0 | 1 | 2) => p[eixo] + ((q[eixo] - p[eixo]) * dp) / (dp - dq);
    if (dp * dq < 0) vertices.push([entre(0), entre(1), entre(2)]);
    return vertices;
  });

/** What lies inside the box of the triangles (nine numbers each), or with `inverter` what lies outside. */
export function recortarCaixa(
  triangulos: ArrayLike<number>,
  { min, max }: { min: Readonly<Vertice>; max: Readonly<Vertice> },
  inverter = false,
) {
  const planos = ([0, 1, 2] as const).flatMap((eixo) => [
    (v: Vertice) => v[eixo] - min[eixo],
    (v: Vertice) => max[eixo] - v[eixo],
  ]);
  const saida: number[] = [];
  const emitir = (poligono: Vertice[]) => {
    // A fan from the first corner works because a cut triangle stays convex. With fewer than three
    // corners nothing is written.
    for (let i = 1; i < poligono.length - 1; i++)
      saida.push(...noAnel(poligono, 0), ...noAnel(poligono, i), ...noAnel(poligono, i + 1));
  };
  const vertice = (i: number) => [triangulos[i], triangulos[i + 1], triangulos[i + 2]] as Vertice;
  for (let i = 0; i + 9 <= triangulos.length; i += 9) {
    let poligono = [vertice(i), vertice(i + 3), vertice(i + 6)];
    for (const plano of planos) {
      // Each plane gives off what it cuts away and passes on the rest, so the outside pieces do
      // not overlap.
      if (inverter) emitir(recortar(poligono, (v) => -plano(v)));
      poligono = recortar(poligono, plano);
    }
    if (!inverter) emitir(poligono);
  }
  return Float64Array.from(saida);
}
