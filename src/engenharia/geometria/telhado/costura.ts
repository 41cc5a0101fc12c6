// Sews what the wavefront left behind into faces and lines.
import { area, cruz, dot, modulo, noAnel, type Par, type Poligono, sub } from '@/engenharia/geometria/poligono';
import type { Borda, Par3 } from './frente';

/** Where two faces meet. `f` are their edges of the outline, −1 for a step. */
export type LinhaDoEsqueleto = { a: Par3; b: Par3; f: [number, number]; moving: [boolean, boolean] };
export type Traco = { A: Borda; B: Borda; a: Par3; b: Par3 };

export const dist3 = (a: Par3, b: Par3) => Math.hypot(a[0] - b[0], a[1] - b[1], a[2] - b[2]);

/**
 * Points within `perto` on both axes become one object, the first seen; `caminhar` compares ends
 * by identity and would miss its neighbours without this. Pieces that shrink to a point or repeat
 * another, in either direction, drop out.
 */
function semRepetidos(pedacos: [Par, Par][], perto: number) {
  const pontos: Par[] = [];
  const unico = (p: Par) => {
    const anterior = pontos.find((q) => Math.abs(q[0] - p[0]) <= perto && Math.abs(q[1] - p[1]) <= perto);
    if (!anterior) pontos.push(p);
    return anterior ?? p;
  };
  const distintos: [Par, Par][] = [];
  for (const pedaco of pedacos) {
    const [a, b] = [unico(pedaco[0]), unico(pedaco[1])];
    if (a !== b && !distintos.some((outro) => outro.includes(a) && outro.includes(b))) distintos.push([a, b]);
  }
  return distintos;
}

/** Follows the free pieces, always turning most to the left, until it is back; null when it runs out of pieces. */
function caminhar([inicio, segundo]: [Par, Par], livres: Set<[Par, Par]>) {
  const laco = [inicio];
  let aqui = segundo;
  while (aqui !== inicio) {
    const entrada = sub(aqui, noAnel(laco, -1));
    let melhor: { pedaco: [Par, Par]; para: Par; giro: number } | undefined;
    for (const pedaco of livres) {
      if (!pedaco.includes(aqui)) continue;
      const para = pedaco[0] === aqui ? pedaco[1] : pedaco[0];
      // The angle between the way in and the way out, from −π to π; the largest is the sharpest
      // turn to the left.
      const giro = Math.atan2(cruz(entrada, sub(para, aqui)), dot(entrada, sub(para, aqui)));
      if (!melhor || giro > melhor.giro) melhor = { pedaco, para, giro };
    }
    if (!melhor) return null;
    // Each piece is used once, which also bounds the walk; on a dead end the pieces already taken
    // stay taken.
    livres.delete(melhor.pedaco);
    laco.push(aqui);
    aqui = melhor.para;
  }
  return laco;
}

function aparar(laco: Poligono, perto: number) {
  const sobra = (p: Par, i: number) => {
    const entra = sub(p, noAnel(laco, i - 1));
    const sai = sub(noAnel(laco, i + 1), p);
    const [a, b] = [modulo(entra), modulo(sai)];
    // A corner goes if one of its edges is short or if the shorter edge hardly strays from the
    // line of the longer: (100, 0) then (50, 1) strays by 100 / 100 = 1. Spikes that double back
    // go too.
    return Math.min(a, b) <= perto || Math.abs(cruz(entra, sai)) / Math.max(a, b) <= perto;
  };
  // One corner at a time, as each removal changes its neighbours; fewer than three left means no
  // face.
  while (laco.length >= 3) {
    const i = laco.findIndex(sobra);
    if (i < 0) break;
    laco.splice(i, 1);
  }
  return laco;
}

/** The polygons that one edge's pieces enclose. */
export function costurarFaces(pedacos: [Par, Par][], eps: number, escala: number) {
  const livres = new Set(semRepetidos(pedacos, 20 * eps));
  const faces: Poligono[] = [];
  // The walk deletes from the set being looped over, and a Set skips deleted entries, so no loop
  // is found twice.
  for (const pedaco of livres) {
    livres.delete(pedaco);
    const laco = aparar(caminhar(pedaco, livres) ?? [], 4 * eps);
    if (laco.length < 3 || Math.abs(area(laco)) <= 10 * eps * escala) continue;
    faces.push(area(laco) < 0 ? laco.reverse() : laco);
  }
  return faces;
}

/** One line in place of two that meet end to end and run the same way. */
function emendar(primeira: LinhaDoEsqueleto, segunda: LinhaDoEsqueleto, perto: number) {
  // Lines may run either way round, so all four pairings are tried. The directions must agree to
  // within 1e-9 in the cosine, and the result keeps the edges and flags of the first line.
  const sentidos = ({ a, b }: LinhaDoEsqueleto): [Par3, Par3][] => [
    [a, b],
    [b, a],
  ];
  for (const [a, b] of sentidos(primeira)) {
    for (const [c, d] of sentidos(segunda)) {
      if (dist3(b, c) > perto) continue;
      const produto = (b[0] - a[0]) * (d[0] - c[0]) + (b[1] - a[1]) * (d[1] - c[1]) + (b[2] - a[2]) * (d[2] - c[2]);
      if (produto / (dist3(a, b) * dist3(c, d)) >= 1 - 1e-9) return { ...primeira, a, b: d };
    }
  }
  return null;
}

function emendarUmPar(linhas: LinhaDoEsqueleto[], perto: number) {
  for (const [i, primeira] of linhas.entries()) {
    for (let j = i + 1; j < linhas.length; j++) {
      const emendada = emendar(primeira, noAnel(linhas, j), perto);
      if (!emendada) continue;
      linhas[i] = emendada;
      linhas.splice(j, 1);
      // One merge per call: the longer line may now meet one already passed, so the caller starts
      // over until nothing merges.
      return true;
    }
  }
  return false;
}

export function costurarLinhas(tracos: Traco[], eps: number) {
  const perto = 20 * eps;
  const grupos = new Map<string, LinhaDoEsqueleto[]>();
  for (const { A, B, a, b } of tracos) {
    const minima = Math.hypot(a[0] - b[0], a[1] - b[1]) <= perto && Math.abs(a[2] - b[2]) <= perto;
    if (minima || (A.orig < 0 && B.orig < 0)) continue;
    // Sorted, so that a line seen as 3|1 and as 1|3 falls into one group; only lines between the
    // same two edges are merged.
    const chave = `${Math.min(A.orig, B.orig)}|${Math.max(A.orig, B.orig)}`;
    grupos.set(chave, [
      ...(grupos.get(chave) ?? []),
      { a, b, f: [A.orig, B.orig], moving: [A.speed > 0, B.speed > 0] },
    ]);
  }
  for (const linhas of grupos.values()) while (emendarUmPar(linhas, perto));
  return [...grupos.values()].flat();
}
