/** Points, segments and arcs of the plan. */
import type { Arco, Ponto, Segmento } from '@/engenharia/desenho';
import { type Caixa, graus, limitar, radianos } from '@/engenharia/geometria/poligono';
import { distancia, esquerda, menos, produtoEscalar, vetorial } from '@/engenharia/geometria/vetor';

export { type Caixa, distancia, esquerda, graus, limitar, menos, produtoEscalar, radianos, vetorial };

export const somar = (a: Ponto, b: Ponto, vezes = 1): Ponto => ({ x: a.x + b.x * vezes, y: a.y + b.y * vezes });
export const entre = (a: Ponto, b: Ponto, t = 0.5) => somar(a, menos(b, a), t);
export const emPassos = (v: number, passo: number) => (passo > 0 ? Math.round(v / passo) * passo : v);

/** From 0 up to 360, without the noise of the arithmetic. */
export const numaVolta = (angulo: number) => (Math.round((angulo % 360) * 100 + 36_000) % 36_000) / 100;
/** The direction from a to b, in degrees. */
export const rumo = (a: Ponto, b: Ponto) => graus(Math.atan2(b.y - a.y, b.x - a.x));
export const direcao = (angulo: number): Ponto => ({ x: Math.cos(radianos(angulo)), y: Math.sin(radianos(angulo)) });

export function girar(p: Ponto, centro: Ponto, angulo: number): Ponto {
  const d = direcao(angulo);
  return somar(somar(centro, d, p.x - centro.x), esquerda(d), p.y - centro.y);
}

/** As points are stored: to a hundredth of a centimetre. */
export const limpo = ({ x, y }: Ponto): Ponto => ({ x: Math.round(x * 100) / 100, y: Math.round(y * 100) / 100 });
export const doPar = ([x, y]: readonly [number, number]): Ponto => ({ x, y });

export const ponta1 = (s: Segmento): Ponto => ({ x: s.x1, y: s.y1 });
export const ponta2 = (s: Segmento): Ponto => ({ x: s.x2, y: s.y2 });
export function segmento(a: Ponto, b: Ponto): Segmento {
  const [p, q] = [limpo(a), limpo(b)];
  return { x1: p.x, y1: p.y, x2: q.x, y2: q.y };
}

/** Each point with the next one. */
export function lances(pontos: readonly Ponto[], fechado = false): [Ponto, Ponto][] {
  const todos = pontos.map((p, i): [Ponto, Ponto] => [p, pontos[(i + 1) % pontos.length] as Ponto]);
  return fechado ? todos : todos.slice(0, -1);
}

export const comprimentoDe = (pontos: readonly Ponto[]) =>
  lances(pontos).reduce((total, [a, b]) => total + distancia(a, b), 0);

/** Where between a (0) and b (1) the segment comes nearest to p. */
export function projetar(p: Ponto, a: Ponto, b: Ponto): number {
  const d = menos(b, a);
  return limitar(produtoEscalar(menos(p, a), d) / (produtoEscalar(d, d) || 1), 0, 1);
}

export const distanciaDaLinha = (p: Ponto, pontos: readonly Ponto[], fechado = false) =>
  Math.min(...lances(pontos, fechado).map(([a, b]) => distancia(p, entre(a, b, projetar(p, a, b)))));

export function dentro(p: Ponto, poligono: readonly Ponto[]): boolean {
  let impar = false;
  let a = poligono[poligono.length - 1] as Ponto;
  for (const b of poligono) {
    if (a.y > p.y !== b.y > p.y && p.x < a.x + ((p.y - a.y) / (b.y - a.y)) * (b.x - a.x)) impar = !impar;
    a = b;
  }
  return impar;
}

export function caixaDe(pontos: readonly Ponto[], folga = 0): Caixa {
  const caixa = { x0: Infinity, y0: Infinity, x1: -Infinity, y1: -Infinity };
  for (const { x, y } of pontos) {
    caixa.x0 = Math.min(caixa.x0, x - folga);
    caixa.y0 = Math.min(caixa.y0, y - folga);
    caixa.x1 = Math.max(caixa.x1, x + folga);
    caixa.y1 = Math.max(caixa.y1, y + folga);
  }
  return caixa;
}

export const centroDe = (c: Caixa): Ponto => ({ x: (c.x0 + c.x1) / 2, y: (c.y0 + c.y1) / 2 });
export const naCaixa = (p: Ponto, c: Caixa, folga = 0) =>
  p.x >= c.x0 - folga && p.x <= c.x1 + folga && p.y >= c.y0 - folga && p.y <= c.y1 + folga;
export const seTocam = (a: Caixa, b: Caixa) => a.x0 <= b.x1 && a.x1 >= b.x0 && a.y0 <= b.y1 && a.y1 >= b.y0;
/** Whether the way from a to b leads through the box. On an upright or level one the division by zero tells, too. */
export function atravessa([a, b]: readonly [Ponto, Ponto], { x0, y0, x1, y1 }: Caixa): boolean {
  const emX = [(x0 - a.x) / (b.x - a.x), (x1 - a.x) / (b.x - a.x)];
  const emY = [(y0 - a.y) / (b.y - a.y), (y1 - a.y) / (b.y - a.y)];
  return Math.max(0, Math.min(...emX), Math.min(...emY)) < Math.min(1, Math.max(...emX), Math.max(...emY));
}
export const cantos = ({ x0, y0, x1, y1 }: Caixa): Ponto[] => [
  { x: x0, y: y0 },
  { x: x1, y: y0 },
  { x: x1, y: y1 },
  { x: x0, y: y1 },
];

/** The corners of a rectangle around its centre, turned by so many degrees. */
export const retangulo = (centro: Ponto, largura: number, altura: number, angulo = 0) =>
  cantos({ x0: -largura / 2, y0: -altura / 2, x1: largura / 2, y1: altura / 2 }).map((p) =>
    girar(somar(centro, p), centro, angulo),
  );

/** The circle of a bent line, with its sweep in radians; null for a straight one. */
export function circuloDe(arco: Arco): { centro: Ponto; raio: number; varredura: number } | null {
  const varredura = arco.curva ?? 0;
  const [a, b] = [ponta1(arco), ponta2(arco)];
  if (Math.abs(varredura) < 0.01 || distancia(a, b) < 1) return null;
  const centro = somar(entre(a, b), esquerda(menos(b, a)), 0.5 / Math.tan(varredura / 2));
  return { centro, raio: distancia(centro, a), varredura };
}

export function comprimentoDoArco(arco: Arco): number {
  const circulo = circuloDe(arco);
  return circulo ? circulo.raio * Math.abs(circulo.varredura) : distancia(ponta1(arco), ponta2(arco));
}

/** The point at a fraction of the way, and the direction there in degrees. */
export function noArco(arco: Arco, t: number): { p: Ponto; rumo: number } {
  const [a, b] = [ponta1(arco), ponta2(arco)];
  const circulo = circuloDe(arco);
  if (!circulo) return { p: entre(a, b, t), rumo: rumo(a, b) };
  const volta = graus(circulo.varredura);
  return { p: girar(a, circulo.centro, volta * t), rumo: rumo(a, b) + volta * (t - 0.5) };
}

/** The line as equal chords: two points when it is straight. */
export function pontosDoArco(arco: Arco): Ponto[] {
  const circulo = circuloDe(arco);
  if (!circulo) return [ponta1(arco), ponta2(arco)];
  const cordas = limitar(
    Math.min(Math.ceil(Math.abs(graus(circulo.varredura)) / 6), comprimentoDoArco(arco) >> 3),
    2,
    48,
  );
  return Array.from({ length: cordas + 1 }, (_, i) => noArco(arco, i / cordas).p);
}

/** The fraction of the way at which the line comes nearest to p. */
export function projetarNoArco(p: Ponto, arco: Arco): { t: number; distancia: number } {
  const cordas = lances(pontosDoArco(arco));
  let melhor = { t: 0, distancia: Infinity };
  for (const [i, [a, b]] of cordas.entries()) {
    const t = projetar(p, a, b);
    const d = distancia(p, entre(a, b, t));
    if (d < melhor.distancia) melhor = { t: (i + t) / cordas.length, distancia: d };
  }
  return melhor;
}

/** The sweep of the arc from a to b whose middle stands as far from the chord as p does. */
export function curvaPor(a: Ponto, b: Ponto, p: Ponto): number {
  const corda = distancia(a, b) || 1;
  const flecha = vetorial(menos(b, a), menos(p, a)) / corda;
  return radianos(limitar(emPassos(graus(-4 * Math.atan((2 * flecha) / corda)), 5), -300, 300));
}

/** The item for which `medir` gives least, when that is within `limite`. */
export function oMenor<T>(itens: Iterable<T>, medir: (item: T) => number, limite = Infinity): T | undefined {
  let melhor: T | undefined;
  let menor = limite;
  for (const item of itens) {
    const medida = medir(item);
    if (medida < menor) [melhor, menor] = [item, medida];
  }
  return melhor;
}
