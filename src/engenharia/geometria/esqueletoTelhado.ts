/*
 * Bridges the drawing's centimetres and the roof engine's millimetres. `telhadoGeometria`
 * multiplies the outline and the measures by ten, runs `roofGeometry` and scales the result back,
 * adding total lengths by kind of line. `alturaEm` then reads heights from the faces of such a
 * result, so the point must be in the same unit as the faces. The exported object also passes on
 * the engine's own functions, which are not converted.
 */
import { area, dentro, type Par, type Poligono } from './poligono';
import type { ErroDeTelhado } from './telhado/beiral';
import { type Cobertura, emPlanta, ROOF_DEFAULTS, roofGeometry, type TipoDeBorda } from './telhado/cobertura';
import { type FaceDoEsqueleto, faceZ, skeleton } from './telhado/esqueleto';
import type { Par3 } from './telhado/frente';

/**
 * All lengths are in centimetres.
 */
type OpcoesDeTelhado = {
  espessura?: number;
  /** height of the roof's underside over the walls' outer faces */
  respaldo?: number;
  /** height and thickness of the fascia boards; none with 0 */
  testeira?: number;
  testeiraEsp?: number;
  forroBeiral?: boolean;
};
export type GeometriaDoTelhado = Cobertura & {
  kind: 'esqueleto';
  plate: number;
  espessura: number;
  /**
   * The plan ends of every entry in `lines`, whatever its kind, as x and y of `a` and then of `b`.
   */
  ridge: [number, number, number, number][];
  comprimentos: Record<'cumeeira' | 'espigao' | 'agua' | 'beiral' | 'oitao', number>;
};

const cm = ([x, y]: Par): Par => [x / 10, y / 10];
const cm3 = ([x, y, z]: Par3): Par3 => [x / 10, y / 10, z / 10];
/**
 * Keeps the other fields, so `kind` survives for the totals.
 */
const linhaEmCm = <T extends { a: Par3; b: Par3; len: number }>(l: T): T => ({
  ...l,
  a: cm3(l.a),
  b: cm3(l.b),
  len: l.len / 10,
});

/** The roof over a building's outline, in the drawing's centimetres; one entry of `tipos` for each edge. */
function telhadoGeometria(
  contorno: Poligono,
  tipos: readonly TipoDeBorda[],
  op: OpcoesDeTelhado = {},
): GeometriaDoTelhado | ErroDeTelhado {
  const espessura = op.espessura ?? 10;
  const plate = op.respaldo ?? 0;
  // The defaults use `??`, so an explicit 0 is kept: `testeira: 0` leaves out the fascia instead
  // of falling back to 15 cm. An edge without `overhang` gets none.
  const mm = roofGeometry(
    contorno.map(([x, y]) => [x * 10, y * 10]),
    tipos.map((tipo) => ({ ...tipo, overhang: (tipo.overhang ?? 0) * 10 })),
    {
      thickness: espessura * 10,
      plate: plate * 10,
      fascia: (op.testeira ?? 15) * 10,
      fasciaT: (op.testeiraEsp ?? 2.5) * 10,
      soffit: op.forroBeiral !== false,
    },
  );
  // The error goes back as it came, so callers must rule it out before reading any geometry.
  if ('error' in mm) return mm;

  const lines = mm.lines.map(linhaEmCm);
  const fascia = mm.fascia.map(linhaEmCm);
  // Runs after the conversion, so the sums are in centimetres. A kind found in neither list totals
  // 0.
  const total = (tipo: string) =>
    [...lines, ...fascia].reduce((soma, { kind, len }) => soma + (kind === tipo ? len : 0), 0);
  return {
    kind: 'esqueleto',
    faces: mm.faces.map((face) => ({ ...face, poly: face.poly.map(cm), start: face.start / 10, c: face.c / 10 })),
    eave: mm.eave.map(cm),
    plate,
    espessura,
    top: mm.top / 10,
    lines,
    ridge: lines.map(({ a, b }) => [...emPlanta(a), ...emPlanta(b)]),
    gables: mm.gables.map(({ edge, a, b }) => ({ edge, a: cm(a), b: cm(b) })),
    fascia,
    soffit: mm.soffit.map(({ edge, poly, z }) => ({ edge, poly: poly.map(cm), z: z / 10 })),
    area: mm.area / 100,
    projected: mm.projected / 100,
    comprimentos: {
      cumeeira: total('ridge'),
      espigao: total('hip'),
      agua: total('valley'),
      beiral: total('eave'),
      oitao: total('rake'),
    },
  };
}

/** The height of the roof's underside over a point; null outside the eave. */
function alturaEm(plan: { faces: readonly FaceDoEsqueleto[] }, p: Par) {
  // Where more than one face holds the point, the highest counts.
  const alturas = plan.faces.filter(({ poly }) => dentro(p[0], p[1], poly)).map((face) => faceZ(face, p));
  return alturas.length ? Math.max(...alturas) : null;
}

export const EsqueletoTelhado = {
  skeleton,
  faceZ,
  polyArea: area,
  roofGeometry,
  ROOF_DEFAULTS,
  telhadoGeometria,
  alturaEm,
};
