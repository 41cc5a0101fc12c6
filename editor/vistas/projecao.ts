/** Solids seen from the side, as the lines that a draughtsman would draw. */
import { recortarCaixa } from '@/engenharia/documentos/recorte3d';
import { arestas, type Par } from '@/engenharia/geometria/poligono';
import type { Vertice } from '../maquete/pecas';

/** Triangles and lines in the viewer's frame: x to his right, y up, z away from him. */
export interface Solido {
  pos: number[];
  linhas: number[];
}
export interface Janela {
  largura: number;
  baixo: number;
  cima: number;
  profundidade: number;
}
export type Traco = [Par, Par];

const PIXELS = 1400;
/** A line this far behind a face still shows, cm. */
const TOLERANCIA = 1;

function* emGrupos(numeros: ArrayLike<number>, quantos: number) {
  const vertice = (i: number) => [numeros[i], numeros[i + 1], numeros[i + 2]] as Vertice;
  for (let i = 0; i < numeros.length; i += 3 * quantos)
    yield Array.from({ length: quantos }, (_, n) => vertice(i + 3 * n)) as [Vertice, Vertice, Vertice];
}

const noMeio = (a: Vertice, b: Vertice, t: number) => a.map((v, i) => v + ((b[i] as number) - v) * t) as Vertice;

/** Tells whether a point lies in the window with nothing before it. */
function visibilidade(solidos: Solido[], { largura, baixo, cima, profundidade }: Janela) {
  const passo = Math.max(largura, cima - baixo) / PIXELS;
  const colunas = Math.ceil(largura / passo) + 5;
  const linhas = Math.ceil((cima - baixo) / passo) + 5;
  const distancias = new Float32Array(colunas * linhas).fill(Infinity);
  const emPixels = ([x, y, z]: Vertice): Vertice => [x / passo + 2, (y - baixo) / passo + 2, z];
  const caixa = {
    min: [-2 * passo, baixo - 2 * passo, 0],
    max: [largura + 2 * passo, cima + 2 * passo, profundidade],
  } as const;

  for (const { pos } of solidos) {
    for (const triangulo of emGrupos(recortarCaixa(pos, caixa), 3)) {
      const [[ax, ay, az], [bx, by, bz], [cx, cy, cz]] = triangulo.map(emPixels) as typeof triangulo;
      const area = (bx - ax) * (cy - ay) - (cx - ax) * (by - ay);
      if (Math.abs(area) < 1e-6) continue;
      const [x0, x1, y1] = [Math.ceil(Math.min(ax, bx, cx)), Math.max(ax, bx, cx), Math.max(ay, by, cy)];
      for (let y = Math.ceil(Math.min(ay, by, cy)); y <= y1; y++) {
        for (let x = x0; x <= x1; x++) {
          const u = ((x - ax) * (cy - ay) - (cx - ax) * (y - ay)) / area;
          const v = ((bx - ax) * (y - ay) - (x - ax) * (by - ay)) / area;
          if (u < -1e-6 || v < -1e-6 || u + v > 1 + 1e-6) continue;
          const z = az + u * (bz - az) + v * (cz - az);
          if (z < (distancias[y * colunas + x] ?? 0)) distancias[y * colunas + x] = z;
        }
      }
    }
  }

  const seVe = (p: Vertice) => {
    if (p[0] < 0 || p[0] > largura || p[1] < baixo || p[1] > cima || p[2] < 0 || p[2] > profundidade) return false;
    const [x, y, z] = emPixels(p);
    const i = Math.floor(y) * colunas + Math.floor(x);
    // An edge lies between pixels: one of the four around it must be no nearer.
    return [i, i + 1, i + colunas, i + colunas + 1].some((n) => z <= (distancias[n] ?? Infinity) + TOLERANCIA);
  };
  return { passo, seVe };
}

/** Where the plane z = 0 passes through a solid. */
const cortesDe = ({ pos }: Solido): Traco[] =>
  [...emGrupos(pos, 3)].flatMap((triangulo) => {
    const [a, b] = arestas(triangulo)
      .filter(([p, q]) => p[2] > 0 !== q[2] > 0)
      .map(([p, q]) => noMeio(p, q, p[2] / (p[2] - q[2])));
    return a && b
      ? [
          [
            [a[0], a[1]],
            [b[0], b[1]],
          ] satisfies Traco,
        ]
      : [];
  });

/** Lines at 45° inside what these strokes enclose. */
function hachurar(cortes: Traco[], passo: number): Traco[] {
  const cruzamentos = new Map<number, Par[]>();
  for (const [[ax, ay], [bx, by]] of cortes) {
    // Off the round measures, so that no line runs through a corner.
    const [de, ate] = [(ax - ay) / passo + 0.137, (bx - by) / passo + 0.137];
    for (let n = Math.ceil(Math.min(de, ate)); n < Math.max(de, ate); n++) {
      const t = (n - de) / (ate - de);
      cruzamentos.set(n, [...(cruzamentos.get(n) ?? []), [ax + (bx - ax) * t, ay + (by - ay) * t]]);
    }
  }
  return [...cruzamentos.values()].flatMap((pontos) =>
    arestas(pontos.sort((p, q) => p[0] - q[0])).filter((_, i) => i % 2 === 0 && i < pontos.length - 1),
  );
}

function naJanela([[ax, ay], [bx, by]]: Traco, { largura, baixo, cima }: Janela): Traco[] {
  let [t0, t1] = [0, 1];
  const folgas: Par[] = [
    [ax, bx],
    [largura - ax, largura - bx],
    [ay - baixo, by - baixo],
    [cima - ay, cima - by],
  ];
  for (const [de, ate] of folgas) {
    if (de < 0 && ate < 0) return [];
    if (de < 0) t0 = Math.max(t0, de / (de - ate));
    if (ate < 0) t1 = Math.min(t1, de / (de - ate));
  }
  const em = (t: number): Par => [ax + (bx - ax) * t, ay + (by - ay) * t];
  return t0 < t1 ? [[em(t0), em(t1)]] : [];
}

/** What is seen beyond the plane z = 0, what that plane cuts, and the hatching of the cut. */
export function projetarSolidos(solidos: Solido[], janela: Janela, passoDaHachura: number) {
  const { passo, seVe } = visibilidade(solidos, janela);
  const vistos = new Map<string, Traco>();
  for (const [a, b] of solidos.flatMap(({ linhas }) => [...emGrupos(linhas, 2)])) {
    const amostras = Math.min(4 * PIXELS, Math.ceil(Math.hypot(b[0] - a[0], b[1] - a[1]) / passo));
    let desde: number | null = null;
    for (let i = 0; i <= amostras; i++) {
      if (i < amostras && seVe(noMeio(a, b, (i + 0.5) / amostras))) desde ??= i;
      else if (desde !== null) {
        // A hidden line peeps out for a pixel where it crosses an outline.
        const traco = [desde, i].map((n) => noMeio(a, b, n / amostras).slice(0, 2)) as Traco;
        if (i - desde > 2 || i - desde === amostras)
          vistos.set(
            traco
              .map((p) => p.map(Math.round).join())
              .sort()
              .join(),
            traco,
          );
        desde = null;
      }
    }
  }
  const cortes = solidos.map(cortesDe);
  const recortar = (tracos: Traco[]) => tracos.flatMap((traco) => naJanela(traco, janela));
  return {
    vistos: [...vistos.values()],
    cortados: recortar(cortes.flat()),
    hachuras: recortar(cortes.flatMap((deUm) => hachurar(deUm, passoDaHachura))),
  };
}
