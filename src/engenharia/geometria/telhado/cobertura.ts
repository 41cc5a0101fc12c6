// A roof over any simple outline, with its boards, soffits and gables. Millimetres; heights from the top of the walls.
import {
  area,
  arestas,
  avancar,
  cruz,
  direcao,
  dist,
  distanciaAoSegmento,
  dot,
  graus,
  meio,
  noAnel,
  type Par,
  type Poligono,
  radianos,
  sub,
} from '@/engenharia/geometria/poligono';
import { afastar, type ErroDeTelhado, inclinacaoValida, ladosDe } from './beiral';
import { dist3, type LinhaDoEsqueleto } from './costura';
import { type FaceDoEsqueleto, faceZ, skeleton } from './esqueleto';
import type { Par3 } from './frente';

/** "none" stands still like a gable, but has no board and no gable wall. */
export type TipoDeBorda = { kind: 'pitch' | 'gable' | 'none'; pitch?: number; overhang?: number };
type Face = FaceDoEsqueleto & { slope: number; pitch: number };
type Linha = { kind: 'ridge' | 'hip' | 'valley'; a: Par3; b: Par3; len: number };
/** Its ends lie at the top of the roof boards; `board` is false when the roof has no fascia boards. */
type Testeira = { kind: 'eave' | 'rake'; edge: number; a: Par3; b: Par3; n: Par; len: number; board?: false };
/**
 * `eave` is where the roof boards end, `area` is measured on the slope, and `projected` is the
 * plan area out to the full overhang.
 */
export type Cobertura = {
  faces: Face[];
  eave: Poligono;
  top: number;
  lines: Linha[];
  gables: { edge: number; a: Par; b: Par }[];
  fascia: Testeira[];
  soffit: { edge: number; poly: Poligono; z: number }[];
  area: number;
  projected: number;
};

export const ROOF_DEFAULTS = { thickness: 100, plate: 0, fascia: 150, fasciaT: 25, soffit: true };
const PARALELAS = 1e-9;

export const emPlanta = ([x, y]: Par3): Par => [x, y];
/** How much a length grows on a slope: 1 / cos(pitch). */
const secante = (slope: number) => Math.sqrt(1 + slope * slope);

/**
 * Two edges cross when each has the other's ends clearly on opposite sides, so a mere touch
 * passes; that is also why the first and last edge, which share a corner, need no exception.
 */
function simples(poly: Poligono) {
  const separa = ([a, b]: [Par, Par], pontas: [Par, Par]) => {
    const lados = pontas.map((p) => cruz(sub(b, a), sub(p, a)));
    return Math.min(...lados) < -1e-6 && Math.max(...lados) > 1e-6;
  };
  const lados = arestas(poly);
  return !lados.some((um, i) => lados.slice(i + 2).some((outro) => separa(um, outro) && separa(outro, um)));
}

function classificar({ a, b, f }: LinhaDoEsqueleto, faces: Face[]): Linha[] {
  const [p, q] = [emPlanta(a), emPlanta(b)];
  // One edge of the outline can own several faces, so the right one must also have both ends of
  // the line within 1 mm of its border. Gables and steps own no face, and their lines are dropped.
  const toca = ({ poly }: Face) =>
    [p, q].every((ponta) => arestas(poly).some((lado) => distanciaAoSegmento(ponta, ...lado) <= 1));
  const [A, B] = f.map((edge) => faces.find((face) => face.edge === edge && toca(face)));
  if (!A || !B) return [];
  const linha = { a, b, len: dist3(a, b) };
  if (Math.abs(a[2] - b[2]) < 0.5) return [{ kind: 'ridge', ...linha }];
  const centro = B.poly.reduce<Par>((soma, ponto) => avancar(soma, ponto, 1 / B.poly.length), [0, 0]);
  const m = meio(p, q);
  // The probe steps from the line towards the middle of B, at most 50 mm. Where A's plane is the
  // higher one there, the roof follows the lower plane: A at 100 and B at 60 make a hip, the
  // reverse a valley.
  const sonda = avancar(m, direcao(m, centro), Math.min(50, dist(m, centro) / 2));
  return [{ kind: faceZ(A, sonda) > faceZ(B, sonda) ? 'hip' : 'valley', ...linha }];
}

function testeirasDe(face: Face, eave: Poligono, thickness: number): Testeira[] {
  const beirais = ladosDe(eave);
  // The thickness is measured square to the slope, so upright it grows: 100 at 45° becomes about
  // 141.
  const noTopo = (p: Par): Par3 => [...p, faceZ(face, p) + thickness * secante(face.slope)];
  return arestas(face.poly).flatMap(([p, q]): Testeira[] => {
    // A face edge belongs to an eave edge when both ends lie within 0.5 mm of it and it covers at
    // least 1 mm along it, which rules out contact at a mere point.
    const beiral = beirais.find(({ a, b, u, n }) => {
      const sobre = (v: Par) => Math.abs(dot(v, n)) <= 0.5 && dot(v, u) >= -0.5 && dot(v, u) <= dist(a, b) + 0.5;
      return sobre(sub(p, a)) && sobre(sub(q, a)) && Math.abs(dot(sub(q, p), u)) >= 1;
    });
    if (!beiral) return [];
    const [a, b] = [noTopo(p), noTopo(q)];
    return [
      { kind: Math.abs(a[2] - b[2]) < 0.5 ? 'eave' : 'rake', edge: beiral.edge, a, b, n: beiral.n, len: dist3(a, b) },
    ];
  });
}

export function roofGeometry(
  outline: Poligono,
  kinds: readonly TipoDeBorda[],
  opcoes: Partial<typeof ROOF_DEFAULTS> = {},
): Cobertura | ErroDeTelhado {
  const { thickness, plate, fascia, fasciaT, soffit } = { ...ROOF_DEFAULTS, ...opcoes };
  if (outline.length < 3) return { error: 'model.err.roofshape' };
  const lados = ladosDe(outline).map((lado) => {
    const { kind, pitch, overhang = 0 } = kinds[lado.edge] ?? { kind: 'none' };
    // The roof boards end at the back of the fascia board.
    const balanco = Math.max(0, fascia > 0 && kind !== 'none' && overhang > fasciaT ? overhang - fasciaT : overhang);
    const slope = Math.tan(radianos(pitch ?? 0));
    // The plane passes through `plate` above the wall and drops outwards: an overhang of 500 with
    // a 25 board gives 475, and at 45° the eave lies about 475 lower.
    return { ...lado, kind, pitch, overhang, balanco, slope, zBeiral: plate - balanco * slope };
  });
  const inclinados = lados.filter(({ kind }) => kind === 'pitch');
  // `every` is true for an empty list, so an outline without pitched edges gets past this and is
  // reported by the next check.
  if (!inclinados.every(({ pitch }) => inclinacaoValida(pitch))) return { error: 'model.err.pitch' };
  if (!inclinados.length) return { error: 'res.err.nopitch' };

  const eave = afastar(outline, (i) => noAnel(lados, i).balanco, PARALELAS);
  if (!simples(eave) || !(area(eave) > 0)) return { error: 'res.err.overhang' };
  // Time in the skeleton is height here: a slope of 0.5 moves an edge 2 inwards per unit of rise,
  // starting at its own eave height. Other kinds get no speed and stand still.
  const esqueleto = skeleton(
    eave,
    lados.map(({ kind, slope, zBeiral }) => (kind === 'pitch' ? { speed: 1 / slope, start: zBeiral } : {})),
  );
  if (esqueleto.error || !esqueleto.faces.length) return { error: esqueleto.error ?? 'model.err.roofshape' };
  const faces = esqueleto.faces.map((face) => ({
    ...face,
    slope: 1 / face.speed,
    pitch: graus(Math.atan(1 / face.speed)),
  }));

  // The soffit drops to the fascia's lower edge when that reaches below the boards: with 100 thick
  // boards at 45°, 141 − 150 puts it about 9 mm under the eave.
  const forros = inclinados
    .filter(({ balanco }) => soffit && balanco >= 5)
    .map(({ edge, a, b, slope, zBeiral }) => ({
      edge,
      poly: [a, b, noAnel(eave, edge + 1), noAnel(eave, edge)],
      z: zBeiral + (fascia > 0 ? Math.min(0, thickness * secante(slope) - fascia) : 0),
    }));
  return {
    faces,
    eave,
    top: esqueleto.top,
    lines: esqueleto.lines.flatMap((linha) => classificar(linha, faces)),
    gables: lados.filter(({ kind }) => kind === 'gable').map(({ edge, a, b }) => ({ edge, a, b })),
    fascia: faces
      .flatMap((face) => testeirasDe(face, eave, thickness))
      .map((t) => (fascia > 0 ? t : { ...t, board: false })),
    soffit: forros.filter(({ poly }) => Math.abs(area(poly)) >= 10_000),
    area: faces.reduce((soma, { poly, slope }) => soma + area(poly) * secante(slope), 0),
    projected: Math.abs(area(afastar(outline, (i) => noAnel(lados, i).overhang, PARALELAS))),
  };
}
