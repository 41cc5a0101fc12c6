// The wavefront of a straight skeleton: the outline as it shrinks, and how it mends itself after each event.
import {
  area,
  arestas,
  avancar,
  cruz,
  direcao,
  dist,
  dot,
  meio,
  noAnel,
  type Par,
  sub,
} from '@/engenharia/geometria/poligono';

export type Par3 = [number, number, number];
/** The line n · p = c, which moves inwards from the height `start` on. `orig` is −1 for a step between two collinear edges. */
export type Borda = { u: Par; n: Par; c: number; speed: number; start: number; orig: number };
/** `e` is the edge that leaves the corner. */
export type Canto = { p: Par; e: Borda };
export type Ciclo = Canto[];

/** What the shrinking outline leaves behind, at the height it has reached. */
export type Rastro = {
  eps: number;
  escala: number;
  move(e: Borda): boolean;
  pedaco(e: Borda, a: Par, b: Par): void;
  cumeeira(A: Borda, B: Borda, a: Par, b: Par): void;
};

const MAX_CICLOS = 10_000;

/** The ring read from `i` on. */
const desde = (ciclo: Ciclo, i: number) => ciclo.map((_, k) => noAnel(ciclo, i + k));

function fundir(ciclo: Ciclo, perto: number) {
  const i = ciclo.findIndex((canto, k) => dist(canto.p, noAnel(ciclo, k + 1).p) <= perto);
  if (i < 0) return null;
  const primeiro = noAnel(ciclo, i);
  const segundo = noAnel(ciclo, i + 1);
  return ciclo
    .filter((c) => c !== segundo)
    .map((c) => (c === primeiro ? { p: meio(c.p, segundo.p), e: segundo.e } : c));
}

/** Two opposite edges that have met leave a ridge, and the front withdraws from it. */
function cortarPonta(ciclo: Ciclo, perto: number, rastro: Rastro) {
  for (const [i, N] of ciclo.entries()) {
    const [P, Q] = [noAnel(ciclo, i - 1), noAnel(ciclo, i + 1)];
    const [A, B] = [P.e, N.e];
    if (dot(A.u, B.u) > -1 + 1e-9 || Math.abs(dot(A.n, sub(Q.p, N.p))) > perto) continue;
    const [dP, dQ] = [dist(P.p, N.p), dist(Q.p, N.p)];
    const X = dP <= dQ ? P.p : Q.p;
    rastro.pedaco(A, X, N.p);
    rastro.pedaco(B, X, N.p);
    rastro.cumeeira(A, B, X, N.p);

    const semN = ciclo.filter((c) => c !== N);
    if (dP < dQ - perto) return semN.map((c) => (c === P ? { p: P.p, e: B } : c));
    if (dQ < dP - perto) return semN;
    return semN.filter((c) => c !== Q).map((c) => (c === P ? { p: meio(P.p, Q.p), e: Q.e } : c));
  }
  return null;
}

/** A corner that has reached another edge parts the front in two. */
function dividir(ciclo: Ciclo, perto: number): [Ciclo, Ciclo] | null {
  const total = ciclo.length;
  for (const [i, R] of ciclo.entries()) {
    for (const [j, [q, seguinte]] of arestas(ciclo).entries()) {
      if (q === R || seguinte === R) continue;
      const { u, n } = q.e;
      const s = dot(u, sub(R.p, q.p));
      if (Math.abs(dot(n, sub(R.p, q.p))) > perto || s < -perto || s > dot(u, sub(seguinte.p, q.p)) + perto) continue;

      const anel = desde(ciclo, i);
      const K = [q, seguinte].find(({ p }) => dist(p, R.p) <= perto);
      if (!K) {
        const k = ((j - i + total) % total) + 1;
        return [anel.slice(0, k), [{ p: R.p, e: q.e }, ...anel.slice(k)]];
      }
      const k = anel.indexOf(K);
      if (k > 1 && k < total - 1) return [anel.slice(0, k), [{ p: R.p, e: K.e }, ...anel.slice(k + 1)]];
    }
  }
  return null;
}

/** A front without area ends in ridges where its opposite edges lie on each other. */
function fechar(ciclo: Ciclo, rastro: Rastro) {
  const { eps } = rastro;
  const lados = arestas(ciclo);
  lados.forEach(([{ p: a, e }, { p: b }], i) => {
    if (rastro.move(e)) rastro.pedaco(e, a, b);
    const u = direcao(a, b);
    for (const [c, d] of lados.slice(i + 1)) {
      const pontas = [sub(c.p, a), sub(d.p, a)];
      if (dot(e.u, c.e.u) > -0.999999 || pontas.some((p) => Math.abs(cruz(u, p)) > 4 * eps)) continue;
      const projecoes = pontas.map((p) => dot(u, p));
      const [de, ate] = [Math.max(0, Math.min(...projecoes)), Math.min(dist(a, b), Math.max(...projecoes))];
      if (ate - de > eps) rastro.cumeeira(e, c.e, avancar(a, u, de), avancar(a, u, ate));
    }
  });
}

/** The cycles that go on after an event. */
export function limparFrente(ciclos: Ciclo[], rastro: Rastro) {
  const perto = 4 * rastro.eps;
  const fila = [...ciclos];
  const frente: Ciclo[] = [];
  for (let vez = 0; vez < MAX_CICLOS && fila.length; vez++) {
    let ciclo = fila.pop() as Ciclo;
    while (ciclo.length >= 2) {
      const menor = fundir(ciclo, perto) ?? (ciclo.length >= 3 ? cortarPonta(ciclo, perto, rastro) : null);
      if (!menor) break;
      ciclo = menor;
    }
    const partes = ciclo.length >= 3 ? dividir(ciclo, perto) : null;
    if (partes) fila.push(...partes);
    else if (ciclo.length >= 3 && area(ciclo.map(({ p }) => p)) > rastro.eps * rastro.escala) frente.push(ciclo);
    else if (ciclo.length >= 2) fechar(ciclo, rastro);
  }
  return frente;
}
