/*
 * Lays out a stair from its options and checks its measures against the limits. `calcularEscada`
 * first fixes the number of risers, the riser and the tread, then `tracar` picks a layout that
 * builds every tread in a local frame, with u along the first flight and v across it. Only
 * afterwards are the polygons turned, mirrored and moved into the plan. The treads' order matters
 * throughout: the index gives the level and singles out the landing, and the levels decide the
 * opening in the floor above and the headroom.
 */
import { avancar, caixaDe, dot, limitar, normal, type Par, type Poligono, radianos, sub } from './poligono';

/** By NBR 9077 and Blondel's rule, in centimetres. */
export const LIMITES_ESCADA = {
  espelhoMin: 16,
  espelhoMax: 18,
  pisoMin: 28,
  pisoMax: 32,
  blondelMin: 63,
  blondelMax: 65,
  larguraMin: 80,
} as const;
const ALTURA_LIVRE = 200;

export type OpcoesDeEscada = {
  /** "reta", "L", "U", "leque" (an L with winders) or "caracol" */
  tipo?: string;
  /**
   * Only "esquerda" mirrors the stair; anything else turns to the right.
   */
  lado?: string;
  /** start of the first flight, or centre of a spiral */
  x?: number;
  y?: number;
  ang?: number;
  largura?: number;
  /** from floor to floor */
  altura?: number;
  espelhoMax?: number;
  piso?: number;
  /** where the turn falls, 0 to 1 */
  divisao?: number;
  /** gap between the flights of a U */
  vao?: number;
  raio?: number;
  raioInterno?: number;
  voltas?: number;
  laje?: number;
  /**
   * The opening is cut unless this is exactly `false`.
   */
  cortarPiso?: boolean;
};
export type Degrau = { poly: Poligono; nivel: number };

/** A stair in its own frame: along the first flight, and across towards the side to which it turns. */
type Tracado = { pisadas: Poligono[]; patamar?: number; linha: Par[]; curta?: boolean };

const caixa = (ua: number, ub: number, va: number, vb: number): Poligono => [
  [ua, va],
  [ub, va],
  [ub, vb],
  [ua, vb],
];
/**
 * A count of zero or less gives an empty flight.
 */
const lance = (quantos: number, pisada: (i: number) => Poligono) =>
  Array.from({ length: Math.max(0, quantos) }, (_, i) => pisada(i));
const lanceReto = (quantos: number, w: number, d: number) =>
  lance(quantos, (i) => caixa(i * d, (i + 1) * d, -w / 2, w / 2));

/**
 * Winders fan out from the inner corner (u0, w/2) and fill the square of the turn. `borda` gives
 * the point where the ray at `t` degrees meets the two outer sides: 0 is (u0, -w/2), 45 the outer
 * corner and 90 (u0 + w, w/2).
 */
function leque(q: number, u0: number, w: number) {
  const borda = (t: number): Par =>
    t <= 45 ? [u0 + w * Math.tan(radianos(t)), -w / 2] : [u0 + w, w / 2 - w * Math.tan(radianos(90 - t))];
  return lance(q, (i) => {
    const [t0, t1] = [(i * 90) / q, ((i + 1) * 90) / q];
    // A winder that spans 45° needs the outer corner as an extra vertex, or the square would lose
    // a triangle. With three, the middle one (30° to 60°) gets it; with two, 45° is already a
    // shared edge.
    const quina: Par[] = t0 < 45 && t1 > 45 ? [[u0 + w, -w / 2]] : [];
    return [[u0, w / 2], borda(t0), ...quina, borda(t1)];
  });
}

function comVolta(op: OpcoesDeEscada, T: number, w: number, d: number): Tracado {
  // `k` treads come before the turn and `R` after it, the turn itself counting as one. With T = 16
  // and an even split, k = round(7.5) = 8 and R = 7.
  const k = limitar(Math.round((T - 1) * (op.divisao ?? 0.5)), 1, T - 2);
  const [u0, R] = [k * d, T - k - 1];
  const primeiro = lanceReto(k, w, d);
  const curta = R < 1;
  const ateAVolta: Par[] = [
    [0, 0],
    [u0 + w / 2, 0],
  ];
  const deLado = (volta: Poligono[], restantes: number) => ({
    pisadas: [...primeiro, ...volta, ...lance(restantes, (j) => caixa(u0, u0 + w, w / 2 + j * d, w / 2 + (j + 1) * d))],
    linha: [...ateAVolta, [u0 + w / 2, w / 2 + restantes * d] satisfies Par],
    curta,
  });

  // The landing follows the `k` straight treads, so its index in `pisadas` is `k`.
  if (op.tipo === 'L') return { ...deLado([caixa(u0, u0 + w, -w / 2, w / 2)], R), patamar: k };
  if (op.tipo === 'leque') {
    // Two or three winders take the place of the landing and of the first treads after it, so that
    // the total stays at T: 8 + 3 + 5 = 16.
    const q = limitar(R, 2, 3);
    return deLado(leque(q, u0, w), Math.max(0, T - k - q));
  }
  // The landing spans both flights and the gap, and the second flight runs back towards smaller u.
  // Any type not handled above also ends here.
  const vao = op.vao ?? 10;
  const retorno = lance(R, (j) => caixa(u0 - (j + 1) * d, u0 - j * d, w / 2 + vao, w / 2 + vao + w));
  return {
    pisadas: [...primeiro, caixa(u0, u0 + w, -w / 2, w / 2 + vao + w), ...retorno],
    patamar: k,
    linha: [...ateAVolta, [u0 + w / 2, w + vao], [u0 - R * d, w + vao]],
    curta,
  };
}

function caracol(op: OpcoesDeEscada, T: number, w: number): Tracado {
  const externo = Math.max(60, op.raio || w);
  // Keeps the treads at least 30 cm long between the two radii, since `externo` is never under 60.
  const interno = limitar(op.raioInterno || 15, 10, externo - 30);
  const passo = radianos(((op.voltas || 1) * 360) / T);
  const em = (i: number, raio: number): Par => [Math.cos(i * passo) * raio, Math.sin(i * passo) * raio];
  return {
    pisadas: lance(T, (i) => [em(i, interno), em(i, externo), em(i + 1, externo), em(i + 1, interno)]),
    linha: [em(0, (interno + externo) / 2), em(T, (interno + externo) / 2)],
  };
}

function tracar(op: OpcoesDeEscada, T: number, w: number, d: number): Tracado {
  if (op.tipo === 'caracol') return caracol(op, T, w);
  if (op.tipo && op.tipo !== 'reta') return comVolta(op, T, w, d);
  return {
    pisadas: lanceReto(T, w, d),
    linha: [
      [0, 0],
      [T * d, 0],
    ],
  };
}

const entre = (v: number, minimo: number, maximo: number, folga = 0) => v >= minimo - folga && v <= maximo + folga;

/** Designs a stair from the height that it climbs. One that cannot be laid out well still comes back, with `erro`. */
export function calcularEscada(op: OpcoesDeEscada = {}) {
  const L = LIMITES_ESCADA;
  const [w, H] = [op.largura || 90, op.altura || 292];
  // The tiny subtraction keeps an exact quotient from being rounded up by floating-point noise. By
  // default 292 / 18 = 16.2 gives 17 risers of 17.18 cm, and the tread is 64 - 34.35 = 29.65,
  // rounded to the nearest half: 29.5.
  const n = Math.max(2, Math.ceil(H / (op.espelhoMax || L.espelhoMax) - 1e-9));
  const espelho = H / n;
  const piso = op.piso || limitar(Math.round((64 - 2 * espelho) * 2) / 2, L.pisoMin, L.pisoMax);
  const blondel = 2 * espelho + piso;

  const origem: Par = [op.x ?? 0, op.y ?? 0];
  const frente: Par = [Math.cos(radianos(op.ang ?? 0)), Math.sin(radianos(op.ang ?? 0))];
  const direita = normal(frente);
  const naPlanta = (u: number, v: number) => avancar(avancar(origem, frente, u), direita, v);
  const virado = ([u, v]: Par) => naPlanta(u, op.lado === 'esquerda' ? -v : v);
  // One tread fewer than risers, because the last riser ends on the upper floor.
  const { pisadas, patamar, linha, curta } = tracar(op, n - 1, w, piso);
  const todos = pisadas.map((poly, i): Degrau => ({ poly: poly.map(virado), nivel: (i + 1) * espelho }));

  const teto = H - (op.laje ?? 12);
  // Treads with less than `ALTURA_LIVRE` under the slab must lie below the opening: with the
  // ceiling at 292 - 12 = 280, those higher than 80 cm.
  const sobAbertura = ({ nivel }: Degrau) => op.cortarPiso !== false && nivel > teto - ALTURA_LIVRE;
  const cantos = todos.filter(sobAbertura).flatMap(({ poly }) => poly);
  // The corners are already mirrored, so the box is measured with `direita` as it stands and goes
  // back through `naPlanta`, not `virado`, which would mirror it twice.
  const { x0, x1, y0, y1 } = caixaDe(cantos.map((p) => [dot(sub(p, origem), frente), dot(sub(p, origem), direita)]));
  // Measured over the highest tread that still has slab above it; with none, the whole height to
  // the ceiling counts.
  const alturaLivre = teto - Math.max(0, ...todos.filter((degrau) => !sobAbertura(degrau)).map(({ nivel }) => nivel));

  return {
    erro: curta ? 'Poucos degraus para esta escada: use a reta ou aumente a altura.' : null,
    n,
    espelho,
    piso,
    blondel,
    degraus: todos.filter((_, i) => i !== patamar),
    patamares: todos.filter((_, i) => i === patamar),
    linha: linha.map(virado),
    abertura: cantos.length ? caixa(x0 - 5, x1 + 5, y0 - 5, y1 + 5).map(([u, v]) => naPlanta(u, v)) : [],
    alturaLivre,
    confere: {
      espelho: entre(espelho, L.espelhoMin, L.espelhoMax, 1e-6),
      piso: entre(piso, L.pisoMin, L.pisoMax),
      blondel: entre(blondel, L.blondelMin, L.blondelMax, 1e-6),
      largura: w >= L.larguraMin,
      alturaLivre: alturaLivre >= ALTURA_LIVRE,
    },
  };
}
