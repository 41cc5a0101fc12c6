/*
 * Checks wall drawing and room detection on small plans whose results can be worked out by hand.
 * Walls go through MotorParedes, which cuts them into pieces with an outline and faces; most room
 * tests pass those outlines on to Comodos and compare areas, perimeters and holes. One property
 * test turns random house grids by any angle, and the last tests give Comodos polygons directly.
 */
import fc from 'fast-check';
import { describe, expect, it } from 'vitest';
import { Comodos } from './comodos';
import type { Parede } from './juntas';
import { MotorParedes } from './motorParedes';
import type { Par, Poligono } from './poligono';
import type { Ponto } from './vetor';

let proximo = 0;
const parede = (x1: number, y1: number, x2: number, y2: number, esp = 15): Parede => ({
  uid: `p${proximo++}`,
  x1,
  y1,
  x2,
  y2,
  esp,
});
/**
 * Six decimals hide floating-point noise; adding 0 turns the −0 that a value such as −1e-9 rounds
 * to into 0, which an exact comparison of numbers would tell apart.
 */
const pares = (pontos: readonly Ponto[] = []) => pontos.map(({ x, y }): Par => [+x.toFixed(6) + 0, +y.toFixed(6) + 0]);
const texto = (pontos?: readonly Ponto[]) => pares(pontos).join(' ');
/**
 * Two faces of each piece are its long sides, so what is left counts the end caps: two mitred
 * pieces with 3 faces each give 6 − 4 = 2.
 */
const tampas = (paredes: Parede[]) => MotorParedes.desenho(paredes).trechos.reduce((n, t) => n + t.faces.length - 2, 0);
const retangulo = (x0: number, y0: number, x1: number, y1: number): Poligono => [
  [x0, y0],
  [x1, y0],
  [x1, y1],
  [x0, y1],
];

describe('wall joints', () => {
  it('mitres a corner and caps only the free ends', () => {
    const paredes = [parede(0, 0, 100, 0, 20), parede(0, 0, 0, 100, 20)] as const;
    const { trechos, pontas } = MotorParedes.desenho(paredes);
    expect(trechos.map((t) => texto(t.poly))).toEqual(['-10,-10 100,-10 100,10 10,10', '10,10 10,100 -10,100 -10,-10']);
    expect(tampas([...paredes])).toBe(2);
    expect(texto(MotorParedes.quadro(paredes[0], pontas, 0.4, 50))).toBe('-10,-10 50,-10 50,10 10,10');
  });

  // Half of 20 over the sine of half the angle: 10 / sin(14.5°) is 39.9, while 28.9° would give
  // 40.07, and there the corner falls back to 10, the half thickness.
  it.each([
    [29, 39.9],
    [28.9, 10],
  ])('at %s° the corner lies %s from the node', (graus, distancia) => {
    const a = (graus * Math.PI) / 180;
    const [trecho] = MotorParedes.geometria([
      parede(0, 0, 300, 0, 20),
      parede(0, 0, 300 * Math.cos(a), 300 * Math.sin(a), 20),
    ]);
    expect(Math.hypot(...(pares(trecho?.poly)[0] ?? []))).toBeCloseTo(distancia, 1);
  });

  it('fills through a T and stops the outline at the stem', () => {
    const [esquerda, direita, haste] = MotorParedes.desenho([
      parede(-200, 0, 200, 0, 20),
      parede(0, 0, 0, 150, 10),
    ]).trechos;
    expect(texto(esquerda?.poly)).toBe('-200,-10 0,-10 0,10 -200,10');
    // The fill runs on to the node at x = 0, but the upper outline stops at −5, half the stem's
    // 10, so no line crosses the joint.
    expect(esquerda?.faces.map(texto)).toEqual(['-200,10 -5,10', '-200,-10 0,-10', '-200,-10 -200,10']);
    expect(texto(direita?.faces[0])).toBe('5,10 200,10');
    expect(texto(haste?.poly)).toBe('5,10 5,150 -5,150 -5,10');
  });

  // Each row gives the second wall, the pieces expected and the free ends. An end joins at 1 cm
  // but not at 1.1, and a fence neither cuts the wall nor counts as a piece.
  it.each([
    ['a crossing', parede(100, -50, 100, 50), 4, 4],
    ['an end 1 cm off the axis', parede(100, 1, 100, 90), 3, 3],
    ['an end 1.1 cm off the axis', parede(100, 1.1, 100, 90), 2, 4],
    ['ends 0.9 cm apart', parede(200.9, 0, 300, 0), 2, 2],
    ['ends 1.1 cm apart', parede(201.1, 0, 300, 0), 2, 4],
    ['a fence', { ...parede(100, -50, 100, 50), cerca: true }, 1, 2],
  ])('%s', (_, outra, pedacos, livres) => {
    const paredes = [parede(0, 0, 200, 0), outra];
    expect([MotorParedes.geometria(paredes).length, tampas(paredes)]).toEqual([pedacos, livres]);
  });

  it('leaves gaps open, with jambs, and drops slivers', () => {
    // A thickness of 0 is drawn as 15, hence ±7.5. The stretch from 399.6 to 400 is only 0.4 long
    // and yields no piece.
    const { trechos } = MotorParedes.desenho([parede(0, 0, 400, 0, 0)], () => [
      [100, 190],
      [300, 399.6],
    ]);
    expect(trechos.map((t) => [texto(t.poly), t.faces.length])).toEqual([
      ['0,-7.5 100,-7.5 100,7.5 0,7.5', 4],
      ['190,-7.5 300,-7.5 300,7.5 190,7.5', 4],
    ]);
  });

  it('sets a dimension line to the left', () => {
    const { a, b, m } = MotorParedes.cota({ x: 0, y: 0 }, { x: 250, y: 0 }, 30);
    expect([texto([a, b]), m]).toEqual(['0,30 250,30', 2.5]);
  });
});

describe('rooms', () => {
  // Axes of 415 by 315 with walls of 15 leave 400 by 300 inside and 430 by 330 outside.
  const sala = [parede(0, 0, 415, 0), parede(415, 0, 415, 315), parede(415, 315, 0, 315), parede(0, 315, 0, 0)];
  const ambientes = (paredes: Parede[]) => Comodos.ambientes(MotorParedes.geometria(paredes).map((t) => pares(t.poly)));

  it('finds the room and the outline of four walls', () => {
    expect(ambientes(sala)).toMatchObject({
      comodos: [{ area: 120_000, perimetro: 1400, centro: [207.5, 157.5], furos: [], poly: { length: 4 } }],
      contornos: [{ area: 430 * 330, perimetro: 1520 }],
    });
  });

  // The partition at 215 leaves depths of 215 − 15 = 200 and 315 − 215 − 15 = 85 across 400, so
  // 80,000 and 34,000; the order of the rooms is checked too.
  it.each([
    ['a gap', sala.slice(1), []],
    ['a wall drawn twice', [...sala, parede(0, 0, 415, 0)], [120_000]],
    ['a partition across', [...sala, parede(0, 215, 415, 215)], [80_000, 34_000]],
    ['a cross', [...sala, parede(0, 215, 415, 215), parede(115, 0, 115, 315)], [20_000, 57_000, 8500, 24_225]],
  ])('%s', (_, paredes, areas) => {
    expect(ambientes(paredes).comodos.map((c) => Math.round(c.area))).toEqual(areas);
  });

  it('keeps its rooms however the house is turned', () => {
    const lados = (maximo: number) => fc.array(fc.integer({ min: 200, max: 500 }), { minLength: 1, maxLength: maximo });
    const angulo = fc.double({ min: 0, max: 2 * Math.PI, noNaN: true });
    const somar = (medidas: number[]) => medidas.reduce((total, cm) => total + cm, 0);
    const emSequencia = (medidas: number[]) => [0, ...medidas.map((_, i) => somar(medidas.slice(0, i + 1)))];
    fc.assert(
      fc.property(lados(4), lados(3), angulo, (larguras, alturas, a) => {
        const [xs, ys] = [emSequencia(larguras), emSequencia(alturas)];
        const virada = (x1: number, y1: number, x2: number, y2: number) => {
          const [c, s] = [Math.cos(a), Math.sin(a)];
          return parede(x1 * c - y1 * s, x1 * s + y1 * c, x2 * c - y2 * s, x2 * s + y2 * c);
        };
        // Horizontal walls run the full width, upright ones row by row; `i` counts from the sliced
        // list, so `ys[i]` is the coordinate before `y`.
        const paredes = [
          ...ys.map((y) => virada(0, y, xs.at(-1) ?? 0, y)),
          ...xs.flatMap((x) => ys.slice(1).map((y, i) => virada(x, ys[i] ?? 0, x, y))),
        ];
        const polys = MotorParedes.geometria(paredes).map(({ poly }) => poly.map(({ x, y }): Par => [x, y]));
        const area = Comodos.ambientes(polys).comodos.reduce((total, comodo) => total + comodo.area, 0);
        // Each span loses one wall thickness, and the sum over all rooms factors into width times
        // height: spans 450 and 410 by 240 give 830 × 225 = 186,750.
        const semParedes = (medidas: number[]) => somar(medidas) - 15 * medidas.length;
        expect(area).toBeCloseTo(semParedes(larguras) * semParedes(alturas), 0);
      }),
      // Corners of these fall on the border between two cells.
      {
        examples: [
          [[450, 410], [240], (190.72440127842128 * Math.PI) / 180],
          [[270, 405, 280, 325], [225, 465], (127.2869348153472 * Math.PI) / 180],
          [[230, 265], [485, 260, 480], (154.37845889478922 * Math.PI) / 180],
        ],
      },
    );
  });

  it('makes a hole of a freestanding wall', () => {
    const { comodos } = ambientes([...sala, parede(100, 100, 200, 100, 10)]);
    expect(comodos).toMatchObject([{ area: 119_000, perimetro: 1620, centro: [207.5, 157.5] }]);
    expect(Comodos.noPonto(comodos, [150, 100])).toBeNull();
    expect(Comodos.noPonto(comodos, [150, 150])).toBe(comodos[0]);
  });

  it('labels a U in its widest leg', () => {
    const u: Poligono = [
      [0, 0],
      [100, 0],
      [100, 100],
      [80, 100],
      [80, 10],
      [10, 10],
      [10, 100],
      [0, 100],
    ];
    // The centroid would fall near x = 58, in the open middle; the right leg is 20 wide against
    // 10, and its middle is 90.
    expect(Comodos.pontoRotulo(u)[0]).toBe(90);
  });

  it('subtracts holes', () => {
    const partes = (furo: Poligono) =>
      Comodos.subtrair(retangulo(0, 0, 100, 100), [furo]).map((c) => [Math.round(c.area), c.furos.length]);
    expect(partes(retangulo(40, 40, 60, 60))).toEqual([[9600, 1]]);
    expect(partes(retangulo(30, -10, 60, 110))).toEqual([
      [3000, 0],
      [4000, 0],
    ]);
  });
});
