// The closed boundaries between what is solid and what is free, among polygons that touch and overlap.
import {
  arestas,
  avancar,
  type Caixa,
  caixaDe,
  cruz,
  dentro,
  dist,
  dot,
  modulo,
  noAnel,
  type Par,
  type Poligono,
  sub,
} from './poligono';

export type Solido = (x: number, y: number) => boolean;

/**
 * `cortes` holds fractions of the way from `a` to `b`, strictly between the ends. `ordem` is the
 * place in the list before the sweep sorts it.
 */
type Aresta = Caixa & { ordem: number; a: Par; b: Par; r: Par; comprimento: number; cortes: number[] };
type No = { p: Par; chaveY: number; vizinhos: No[]; saidas: Saida[] };
type Saida = { para: No; angulo: number; usada: boolean };

const TOL = 1e-6;
const MAX_PASSOS = 100_000;

function arestasDe(polys: Poligono[]) {
  const lista: Aresta[] = [];
  for (const poly of polys) {
    for (const [a, b] of arestas(poly)) {
      const comprimento = dist(a, b);
      if (!(comprimento > TOL)) continue;
      // Cuts are accepted slightly past an edge's ends, by a fraction of its length. The box is
      // padded by more than that, so the sweep does not discard a pair that would still touch.
      const folga = 2 * TOL * (comprimento + 1);
      lista.push({
        x0: Math.min(a[0], b[0]) - folga,
        y0: Math.min(a[1], b[1]) - folga,
        x1: Math.max(a[0], b[0]) + folga,
        y1: Math.max(a[1], b[1]) + folga,
        ordem: lista.length,
        a,
        b,
        r: sub(b, a),
        comprimento,
        cortes: [],
      });
    }
  }
  return lista;
}

/**
 * Cuts at the very ends are left out, since the ends become nodes anyway when the edge is walked.
 */
function cortar(aresta: Aresta, t: number) {
  if (t > TOL && t < 1 - TOL) aresta.cortes.push(Math.round(t * 1e9) / 1e9);
}

function cortarNasPontas(aresta: Aresta, outra: Aresta) {
  for (const q of [outra.a, outra.b]) cortar(aresta, dot(sub(q, aresta.a), aresta.r) / dot(aresta.r, aresta.r));
}

/**
 * Cuts two edges where they meet. Edge (0,0) to (10,0) and edge (4,-5) to (4,5) give t = 0.4 and u
 * = 0.5. Parallel edges have no single meeting point, so if they lie on one line each is cut at
 * the other's ends, which makes their shared stretch identical in both.
 */
function cortarPar(i: Aresta, j: Aresta) {
  const den = cruz(i.r, j.r);
  const w = sub(j.a, i.a);
  if (Math.abs(den) < 1e-12 * i.comprimento * j.comprimento) {
    if (Math.abs(cruz(w, i.r)) > TOL * i.comprimento) return;
    cortarNasPontas(i, j);
    cortarNasPontas(j, i);
    return;
  }
  const t = cruz(w, j.r) / den;
  const u = cruz(w, i.r) / den;
  if (t < -TOL || t > 1 + TOL || u < -TOL || u > 1 + TOL) return;
  cortar(i, t);
  cortar(j, u);
}

/** Sweeps from left to right, so that only edges whose boxes meet are compared. */
function cortarTodas(lista: Aresta[]) {
  const porX = [...lista].sort((a, b) => a.x0 - b.x0);
  porX.forEach((a, i) => {
    for (let j = i + 1; j < porX.length; j++) {
      const b = porX[j] as Aresta;
      // The list is sorted by `x0`, so every later edge starts beyond `a` as well.
      if (b.x0 > a.x1) break;
      if (b.y0 > a.y1 || b.y1 < a.y0) continue;
      // The pair is passed in input order, so rounding does not depend on how the sweep happened
      // to sort it.
      if (a.ordem < b.ordem) cortarPar(a, b);
      else cortarPar(b, a);
    }
  });
}

/** "Inside any of the polygons", which looks only at those of the point's upright strip. */
function dentroDeAlgum(polys: Poligono[]): Solido {
  const { x0, x1 } = caixaDe(polys.flat());
  const largura = (x1 - x0) / 64 || 1;
  const faixaDe = (x: number) => Math.floor((x - x0) / largura);
  // The 65th strip takes the points exactly on the right border, whose index comes out as 64.
  // Points further out find no strip and count as free.
  const faixas = Array.from({ length: 65 }, (): { caixa: Caixa; poly: Poligono }[] => []);
  for (const poly of polys) {
    const item = { caixa: caixaDe(poly), poly };
    for (let i = faixaDe(item.caixa.x0); i <= faixaDe(item.caixa.x1); i++) faixas[i]?.push(item);
  }
  return (x, y) => {
    for (const { caixa, poly } of faixas[faixaDe(x)] ?? []) {
      if (y >= caixa.y0 && y <= caixa.y1 && dentro(x, y, poly)) return true;
    }
    return false;
  };
}

/** The nodes from which a boundary leaves, each boundary directed with its free side on the left. */
function fronteiras(lista: Aresta[], snap: number, solido: Solido) {
  const colunas = new Map<number, No[]>();
  const noDe = (p: Par) => {
    const chaveX = Math.round(p[0] / snap);
    const chaveY = Math.round(p[1] / snap);
    const coluna = colunas.get(chaveX) ?? [];
    for (const no of coluna) if (no.chaveY === chaveY) return no;
    // Two equal points beside a border between cells may round to either side of it.
    for (const x of [chaveX, chaveX - 1, chaveX + 1]) {
      for (const no of colunas.get(x) ?? []) {
        if (Math.abs(no.chaveY - chaveY) <= 1 && dist(no.p, p) < snap / 2) return no;
      }
    }
    // The first point to arrive fixes the node's position; later ones that round to the same cell,
    // or lie within half a `snap`, join it without moving it.
    const novo: No = { p, chaveY, vizinhos: [], saidas: [] };
    if (coluna.push(novo) === 1) colunas.set(chaveX, coluna);
    return novo;
  };

  const partidas: No[] = [];
  const ligar = (P: No, Q: No) => {
    // Overlapping edges yield the same pair of nodes again. Linking it once keeps a boundary from
    // being entered twice.
    if (P === Q || P.vizinhos.includes(Q)) return;
    P.vizinhos.push(Q);
    Q.vizinhos.push(P);
    const d = sub(Q.p, P.p);
    const L = modulo(d);
    // The two sides are sampled beside the middle of the link, at most 0.5 away and nearer for
    // short links, so that the samples stay close to the boundary.
    const h = Math.min(0.5, L / 4);
    const x = (P.p[0] + Q.p[0]) / 2;
    const y = (P.p[1] + Q.p[1]) / 2;
    const nx = (-d[1] / L) * h;
    const ny = (d[0] / L) * h;
    const solidoNaEsquerda = solido(x + nx, y + ny);
    // With the same answer on both sides the link lies within solid or within free space, and is
    // no boundary.
    if (solidoNaEsquerda === solido(x - nx, y - ny)) return;
    const de = solidoNaEsquerda ? Q : P;
    const para = solidoNaEsquerda ? P : Q;
    if (de.saidas.push({ para, angulo: anguloEntre(de, para), usada: false }) === 1) partidas.push(de);
  };

  for (const { a, r, cortes } of lista) {
    let anterior = noDe(avancar(a, r, 0));
    // The closing 1 exceeds every stored cut, so the pushed end keeps the list sorted and the last
    // piece reaches `b`.
    cortes.sort((s, t) => s - t).push(1);
    for (const t of cortes) {
      const no = noDe(avancar(a, r, t));
      ligar(anterior, no);
      anterior = no;
    }
  }
  return partidas;
}

const anguloEntre = (de: No, para: No) => Math.atan2(para.p[1] - de.p[1], para.p[0] - de.p[0]);

/** The unused way out that turns most sharply from the way back. */
function proximaSaida(no: No, anterior: No) {
  const volta = anguloEntre(no, anterior);
  let melhor: Saida | undefined;
  let menor = Infinity;
  for (const saida of no.saidas) {
    if (saida.usada) continue;
    // Measures the clockwise turn from the way back, in the range above 0 up to a full circle.
    // Arriving along angle 0, the way back is π; exits at π/2 and 0 score π/2 and π, so π/2 wins.
    // Going straight back scores a full circle and is the last resort.
    let giro = volta - saida.angulo;
    while (giro <= 1e-9) giro += 2 * Math.PI;
    if (giro < menor) {
      melhor = saida;
      menor = giro;
    }
  }
  return melhor;
}

/**
 * Follows exits until the starting node comes up again, which is not repeated in the result. Exits
 * are marked as used even when the walk ends in a dead end and gives null, so they are not tried
 * again.
 */
function percorrer(partida: No, primeira: Saida): Poligono | null {
  const pontos = [partida.p];
  let no = partida;
  let saida: Saida | undefined = primeira;
  for (let passo = 0; saida && passo < MAX_PASSOS; passo++) {
    saida.usada = true;
    const chegada: No = saida.para;
    if (chegada === partida) return pontos;
    pontos.push(chegada.p);
    saida = proximaSaida(chegada, no);
    no = chegada;
  }
  return null;
}

/**
 * The dot product keeps spikes: a point where the path doubles back is also collinear, but it is a
 * real turn.
 */
function segueReto(p: Par, i: number, laco: Poligono) {
  const a = sub(p, noAnel(laco, i - 1));
  const b = sub(noAnel(laco, i + 1), p);
  return Math.abs(cruz(a, b)) <= 1e-7 * (modulo(a) * modulo(b) + 1e-12) && dot(a, b) > 0;
}

function limpar(pontos: Poligono) {
  const laco = pontos.filter((p, i) => i === 0 || dist(p, noAnel(pontos, i - 1)) > TOL);
  if (laco.length > 1 && dist(noAnel(laco, 0), noAnel(laco, -1)) <= TOL) laco.pop();
  // One point goes at a time, because each removal gives its neighbours new segments to be judged
  // by. A triangle is left as it is.
  while (laco.length > 3) {
    const i = laco.findIndex(segueReto);
    if (i < 0) break;
    laco.splice(i, 1);
  }
  return laco;
}

/** Loops around free space have a positive area, loops around something solid a negative one. */
export function lacosDe(polys: Poligono[], snap: number, solido: Solido = dentroDeAlgum(polys)): Poligono[] {
  const lista = arestasDe(polys);
  cortarTodas(lista);
  const lacos: Poligono[] = [];
  for (const partida of fronteiras(lista, snap, solido)) {
    for (const saida of partida.saidas) {
      // A node where loops touch has several exits, and an earlier walk may already have used some
      // of them.
      const pontos = saida.usada ? null : percorrer(partida, saida);
      if (pontos && pontos.length >= 3) lacos.push(limpar(pontos));
    }
  }
  return lacos;
}
