/** Solids as plain triangles, for the 3D view and for sections. A plan point (x, y) at height h is (x, h, y). */
import type { NomeDeLista, Ponto } from '@/engenharia/desenho';
import { area, arestas, noAnel } from '@/engenharia/geometria/poligono';
import { distancia, esquerda, menos, produtoEscalar, somar, vetorial } from '../modelo/plano';

export type Vertice = [x: number, altura: number, y: number];

export interface Acabamento {
  cor: string;
  textura?: 'ladrilho' | 'tabuas' | 'telhas';
  opacidade?: number;
  polido?: boolean;
  aceso?: boolean;
}

/** How the views name the elements of each list. */
export const KINDS = {
  paredes: 'parede',
  portas: 'porta',
  janelas: 'janela',
  comodos: 'comodo',
  equipamentos: 'equip',
  cabos: 'cabo',
  condutos: 'conduto',
  escadas: 'escada',
  telhados: 'telhado',
  eixos: 'eixo',
  forros: 'forro',
  bancadas: 'bancada',
  cotas: 'cota',
  textos: 'texto',
} as const satisfies Record<NomeDeLista, string>;

export interface ModeloRef {
  kind: (typeof KINDS)[NomeDeLista] | 'laje';
  uid: string;
}

/** A part of an element in one finish. */
export interface Peca {
  ref: ModeloRef;
  acabamento: Acabamento;
  /** nine numbers for each triangle, wound to face outwards */
  pos: number[];
  /** six numbers for each line that a drawing of it shows */
  linhas: number[];
  /** The uprights of a round side, which show only where they are its outline: foot, top and the two neighbours. */
  geratrizes: Record<'pe' | 'topo' | 'antes' | 'depois', Vertice>[];
  /** One chord of a curved element brings its own normals. */
  nor?: number[];
}

export function novaPeca(pecas: Peca[], ref: ModeloRef, acabamento: Acabamento): Peca {
  const peca = { ref, acabamento, pos: [], linhas: [], geratrizes: [] };
  pecas.push(peca);
  return peca;
}

/** A level, or a plane over the plan. */
export type Altura = number | ((p: Ponto) => number);

export const em = (p: Ponto, altura: Altura): Vertice => [p.x, typeof altura === 'number' ? altura : altura(p), p.y];

/** A convex face, as a fan. */
export function face({ pos }: Peca, vertices: Vertice[]) {
  for (let i = 2; i < vertices.length; i++)
    pos.push(...noAnel(vertices, 0), ...noAnel(vertices, i - 1), ...noAnel(vertices, i));
}

export function riscar({ linhas }: Peca, vertices: Vertice[], fechado = false) {
  for (const [a, b] of arestas(vertices).slice(0, fechado ? undefined : -1)) linhas.push(...a, ...b);
}

const giroEm = (anel: Ponto[], i: number) => {
  const [antes, depois] = [menos(noAnel(anel, i), noAnel(anel, i - 1)), menos(noAnel(anel, i + 1), noAnel(anel, i))];
  return Math.atan2(vetorial(antes, depois), produtoEscalar(antes, depois));
};

/** An outline with its holes, in convex parts. */
function partesDe(aneis: Ponto[][]): Ponto[][] {
  const [borda = []] = aneis;
  if (aneis.length === 1 && borda.every((_, i) => giroEm(borda, i) > -1e-9)) return aneis;
  const lados = aneis.flatMap((anel) => arestas(anel));
  const ys = [...new Set(aneis.flat().map(({ y }) => y))].sort((a, b) => a - b);
  return ys.slice(1).flatMap((y1, i) => {
    const y0 = noAnel(ys, i);
    const meio = (y0 + y1) / 2;
    const cruzam = lados
      .filter(([a, b]) => a.y > meio !== b.y > meio)
      .map(([a, b]) => (y: number) => ({ x: a.x + ((b.x - a.x) * (y - a.y)) / (b.y - a.y), y }))
      .sort((a, b) => a(meio).x - b(meio).x);
    return cruzam.flatMap((de, n) => {
      const ate = cruzam[n + 1];
      return ate && n % 2 === 0 ? [[de(y0), ate(y0), ate(y1), de(y1)]] : [];
    });
  });
}

/** A turn of less than this is part of a curve, and no corner; radians. */
const QUINA = 0.6;

/** The solid between two heights over an outline, which is followed by its holes. */
export function prisma(peca: Peca, contornos: Ponto[][], baixo: Altura, cima: Altura, { comLinhas = true } = {}) {
  const aneis = contornos.map((anel, i) =>
    area(anel.map(({ x, y }) => [x, y])) > 0 === (i === 0) ? anel : [...anel].reverse(),
  );
  const noNivel = (pontos: Ponto[], altura: Altura) => pontos.map((p) => em(p, altura));
  for (const parte of partesDe(aneis)) {
    face(peca, noNivel(parte, baixo));
    face(peca, noNivel(parte, cima).reverse());
  }
  for (const anel of aneis) {
    for (const [a, b] of arestas(anel)) face(peca, [em(a, baixo), em(a, cima), em(b, cima), em(b, baixo)]);
    if (comLinhas) contornar(peca, anel, baixo, cima);
  }
}

/** Only the lines of a prism. */
export function contornar(peca: Peca, anel: Ponto[], baixo: Altura, cima: Altura) {
  for (const altura of [baixo, cima])
    riscar(
      peca,
      anel.map((p) => em(p, altura)),
      true,
    );
  for (const [i, p] of anel.entries()) {
    const pe = em(p, baixo);
    const topo = em(p, cima);
    if (Math.abs(giroEm(anel, i)) > QUINA) riscar(peca, [pe, topo]);
    else peca.geratrizes.push({ pe, topo, antes: em(noAnel(anel, i - 1), 0), depois: em(noAnel(anel, i + 1), 0) });
  }
}

/** The outline of a board that stands on a → b. */
export function tabua(a: Ponto, b: Ponto, espessura: number): Ponto[] {
  const normal = esquerda(menos(b, a));
  const meia = espessura / 2 / (distancia(a, b) || 1);
  return [somar(a, normal, -meia), somar(b, normal, -meia), somar(b, normal, meia), somar(a, normal, meia)];
}

/** The plane that climbs from one height at a to another at b. */
export const rampa = (a: Ponto, de: number, b: Ponto, ate: number) => (p: Ponto) =>
  de + ((ate - de) * produtoEscalar(menos(p, a), menos(b, a))) / (distancia(a, b) ** 2 || 1);

export const disco = (centro: Ponto, raioX: number, raioY = raioX): Ponto[] =>
  Array.from({ length: 16 }, (_, i) => ({
    x: centro.x + raioX * Math.cos((i * Math.PI) / 8),
    y: centro.y + raioY * Math.sin((i * Math.PI) / 8),
  }));

/** A square bar between two points, upright or not. */
export function barra(peca: Peca, de: Vertice, ate: Vertice, lado: number, opcoes?: { comLinhas: boolean }) {
  const [a, b] = [de, ate].map(([x, , y]) => ({ x, y })) as [Ponto, Ponto];
  if (distancia(a, b) < 1) {
    const pe = tabua({ x: a.x - lado / 2, y: a.y }, { x: a.x + lado / 2, y: a.y }, lado);
    return prisma(peca, [pe], Math.min(de[1], ate[1]), Math.max(de[1], ate[1]), opcoes);
  }
  const nivel = (desvio: number) => rampa(a, de[1] + desvio, b, ate[1] + desvio);
  prisma(peca, [tabua(a, b, lado)], nivel(-lado / 2), nivel(lado / 2), opcoes);
}
