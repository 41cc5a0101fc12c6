// A roof of one pitch over a convex or square-cornered outline. Millimetres; heights from the top of the walls.
import {
  area,
  arestas,
  avancar,
  cruz,
  dentro,
  direcao,
  dist,
  dot,
  meio,
  noAnel,
  normal,
  type Par,
  type Poligono,
  radianos,
  sub,
} from './poligono';
import { afastar, type ErroDeTelhado, inclinacaoValida, ladosDe } from './telhado/beiral';

/** Rises from the line through `o` along `u`, in the direction `n`. */
export type Agua = {
  /**
   * Index of the outline's side from which the face rises, or -1 in a square-cornered roof, whose
   * faces belong to rectangles instead.
   */
  edge: number;
  poly: Poligono;
  o: Par;
  u: Par;
  n: Par;
  slope: number;
  /**
   * Height at `o`. Without it `o` lies on the wall line, at height 0; with it `o` is on the eave,
   * below the top of the walls when there is an overhang.
   */
  eaveAt?: number;
  rect?: true;
};
export type PlanoDeTelhado = {
  kind: 'convex' | 'square';
  faces: Agua[];
  eave: Poligono;
  s: number;
  ov: number;
  gables: { edge: number; a: Par; b: Par }[];
  ridge: [number, number, number, number][];
  projected: number;
  area: number;
  rects?: number;
};
type Cobertura = Pick<PlanoDeTelhado, 'kind' | 'faces' | 'eave' | 'gables' | 'rects'>;

const MAX_CELULAS = 2500;
const beiralDe = (contorno: Poligono, ov: number) => afastar(contorno, () => ov, 1e-12);

/**
 * Accepts either winding, and collinear points too: the turns must merely not go both ways.
 */
function convexo(contorno: Poligono) {
  const giros = contorno.map((p, i) => cruz(sub(p, noAnel(contorno, i - 1)), sub(noAnel(contorno, i + 1), p)));
  return giros.every((giro) => giro > -1e-6) || giros.every((giro) => giro < 1e-6);
}

/** The part of the polygon where `f` is not positive. */
const recortar = (poly: Poligono, f: (p: Par) => number) =>
  arestas(poly).flatMap(([p, q]) => {
    // Points with `f` up to 0 stay, and a crossing edge gains the point where `f` vanishes. With
    // -2 at `p` and 6 at `q` that is a quarter of the way along, -2 / (-2 - 6).
    const [fp, fq] = [f(p), f(q)];
    const pontos = fp <= 1e-9 ? [p] : [];
    if (Math.min(fp, fq) < -1e-9 && Math.max(fp, fq) > 1e-9) pontos.push(avancar(p, sub(q, p), fp / (fp - fq)));
    return pontos;
  });

/**
 * Each face is the part of the eave where its own plane is the lowest of all sloped ones. Gable
 * sides have no plane, so their neighbours' faces run on to the eave there.
 */
function coberturaConvexa(
  contorno: Poligono,
  s: number,
  ov: number,
  oitoes: readonly number[],
): Cobertura | ErroDeTelhado {
  const lados = ladosDe(contorno);
  const inclinados = lados.filter(({ edge }) => !oitoes.includes(edge));
  if (inclinados.length < 2) return { error: 'model.err.gables' };
  const eave = beiralDe(contorno, ov);
  const faces = inclinados.flatMap(({ edge, a, u, n }): Agua[] => {
    let poly = eave;
    for (const outro of inclinados) {
      if (outro.edge === edge || poly.length < 3) continue;
      // The pitch is shared, so comparing distances from the two wall lines is the same as
      // comparing heights; the points where this side's distance is the smaller remain.
      poly = recortar(poly, (p) => dot(sub(n, outro.n), p) - (dot(n, a) - dot(outro.n, outro.a)));
    }
    return poly.length >= 3 && Math.abs(area(poly)) > 1 ? [{ edge, poly, o: a, u, n, slope: s }] : [];
  });
  // Repeated gable indices count once, and those that match no side are ignored.
  const gables = [...new Set(oitoes)].flatMap((i) => lados[i] ?? []).map(({ edge, a, b }) => ({ edge, a, b }));
  return { kind: 'convex', faces, eave, gables };
}

/** The rectangles inside a square-cornered outline that cannot grow, as two opposite corners; null when too intricate. */
function maioresRetangulos(eave: Poligono) {
  // Rounding merges coordinates that differ by arithmetic noise, which would otherwise add sliver
  // cells to the grid.
  const cortes = (eixo: 0 | 1) => [...new Set(eave.map((p) => Math.round(p[eixo] * 1e6) / 1e6))].sort((a, b) => a - b);
  const [xs, ys] = [cortes(0), cortes(1)];
  const [nx, ny] = [xs.length - 1, ys.length - 1];
  if (nx < 1 || ny < 1 || nx * ny > MAX_CELULAS) return null;
  const canto = (i: number, j: number): Par => [noAnel(xs, i), noAnel(ys, j)];
  const celulas = Array.from({ length: nx }, (_, i) =>
    Array.from({ length: ny }, (_, j) => dentro(...meio(canto(i, j), canto(i + 1, j + 1)), eave)),
  );
  // Indices outside the grid read as empty, so growth stops at its borders without further checks.
  const cheio = (i0: number, i1: number, j0: number, j1: number) => {
    for (let i = i0; i <= i1; i++) for (let j = j0; j <= j1; j++) if (!celulas[i]?.[j]) return false;
    return true;
  };

  const retangulos: [Par, Par][] = [];
  // For each range of columns, finds the unbroken runs of rows and keeps a run if no column beside
  // it is full over the same rows. An L of three cells gives two rectangles, one for each arm,
  // which overlap in the corner cell.
  for (let i0 = 0; i0 < nx; i0++) {
    for (let i1 = i0; i1 < nx; i1++) {
      for (let j0 = 0; j0 < ny; j0++) {
        if (!cheio(i0, i1, j0, j0)) continue;
        let j1 = j0;
        while (cheio(i0, i1, j1 + 1, j1 + 1)) j1++;
        const cresce = cheio(i0 - 1, i0 - 1, j0, j1) || cheio(i1 + 1, i1 + 1, j0, j1);
        if (!cresce) retangulos.push([canto(i0, j0), canto(i1 + 1, j1 + 1)]);
        j0 = j1;
      }
    }
  }
  return retangulos;
}

/** The four faces of a hip roof, each beginning with the side from which it rises. */
function quatroAguas([C0, C2]: [Par, Par]): Poligono[] {
  const [C1, C3]: [Par, Par] = [
    [C2[0], C0[1]],
    [C0[0], C2[1]],
  ];
  const [w, h] = sub(C2, C0);
  const aoLongo: Par = w >= h ? [1, 0] : [0, 1];
  // The ridge is centred and as long as the sides' difference: a 10 × 6 rectangle has one of 4,
  // its ends 3 from every nearest side, which gives all four faces the same pitch.
  const R0 = avancar(meio(C0, C2), aoLongo, -Math.abs(w - h) / 2);
  const R1 = avancar(meio(C0, C2), aoLongo, Math.abs(w - h) / 2);
  const faces =
    w >= h
      ? [
          [C0, C1, R1, R0],
          [C1, C2, R1],
          [C2, C3, R0, R1],
          [C3, C0, R0],
        ]
      : [
          [C0, C1, R0],
          [C1, C2, R1, R0],
          [C2, C3, R1],
          [C3, C0, R0, R1],
        ];
  // In a square `R0` and `R1` coincide, so the repeated point is dropped and the four-cornered
  // faces become triangles.
  return faces
    .map((face) => face.filter((p, i) => i === 0 || dist(p, noAnel(face, i - 1)) > 1e-6))
    .filter((face) => face.length >= 3);
}

function coberturaEmEsquadro(contorno: Poligono, s: number, ov: number): Cobertura | ErroDeTelhado {
  const lados = ladosDe(contorno);
  // The first side sets the local axes, so that a rotated outline can be cut into a grid parallel
  // to them; `naPlanta` turns the results back.
  const { u: X, n: Y } = noAnel(lados, 0);
  if (lados.some(({ u }) => Math.abs(cruz(u, X)) > 1e-6 && Math.abs(dot(u, X)) > 1e-6))
    return { error: 'model.err.roofshape' };
  const naPlanta = ([x, y]: Par) => avancar([X[0] * x, X[1] * x], Y, y);
  const eave = beiralDe(
    contorno.map((p) => [dot(p, X), dot(p, Y)]),
    ov,
  );
  const retangulos = maioresRetangulos(eave);
  if (!retangulos) return { error: 'model.err.roofshape' };
  // The hip roofs of overlapping rectangles are left uncut. `heightAt` takes the highest face over
  // a point, which is what joins them into one roof.
  const faces = retangulos.flatMap(quatroAguas).map((local): Agua => {
    const poly = local.map(naPlanta);
    const o = noAnel(poly, 0);
    const u = direcao(o, noAnel(poly, 1));
    return { edge: -1, poly, o, u, n: normal(u), slope: s, eaveAt: -ov * s, rect: true };
  });
  return { kind: 'square', faces, eave: eave.map(naPlanta), gables: [], rects: retangulos.length };
}

/** The edges that two faces share. */
function cumeeiras(faces: Agua[]) {
  const vezes = new Map<string, number>();
  const linhas: PlanoDeTelhado['ridge'] = [];
  for (const [a, b] of faces.flatMap(({ poly }) => arestas(poly))) {
    // Rounded and sorted ends give an edge the same key in either direction, so the opposite
    // windings of two neighbouring faces still match.
    const chave = [a, b]
      .map((p) => p.map(Math.round).join())
      .sort()
      .join('|');
    const vez = (vezes.get(chave) ?? 0) + 1;
    vezes.set(chave, vez);
    // Adding the line at the second sighting alone leaves out edges with one face, such as free
    // eaves, and avoids duplicates when a third face shares it.
    if (vez === 2) linhas.push([...a, ...b]);
  }
  return linhas;
}

function roofPlan(
  outline: Poligono,
  {
    pitch = 26.565,
    overhang = 304.8,
    gables = [],
  }: { pitch?: number; overhang?: number; gables?: readonly number[] } = {},
): PlanoDeTelhado | ErroDeTelhado {
  if (outline.length < 3) return { error: 'model.err.roofshape' };
  if (!inclinacaoValida(pitch)) return { error: 'model.err.pitch' };
  const s = Math.tan(radianos(pitch));
  // Gables reach the convex case alone; a square-cornered roof is hipped throughout and returns an
  // empty list of them.
  const cobertura = convexo(outline)
    ? coberturaConvexa(outline, s, overhang, gables)
    : coberturaEmEsquadro(outline, s, overhang);
  if ('error' in cobertura) return cobertura;
  // The plan area includes the overhang. As all faces share one pitch, a single factor turns it
  // into sloping area: the default pitch has a tangent of about 0.5, which gives about 1.118.
  const projected = Math.abs(area(cobertura.eave));
  return {
    ...cobertura,
    s,
    ov: overhang,
    ridge: cumeeiras(cobertura.faces),
    projected,
    area: projected * Math.sqrt(1 + s * s),
  };
}

/** The height of the roof's underside over a point; null outside the eave. */
function heightAt(plan: PlanoDeTelhado, p: Par) {
  const alturas = plan.faces
    .filter(({ poly }) => dentro(p[0], p[1], poly))
    .map(({ eaveAt = 0, o, n }) => eaveAt + plan.s * dot(sub(p, o), n));
  return alturas.length ? Math.max(...alturas) : null;
}

/** The face's height at p is z0 + slope × ((p − o) · n). */
const facePlane = ({ ov, s }: PlanoDeTelhado, face: Agua) => ({
  o: face.rect ? face.o : avancar(face.o, face.n, -ov),
  z0: face.eaveAt ?? -ov * s,
});

export const MotorTelhado = { roofPlan, heightAt, facePlane, area };
