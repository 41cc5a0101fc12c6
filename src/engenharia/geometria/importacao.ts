// Walls, doors and windows out of the lines and blocks of an imported drawing.
import { avancar, cruz, direcao, dist, dot, limitar, modulo, normal, type Par, radianos, sub } from './poligono';

export type Linha = [x1: number, y1: number, x2: number, y2: number];
export type ParedeAchada = { a: Par; b: Par; esp: number };
export type OpcoesDeLinhas = {
  /** what a line is: one of a wall's two faces, its axis, or its left or right face */
  modo?: 'pares' | 'eixo' | 'left' | 'right';
  esp?: number;
  minLen?: number;
  /** nearest and farthest distance between the two faces of a wall */
  minT?: number;
  maxT?: number;
};
export type BlocoInserido = { nome: string; caixa?: Linha | null; ang?: number | null; espelhado?: boolean };
type TipoDeAbertura = 'porta' | 'janela';
/**
 * `parede` is the index in the list of walls given, `pos` the centre of the opening as a fraction
 * of that wall's length, and `largura` a whole number of centimetres.
 */
export type AberturaAchada = { parede: number; tipo: TipoDeAbertura; pos: number; largura: number; flip: boolean };

/**
 * `indice` keeps the line's place in the input, because lines that are too short are dropped
 * before pairing and positions shift.
 */
type Traco = { indice: number; a: Par; b: Par; L: number; u: Par };

/**
 * Pairs faces greedily: candidates that are parallel, near enough and side by side are gathered
 * first, then taken by longest overlap, each line serving one wall at most. Faces (0,0) to (100,0)
 * and (20,15) to (120,15) overlap from 20 to 100, so they give an axis from (20,7.5) to (100,7.5)
 * with `esp` 15.
 */
function emparelhar(tracos: Traco[], minLen: number, minT: number, maxT: number) {
  const candidatos: { i: Traco; j: Traco; d: number; de: number; ate: number }[] = [];
  tracos.forEach((i, posicao) => {
    for (let k = posicao + 1; k < tracos.length; k++) {
      const j = tracos[k] as Traco;
      // Between unit vectors the cross product is the sine of the angle, so lines up to about 1.1°
      // apart still count as parallel.
      if (Math.abs(cruz(i.u, j.u)) > 0.02) continue;
      const d = dot(sub(j.a, i.a), normal(i.u));
      if (Math.abs(d) < minT || Math.abs(d) > maxT) continue;
      const pontas = [j.a, j.b].map((p) => dot(sub(p, i.a), i.u));
      const [de, ate] = [Math.max(0, Math.min(...pontas)), Math.min(i.L, Math.max(...pontas))];
      if (ate - de >= Math.max(Math.min(i.L, j.L) / 2, minLen)) candidatos.push({ i, j, d, de, ate });
    }
  });

  const usados = new Set<Traco>();
  const paredes: ParedeAchada[] = [];
  for (const { i, j, d, de, ate } of candidatos.sort((p, q) => q.ate - q.de - (p.ate - p.de))) {
    if (usados.has(i) || usados.has(j)) continue;
    usados.add(i).add(j);
    // `d` carries a sign, so half of it leads from `i` towards `j` on whichever side `j` lies.
    const eixo = avancar(i.a, normal(i.u), d / 2);
    paredes.push({ a: avancar(eixo, i.u, de), b: avancar(eixo, i.u, ate), esp: Math.abs(d) });
  }
  return { paredes, soltas: tracos.filter((traco) => !usados.has(traco)).map((traco) => traco.indice) };
}

/** Where the end `p` of a wall that comes from `q` belongs: on the nearest axis within reach, else where it is. */
function levarAoCanto(w: ParedeAchada, q: Par, p: Par, paredes: ParedeAchada[]) {
  const r = sub(p, q);
  let canto = p;
  let menor = Infinity;
  for (const outra of paredes) {
    const s = sub(outra.b, outra.a);
    const den = cruz(r, s);
    const L = modulo(s);
    // A zero `den` needs its own test: when either length is zero the limit is zero too, and the
    // comparison alone would let the division through.
    if (outra === w || !den || Math.abs(den) < 0.001 * modulo(r) * L) continue;
    const cruzamento = avancar(q, r, cruz(sub(outra.a, q), s) / den);
    const naOutra = dot(sub(cruzamento, outra.a), s) / L;
    const alcance = Math.max(w.esp, outra.esp);
    const folga = dist(cruzamento, p);
    // Two walls 15 thick may meet up to 15 beyond the other's ends, but the end being moved may
    // shift by 11.35 at most (0.75 × 15 + 0.1).
    if (naOutra < -alcance || naOutra > L + alcance || folga > 0.75 * alcance + 0.1) continue;
    if (folga < menor) [canto, menor] = [cruzamento, folga];
  }
  return menor > 0.001 ? canto : p;
}

const mesmoPonto = (p: Par, q: Par) => dist(p, q) <= 0.1;
const mesmaParede = (v: ParedeAchada, w: ParedeAchada) =>
  (mesmoPonto(v.a, w.a) && mesmoPonto(v.b, w.b)) || (mesmoPonto(v.a, w.b) && mesmoPonto(v.b, w.a));

/** `soltas` are the indices of the lines that found no partner. */
export function paredesDeLinhas(segs: readonly Linha[], op: OpcoesDeLinhas = {}) {
  // A thickness of 0 falls back to 15 here, whereas `??` below lets a `minLen` of 0 stand.
  const esp = op.esp || 15;
  const minLen = op.minLen ?? 10;
  const tracos = segs
    .map(([x1, y1, x2, y2], indice): Traco => {
      const [a, b]: [Par, Par] = [
        [x1, y1],
        [x2, y2],
      ];
      return { indice, a, b, L: dist(a, b), u: direcao(a, b) };
    })
    .filter(({ L }) => L >= 1);
  const deslocadas = (desvio: number) => ({
    paredes: tracos.map(({ a, b, u }) => ({ a: avancar(a, normal(u), desvio), b: avancar(b, normal(u), desvio), esp })),
    soltas: [] as number[],
  });
  const achadas =
    op.modo === 'eixo' || op.modo === 'left' || op.modo === 'right'
      ? deslocadas({ eixo: 0, left: -esp / 2, right: esp / 2 }[op.modo])
      : emparelhar(tracos, minLen, op.minT ?? 5, op.maxT ?? 60);

  const longas = achadas.paredes.filter(({ a, b }) => dist(a, b) >= minLen);
  // Ends are replaced in place, so later walls are fitted to axes already moved, and `w.b` is
  // fitted along the line from the new `w.a`. Changing the order of `longas` can change the
  // corners.
  for (const w of longas) {
    w.a = levarAoCanto(w, w.b, w.a, longas);
    w.b = levarAoCanto(w, w.a, w.b, longas);
  }
  // Snapping can bring two walls onto the same ends; the first stays, even if the later one runs
  // the other way or has another thickness.
  const paredes: ParedeAchada[] = [];
  for (const w of longas) if (!paredes.some((outra) => mesmaParede(outra, w))) paredes.push(w);
  return { paredes, soltas: achadas.soltas };
}

/** Places each door or window block on the nearest wall. */
export function aberturasDeBlocos(
  blocos: readonly BlocoInserido[],
  mapa: Readonly<Record<string, TipoDeAbertura | undefined>>,
  paredes: readonly ParedeAchada[],
): AberturaAchada[] {
  return blocos.flatMap(({ nome, caixa, ang, espelhado }) => {
    const tipo = mapa[nome];
    if ((tipo !== 'porta' && tipo !== 'janela') || !caixa) return [];
    const porta = tipo === 'porta';
    const [x0, y0, x1, y1] = caixa;
    const centro: Par = [(x0 + x1) / 2, (y0 + y1) / 2];
    const [perto] = paredes
      .map(({ a, b, esp }, parede) => {
        const [u, v] = [direcao(a, b), sub(centro, a)];
        return { parede, esp, u, L: dist(a, b), s: dot(v, u), d: Math.abs(dot(v, normal(u))) };
      })
      // A door's box takes in the swing of its leaf.
      .filter(({ esp, L, s, d }) => L >= 1 && s >= 0 && s <= L && d <= esp / 2 + (porta ? 120 : 30))
      .sort((p, q) => p.d - q.d);
    if (!perto) return [];

    const { parede, u, L, s } = perto;
    // The box's sides projected on the wall's direction: on a horizontal wall this is the box's
    // width, on a vertical one its height.
    const extensao = Math.abs((x1 - x0) * u[0]) + Math.abs((y1 - y0) * u[1]);
    const largura = Math.round(limitar(porta ? Math.min(120, extensao) : extensao, 40, L - 5));
    // The side to which the block's angle points, relative to the wall's direction, decides the
    // flip, and mirroring inverts it. Windows, and doors without an angle, stay unflipped.
    const flip =
      porta &&
      typeof ang === 'number' &&
      cruz(u, [Math.cos(radianos(ang)), Math.sin(radianos(ang))]) < 0 !== !!espelhado;
    return [{ parede, tipo, pos: limitar(s / L, 0.02, 0.98), largura, flip }];
  });
}
