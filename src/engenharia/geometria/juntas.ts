import { noAnel } from './poligono';
import { aoLongo, distancia, esquerda, menos, norma, type Ponto, produtoEscalar, unitario, vetorial } from './vetor';

/** A centre line with a thickness; the drawing's walls hold more. */
export type Parede = {
  uid: string;
  x1: number;
  y1: number;
  x2: number;
  y2: number;
  esp?: number | null;
  cerca?: boolean;
};
export type Pedaco<P> = { w: P; a: Ponto; b: Ponto };
/** Left and right, seen from the wall's end 1 towards its end 2. */
export type Cantos = { esq: Ponto; dir: Ponto };
/** Where a piece stops: its fill, its outline, and whether no other wall meets it there. */
export type Remate = { cheio: Cantos; traco: Cantos; livre: boolean };
type PedacoUnido<P> = Pedaco<P> & { d: Ponto; h: number; ini: Remate; fim: Remate };

/** Ends this near are one node; also the tolerance of T joints and crossings. */
const EPS = 1;
/** A mitre reaches at most this many half thicknesses from its node. */
const MITER_MAX = 4;
const COSSENO_PASSANTE = -0.9995;

export const meiaEspessura = (w: Parede) => (Number(w.esp) || 15) / 2;
export const ponta1 = (w: Parede): Ponto => ({ x: w.x1, y: w.y1 });
export const ponta2 = (w: Parede): Ponto => ({ x: w.x2, y: w.y2 });

export function corteReto(p: Ponto, d: Ponto, h: number): Cantos {
  const n = esquerda(d);
  return { esq: aoLongo(p, n, h), dir: aoLongo(p, n, -h) };
}

/** Where the lines p + t·d and q + s·e meet; null when they are parallel. */
export function encontro(p: Ponto, d: Ponto, q: Ponto, e: Ponto): Ponto | null {
  const den = vetorial(d, e);
  return Math.abs(den) < 1e-9 ? null : aoLongo(p, d, vetorial(menos(q, p), e) / den);
}

function eixoDe<P extends Parede>(w: P) {
  const [a, b] = [ponta1(w), ponta2(w)];
  const v = menos(b, a);
  const [x0, x1, y0, y1] = [Math.min(a.x, b.x), Math.max(a.x, b.x), Math.min(a.y, b.y), Math.max(a.y, b.y)];
  return { w, a, b, v, comprimento: norma(v), x0, x1, y0, y1, cortes: [0, 1] };
}
type Eixo = ReturnType<typeof eixoDe>;

const noMiolo = (t: number, eixo: Eixo) => t > EPS / eixo.comprimento && t < 1 - EPS / eixo.comprimento;

function cortarEmT(eixo: Eixo, q: Ponto) {
  const t = produtoEscalar(menos(q, eixo.a), eixo.v) / eixo.comprimento ** 2;
  if (noMiolo(t, eixo) && distancia(q, aoLongo(eixo.a, eixo.v, t)) <= EPS) eixo.cortes.push(t);
}

function cortarEmCruz(A: Eixo, B: Eixo) {
  const den = vetorial(A.v, B.v);
  if (Math.abs(den) <= 1e-9) return;
  const w = menos(B.a, A.a);
  const [t, s] = [vetorial(w, B.v) / den, vetorial(w, A.v) / den];
  if (!noMiolo(t, A) || !noMiolo(s, B)) return;
  A.cortes.push(t);
  B.cortes.push(s);
}

/** Splits the walls where another one ends on them or crosses them. */
export function trechos<P extends Parede>(paredes: readonly P[]): Pedaco<P>[] {
  const eixos = paredes.map(eixoDe);
  eixos.forEach((A, i) => {
    for (let j = i + 1; j < eixos.length; j++) {
      const B = eixos[j] as Eixo;
      if (B.x0 > A.x1 + EPS || B.x1 < A.x0 - EPS || B.y0 > A.y1 + EPS || B.y1 < A.y0 - EPS) continue;
      cortarEmT(A, B.a);
      cortarEmT(A, B.b);
      cortarEmT(B, A.a);
      cortarEmT(B, A.b);
      cortarEmCruz(A, B);
    }
  });
  const pedacos: Pedaco<P>[] = [];
  for (const { w, a, v, cortes } of eixos) {
    let de = 0;
    for (const ate of cortes.sort((s, t) => s - t)) {
      if (ate - de >= 1e-6) pedacos.push({ w, a: aoLongo(a, v, de), b: aoLongo(a, v, ate) });
      de = ate;
    }
  }
  return pedacos;
}

/** A piece leaving a node. Its corners are seen from the node, along `d`. */
type Saida = { d: Ponto; h: number; angulo: number; reto: Cantos } & Remate;
type No = Ponto & { saidas: Saida[] };

function sairDoNo(nos: No[], p: Ponto, d: Ponto, h: number): Saida {
  let no = nos.find((n) => Math.abs(n.x - p.x) <= EPS && distancia(n, p) <= EPS);
  if (!no) {
    no = { x: p.x, y: p.y, saidas: [] };
    nos.push(no);
  }
  const reto = corteReto(no, d, h);
  const saida = { d, h, angulo: Math.atan2(d.y, d.x), reto, cheio: reto, traco: reto, livre: true };
  no.saidas.push(saida);
  return saida;
}

function esquadriar(no: No) {
  if (no.saidas.length < 2) return;
  const saidas = no.saidas.sort((a, b) => a.angulo - b.angulo);
  saidas.forEach((saida, i) => {
    const limite = MITER_MAX * Math.max(saida.h, 1);
    const canto = (reto: Ponto, face: Ponto, d: Ponto) => {
      const p = encontro(reto, saida.d, face, d);
      return p && distancia(p, no) <= limite && produtoEscalar(menos(p, no), saida.d) > -limite ? p : reto;
    };
    const anterior = noAnel(saidas, i - 1);
    const proxima = noAnel(saidas, i + 1);
    saida.livre = false;
    saida.traco = {
      esq: canto(saida.reto.esq, proxima.reto.dir, proxima.d),
      dir: canto(saida.reto.dir, anterior.reto.esq, anterior.d),
    };
    // A wall that runs on through the node fills it; only its outline stops at the walls that arrive.
    const passante = saidas.some((outra) => produtoEscalar(outra.d, saida.d) < COSSENO_PASSANTE);
    saida.cheio = passante ? saida.reto : saida.traco;
  });
}

const trocar = ({ esq, dir }: Cantos): Cantos => ({ esq: dir, dir: esq });

/** The pieces of all walls but fences, each with its two ends mitred against its neighbours. */
export function unir<P extends Parede>(paredes: readonly P[]): PedacoUnido<P>[] {
  const nos: No[] = [];
  const pedacos = trechos(paredes.filter((w) => !w.cerca)).map(({ w, a, b }) => {
    const d = unitario(menos(b, a));
    const h = meiaEspessura(w);
    const ini: Remate = sairDoNo(nos, a, d, h);
    const fim: Remate = sairDoNo(nos, b, { x: 0 - d.x, y: 0 - d.y }, h);
    return { w, a, b, d, h, ini, fim };
  });
  nos.forEach(esquadriar);
  for (const p of pedacos) p.fim = { cheio: trocar(p.fim.cheio), traco: trocar(p.fim.traco), livre: p.fim.livre };
  return pedacos;
}
