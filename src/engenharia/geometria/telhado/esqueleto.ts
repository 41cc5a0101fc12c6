// The weighted straight skeleton: every edge moves inwards at its own speed from its own start, and the area that it
// sweeps is its face. Time stands for height.
import {
  arestas,
  avancar,
  caixaDe,
  cruz,
  direcao,
  dist,
  dot,
  modulo,
  noAnel,
  normal,
  type Par,
  type Poligono,
  sub,
} from '@/engenharia/geometria/poligono';
import { costurarFaces, costurarLinhas, type LinhaDoEsqueleto, type Traco } from './costura';
import { type Borda, type Canto, type Ciclo, limparFrente, type Rastro } from './frente';

/** `speed` is the distance moved per unit of height; an edge of speed 0 rises upright. */
export type Marcha = { speed?: number; start?: number };
export type FaceDoEsqueleto = Omit<Borda, 'orig'> & { edge: number; poly: Poligono };
type Esqueleto = {
  faces: FaceDoEsqueleto[];
  lines: LinhaDoEsqueleto[];
  top: number;
  error?: 'res.err.shape' | 'res.err.nopitch';
};
/**
 * `v` is how far the corner moves per unit of height, `chega` the edge that ends at it; `e` is the
 * edge that starts there.
 */
type CantoMovel = Canto & { v: Par; chega: Borda };

const MAX_EVENTOS = 20_000;

/**
 * The distance inwards from the edge over its speed: 100 inside at speed 2 is 50 above the start.
 * The speed must not be 0, which holds for the faces built here.
 */
export const faceZ = (face: Pick<FaceDoEsqueleto, 'start' | 'n' | 'c' | 'speed'>, p: Par) =>
  face.start + (dot(face.n, p) - face.c) / face.speed;

/** Without edges too short to count, and with straight runs of one kind as one edge. */
function pontosUteis(poly: Poligono, specs: readonly Marcha[], eps: number) {
  // `orig` keeps the index in the caller's outline after short edges are dropped; a negative or
  // NaN speed counts as 0, and so does a start that is not finite.
  const pontos = arestas(poly).flatMap(([p, q], orig) => {
    const { speed = 0, start = 0 } = specs[orig] ?? {};
    return dist(p, q) > eps
      ? [{ p, orig, speed: Math.max(speed || 0, 0), start: Number.isFinite(start) ? start : 0 }]
      : [];
  });
  // Dropping the corner lets the edge before it run on, so the whole run carries that edge's
  // index. At least three corners stay.
  while (pontos.length > 3) {
    const i = pontos.findIndex(({ p, speed, start }, k) => {
      const anterior = noAnel(pontos, k - 1);
      const [a, b] = [sub(p, anterior.p), sub(noAnel(pontos, k + 1).p, p)];
      const reto = Math.abs(cruz(a, b)) <= 1e-9 * modulo(a) * modulo(b) && dot(a, b) > 0;
      return reto && speed === anterior.speed && Math.abs(start - anterior.start) < 1e-9;
    });
    if (i < 0) break;
    pontos.splice(i, 1);
  }
  return pontos;
}

const reta = (p: Par, u: Par) => ({ u, n: normal(u), c: dot(normal(u), p) });

/**
 * Collinear edges that move differently drift apart: a step that never moves keeps the front closed between them.
 * `avanco` is positive when the edge that arrives runs ahead, and 0 when the two stay together.
 */
function comDegraus(ciclo: Ciclo, avanco: (chega: Borda, sai: Borda) => number): Ciclo {
  return ciclo.flatMap((canto, i) => {
    const chega = noAnel(ciclo, i - 1).e;
    const sai = canto.e;
    const colineares = Math.abs(cruz(chega.u, sai.u)) < 1e-9 && dot(chega.u, sai.u) > 0;
    const sentido = colineares ? Math.sign(avanco(chega, sai)) : 0;
    if (!sentido) return [canto];
    // The step starts with no length at the shared corner and points outwards when the arriving
    // edge leads, inwards when the leaving one does.
    const degrau = { ...reta(canto.p, avancar([0, 0], chega.n, -sentido)), speed: 0, start: Infinity, orig: -1 };
    return [{ p: canto.p, e: degrau }, canto];
  });
}

function primeiroCiclo(pontos: ReturnType<typeof pontosUteis>) {
  const cantos = arestas(pontos).map(([{ p, ...marcha }, proximo]) => ({
    p,
    e: { ...marcha, ...reta(p, direcao(p, proximo.p)) },
  }));
  // The faster edge leads; at equal speeds the one that starts earlier does: starts 0 and 50 give
  // +50.
  return comDegraus(cantos, (chega, sai) => chega.speed - sai.speed || sai.start - chega.start);
}

function velocidade(A: Borda, a: number, B: Borda, b: number): Par {
  const den = cruz(A.n, B.n);
  // Solves for the one motion that keeps the corner on both moving lines: normals (0, 1) and (−1,
  // 0) at speeds 1 and 2 give (−2, 1).
  if (Math.abs(den) > 1e-9) return [(a * B.n[1] - b * A.n[1]) / den, (b * A.n[0] - a * B.n[0]) / den];
  return avancar([0, 0], A.n, dot(A.n, B.n) > 0 ? (a + b) / 2 : 0);
}

/** How much higher the next edge vanishes, or the next reflex corner reaches an edge. */
function ateOProximoChoque(ciclo: CantoMovel[], marcha: (e: Borda) => number, eps: number) {
  let menor = Infinity;
  const lados = arestas(ciclo);
  for (const [q, r] of lados) {
    // The rate at which the edge grows; 100 long at −2, it vanishes after 50.
    const taxa = dot(q.e.u, sub(r.v, q.v));
    if (taxa < -1e-12) menor = Math.min(menor, Math.max(0, dot(q.e.u, sub(r.p, q.p))) / -taxa);
  }
  for (const R of ciclo.filter(({ chega, e }) => cruz(chega.u, e.u) <= -1e-9)) {
    for (const [q, r] of lados) {
      const d = dot(q.e.n, sub(R.p, q.p));
      const taxa = dot(q.e.n, R.v) - marcha(q.e);
      // The two edges that meet at the corner are skipped, and a hit counts only if it falls
      // between the edge's ends as they stand at that moment, since these move too.
      if (q === R || r === R || d <= eps || taxa >= -1e-12 || d / -taxa >= menor) continue;
      const aoLongo = ({ p, v }: CantoMovel) => dot(q.e.u, avancar(p, v, d / -taxa));
      if (aoLongo(R) > aoLongo(q) - eps && aoLongo(R) < aoLongo(r) + eps) menor = d / -taxa;
    }
  }
  return menor;
}

/** The polygon is simple and of positive area, with one spec for each edge. Any unit of length serves. */
export function skeleton(poly: Poligono, specs: readonly Marcha[], opts: { eps?: number } = {}): Esqueleto {
  const { x0, x1, y0, y1 } = caixaDe(poly);
  const escala = Math.max(1, x1 - x0, y1 - y0);
  const eps = opts.eps ?? 1e-7 * escala;
  const pontos = pontosUteis(poly, specs, eps);
  const partidas = pontos.filter(({ speed }) => speed > 0).map(({ start }) => start);
  if (pontos.length < 3) return { faces: [], lines: [], top: 0, error: 'res.err.shape' };
  if (!partidas.length) return { faces: [], lines: [], top: 0, error: 'res.err.nopitch' };

  let T = Math.min(...partidas);
  const pedacos = new Map<Borda, [Par, Par][]>();
  const tracos: Traco[] = [];
  const rastro: Rastro = {
    eps,
    escala,
    // `T` is read at each call, so which edges move depends on the current height.
    move: (e) => e.speed > 0 && T >= e.start - 1e-9 * escala,
    pedaco(e, a, b) {
      if (e.speed > 0 && dist(a, b) > eps) pedacos.set(e, [...(pedacos.get(e) ?? []), [a, b]]);
    },
    cumeeira(A, B, a, b) {
      if (dist(a, b) > eps) tracos.push({ A, B, a: [...a, T], b: [...b, T] });
    },
  };
  const marcha = (e: Borda) => (rastro.move(e) ? e.speed : 0);
  const subir = ({ p, v, e, chega }: CantoMovel, altura: number): Canto => {
    const destino = avancar(p, v, altura);
    const moveis = dist(p, destino) > eps ? [chega, e].filter(rastro.move) : [];
    // The path of a corner borders both faces beside it, so it is added to each one that moves.
    for (const borda of moveis) rastro.pedaco(borda, p, destino);
    if (moveis.length) tracos.push({ A: chega, B: e, a: [...p, T], b: [...destino, T + altura] });
    return { p: destino, e };
  };

  const iniciadas = new Set<Borda>();
  let ciclos = [primeiroCiclo(pontos)];
  for (let evento = 0; evento < MAX_EVENTOS && ciclos.length; evento++) {
    // An edge adds its own line to its face once, at the height where it starts to move, as it
    // lies then.
    const novas = ciclos.flatMap(arestas).filter(([{ e }]) => rastro.move(e) && !iniciadas.has(e));
    for (const [{ p, e }, proximo] of novas) {
      rastro.pedaco(e, p, proximo.p);
      iniciadas.add(e);
    }
    const moveis = ciclos.map((ciclo) =>
      ciclo.map(({ p, e }, i): CantoMovel => {
        const chega = noAnel(ciclo, i - 1).e;
        return { p, e, chega, v: velocidade(chega, marcha(chega), e, marcha(e)) };
      }),
    );
    const altura = Math.min(
      ...partidas.filter((start) => start > T + 1e-9 * escala).map((start) => start - T),
      ...moveis.map((ciclo) => ateOProximoChoque(ciclo, marcha, eps)),
    );
    // Nothing will start or meet any more, so the front would rise for ever.
    if (!Number.isFinite(altura)) break;
    const avancados = moveis.map((ciclo) => ciclo.map((canto) => subir(canto, altura)));
    // `subir` stamps its traces from the old `T`, while ridges recorded during the clean-up need
    // the new one, so the height changes between the two.
    T += altura;
    ciclos = limparFrente(avancados, rastro).map((ciclo) =>
      comDegraus(ciclo, (chega, sai) => marcha(chega) - marcha(sai)),
    );
  }

  // An edge can sweep several separate polygons, and each becomes a face with the same `edge`.
  const faces = [...pedacos].flatMap(([{ orig, ...borda }, lista]) =>
    costurarFaces(lista, eps, escala).map((face) => ({ edge: orig, poly: face, ...borda })),
  );
  return { faces, lines: costurarLinhas(tracos, eps), top: T };
}
