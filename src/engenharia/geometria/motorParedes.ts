import {
  type Cantos,
  corteReto,
  encontro,
  meiaEspessura,
  type Parede,
  ponta1,
  ponta2,
  type Remate,
  trechos,
  unir,
} from './juntas';
import { aoLongo, distancia, esquerda, menos, type Ponto, unitario } from './vetor';

/** From and to, in centimetres from the wall's end 1. */
export type Intervalo = [number, number];
/** Right at the start, right at the end, left at the end, left at the start. */
export type Quadrilatero = [Ponto, Ponto, Ponto, Ponto];
export type TrechoSolido<P> = { w: P; poly: Quadrilatero; faces: [Ponto, Ponto][] };
/** The fill corners of each wall's two ends, by its `uid`. */
export type Pontas = Record<string, { ini?: Cantos; fim?: Cantos }>;

const NA_PONTA = 0.01;
const MENOR_TRECHO = 0.5;

const quadrilatero = (ini: Cantos, fim: Cantos): Quadrilatero => [ini.dir, fim.dir, fim.esq, ini.esq];

function solido<P>(w: P, ini: Remate, fim: Remate): TrechoSolido<P> {
  const faces: [Ponto, Ponto][] = [
    [ini.traco.esq, fim.traco.esq],
    [ini.traco.dir, fim.traco.dir],
  ];
  if (ini.livre) faces.push([ini.cheio.dir, ini.cheio.esq]);
  if (fim.livre) faces.push([fim.cheio.dir, fim.cheio.esq]);
  return { w, poly: quadrilatero(ini.cheio, fim.cheio), faces };
}

function semVaos(inteiro: Intervalo, vaos: readonly Intervalo[]) {
  let restos = [inteiro];
  for (const [g0, g1] of vaos) {
    restos = restos.flatMap(([de, ate]) => {
      const partes: Intervalo[] = [];
      if (g1 <= de || g0 >= ate) return [[de, ate]];
      if (g0 > de) partes.push([de, g0]);
      if (g1 < ate) partes.push([g1, ate]);
      return partes;
    });
  }
  return restos;
}

/** A floor's solid stretches, with the gaps of doors and windows left open. */
function desenho<P extends Parede>(
  paredes: readonly P[],
  aberturas?: (w: P) => readonly Intervalo[] | null | undefined,
) {
  const solidos: TrechoSolido<P>[] = [];
  const pontas: Pontas = Object.create(null);
  for (const { w, a, b, d, h, ini, fim } of unir(paredes)) {
    const p1 = ponta1(w);
    const [ta, tb] = [distancia(p1, a), distancia(p1, b)];
    const daParede = pontas[w.uid] ?? {};
    pontas[w.uid] = daParede;
    if (ta < NA_PONTA) daParede.ini = ini.cheio;
    if (Math.abs(tb - distancia(p1, ponta2(w))) < NA_PONTA) daParede.fim = fim.cheio;

    const batente = (s: number): Remate => {
      const corte = corteReto(aoLongo(p1, d, s), d, h);
      return { cheio: corte, traco: corte, livre: true };
    };
    for (const [c0, c1] of semVaos([ta, tb], aberturas?.(w) ?? [])) {
      if (c1 - c0 < MENOR_TRECHO) continue;
      solidos.push(solido(w, c0 - ta < NA_PONTA ? ini : batente(c0), tb - c1 < NA_PONTA ? fim : batente(c1)));
    }
  }
  return { trechos: solidos, pontas };
}

/** The stretch of a wall from `u` to `v`, mitred where it reaches an end. */
function quadro(w: Parede, pontas: Pontas, u: number, v: number): Quadrilatero {
  const [p1, p2] = [ponta1(w), ponta2(w)];
  const d = unitario(menos(p2, p1));
  const corte = (s: number) => corteReto(aoLongo(p1, d, s), d, meiaEspessura(w));
  const { ini, fim } = pontas[w.uid] ?? {};
  return quadrilatero(u < 0.5 && ini ? ini : corte(u), v > distancia(p1, p2) - 0.5 && fim ? fim : corte(v));
}

/** Every piece whole, without gaps: what rooms are found from. */
const geometria = <P extends Parede>(paredes: readonly P[]) =>
  unir(paredes).map(({ w, a, b, ini, fim }) => ({ a, b, ...solido(w, ini, fim) }));

/** A dimension line `afast` to the left of a → b, and the length in metres. */
function cota(a: Ponto, b: Ponto, afast: number) {
  const d = unitario(menos(b, a));
  const n = esquerda(d);
  return { a: aoLongo(a, n, afast), b: aoLongo(b, n, afast), ea: a, eb: b, n, d, m: distancia(a, b) / 100 };
}

export const MotorParedes = { desenho, quadro, geometria, trechos, cota, encontro };
