/*
 * Checks the model of a house of 8 × 4 m by numbers that can be worked out by hand: volumes,
 * heights, sides of roofs, the sun's direction, the path of a walker and the upright lines of
 * sections and facades. The drawings are opened through abrirDesenho and mostly built from the
 * same few walls, door, stair and roof. A change to one of these shared pieces therefore shifts
 * expected values in several groups at once. Plan measures are in cm, while volumes are compared
 * in m³.
 */
import { describe, expect, test } from 'vitest';
import type { Andar, Vista } from '@/engenharia/desenho';
import type { Poligono } from '@/engenharia/geometria/poligono';
import { abrirDesenho } from '../modelo/documento';
import { ficouDescoberto, ladosPara } from '../modelo/estrutura';
import { lances, segmento } from '../modelo/plano';
import { rumoDoSol } from '../visao3d/cenario';
import { elevacaoDe } from '../vistas/elevacao';
import { caminhar } from './caminhada';
import { alturaNaMaquete } from './instalacoes';
import { maqueteDe } from './maquete';
import type { Vertice } from './pecas';

const RETANGULO: Poligono = [
  [0, 0],
  [800, 0],
  [800, 400],
  [0, 400],
];
/** Walls 20 thick around 8 × 4 m; "p2" is the one at the bottom, from right to left. */
const paredes = lances(
  RETANGULO.map(([x, y]) => ({ x, y })),
  true,
).map(([a, b], i) => ({ uid: `p${i}`, ...segmento(a, b), esp: 20 }));
/**
 * The wall is 800 long, so the middle puts the door at x = 400 and its sides at 360 and 440, which
 * the walking and facade tests count on.
 */
const porta = { uid: 'porta', parede: 'p2', pos: 0.5, largura: 80 };
const escada = { uid: 'escada', x: 150, y: 100 };
const telhado = {
  uid: 'telhado',
  contorno: RETANGULO,
  tipos: ladosPara(RETANGULO, 2).map((kind) => ({ kind, pitch: 45 })),
};

/**
 * Each floor gets the shared walls unless it brings its own; {} is a floor with nothing but them.
 */
const casa = (...andares: Partial<Andar>[]) =>
  abrirDesenho({ v: 1, andares: andares.map((andar) => ({ paredes, ...andar })) }).desenho;

/** In m³. It comes out right only for closed solids whose faces all look outwards. */
function volumeDe(andares: Partial<Andar>[], kind: string) {
  // Only the last floor is measured, so a slab cut by a stair needs a second floor above the
  // stair's own.
  const pecas = maqueteDe(casa(...andares)).at(-1)?.pecas ?? [];
  const pos = pecas.filter(({ ref }) => ref.kind === kind).flatMap((peca) => peca.pos);
  let volume = 0;
  for (let i = 0; i < pos.length; i += 9) {
    const [a, b, c] = [0, 3, 6].map((n) => pos.slice(i + n, i + n + 3)) as [Vertice, Vertice, Vertice];
    // A triangle's corners and the origin span a tetrahedron, and this product is six times its
    // signed volume. Over a closed solid the parts outside cancel out; a face turned inwards would
    // count with the wrong sign.
    volume +=
      a[0] * (b[1] * c[2] - b[2] * c[1]) + a[1] * (b[2] * c[0] - b[0] * c[2]) + a[2] * (b[0] * c[1] - b[1] * c[0]);
  }
  // The 6 belongs to the tetrahedra, and the million turns cm³ into m³.
  return volume / 6e6;
}

describe('solids', () => {
  const janela = { uid: 'janela', parede: 'p0', pos: 0.5, largura: 100 };
  // An angle of π over a chord of 400 is a half circle of radius 200, so the wall is 2π m long.
  const curva = { uid: 'p0', x1: 0, y1: 0, x2: 400, y2: 0, curva: Math.PI, esp: 20 };
  // Walls count as length × height less openings, times thickness: (24 × 2.8 - 1.68 - 1.1) × 0.2
  // is about 12.88. Over the door the window adds only its own 0.3 to the 2.1 of height. The slab
  // measures 8.2 × 4.2 because it reaches the outer faces of the walls. One decimal allows an
  // error of 0.05 m³, well under the 0.44 that the stair's opening takes from the slab.
  test.each<[string, Partial<Andar>[], string, number]>([
    [
      'walls less their openings',
      [{ portas: [porta], janelas: [janela] }],
      'parede',
      (24 * 2.8 - 0.8 * 2.1 - 1.1) * 0.2,
    ],
    [
      'a window over a door',
      [{ portas: [porta], janelas: [{ ...porta, uid: 'j', peitoril: 230, altura: 30 }] }],
      'parede',
      (24 * 2.8 - 0.8 * 2.4) * 0.2,
    ],
    [
      'a curved wall with a window',
      [{ paredes: [curva], janelas: [janela] }],
      'parede',
      (2 * Math.PI * 2.8 - 1.1) * 0.2,
    ],
    ['a slab less the opening of the stair from below', [{ escadas: [escada] }, {}], 'laje', (8.2 * 4.2 - 3.64) * 0.12],
    [
      'a slab that the stair does not cut',
      [{ escadas: [{ ...escada, cortarPiso: false }] }, {}],
      'laje',
      8.2 * 4.2 * 0.12,
    ],
    ['nothing of what is hidden', [{ escadas: [{ ...escada, oculto: true }] }], 'escada', 0],
  ])('%s', (_, andares, kind, esperado) => expect(volumeDe(andares, kind)).toBeCloseTo(esperado, 1));

  // The module lies 100 inside the eaves at 45°, so the roof has risen by 100 over the walls of
  // 280. Tiles 10 thick measure 14.14 upright, and the gap of 8 brings it to about 402.14.
  test('a light hangs under the lining, and a solar module lies on the tiles', () => {
    const [andar] = casa({ telhados: [telhado], forros: [{ uid: 'f', x: 50, y: 50, altura: 250 }] }).andares as [Andar];
    const altura = (tipo: string, sub?: string) => alturaNaMaquete({ uid: 'e', tipo, sub, x: 400, y: 100 }, andar);
    expect(altura('lampada', 'teto')).toBe(250);
    expect(altura('placa_solar')).toBeCloseTo(280 + 100 + 10 * Math.SQRT2 + 8);
  });
});

// One letter for each side in the order of the outline, g for a gable. With two slopes the gables
// of the rectangle fall on its short sides; the square has no longer side, and its first one
// decides.
test.each<[Poligono, 1 | 2, string]>([
  [RETANGULO, 1, 'pggg'],
  [RETANGULO, 2, 'pgpg'],
  [
    [
      [0, 0],
      [400, 0],
      [400, 400],
      [0, 400],
    ],
    2,
    'pgpg',
  ],
  [
    [
      [0, 0],
      [900, 0],
      [900, 400],
      [400, 400],
      [400, 900],
      [0, 900],
    ],
    2,
    'pgppgp',
  ],
])('the gables of roof %#', (contorno, aguas, esperado) =>
  expect(
    ladosPara(contorno, aguas)
      .map((kind) => kind[0])
      .join(''),
  ).toBe(esperado),
);

test('a roof tells when its slopes do not reach a wing', () => {
  // The flat list is read in pairs, x at the even places. It draws a U, 900 wide, with two wings
  // of 300; only the single slope fails to cover it.
  const contorno = [0, 0, 900, 0, 900, 1200, 600, 1200, 600, 400, 300, 400, 300, 1200, 0, 1200].flatMap(
    (x, i, todos): Poligono => (i % 2 ? [] : [[x, todos[i + 1] ?? 0]]),
  );
  const com = (aguas: 1 | 2 | 4) => ({ contorno, tipos: ladosPara(contorno, aguas).map((kind) => ({ kind })) });
  expect([com(1), com(2), com(4)].map(ficouDescoberto)).toEqual([true, false, false]);
});

test('the morning sun stands where the plan has its east', () => {
  // On the equator in March the sun at 8 is roughly 30° high, so its level part is about 0.87, a
  // little over the limit of 0.8. Turning the plan by 90 moves the east from x to y, the third
  // component.
  const manha = { latitude: 0, mes: 3, hora: 8 };
  expect(rumoDoSol(manha, 0)[0]).toBeGreaterThan(0.8);
  expect(rumoDoSol(manha, 90)[2]).toBeGreaterThan(0.8);
});

describe('walking', () => {
  // The window at 0.2 lies at x = 640, because p2 runs from right to left.
  const sobrado = casa(
    { portas: [porta], janelas: [{ uid: 'j', parede: 'p2', pos: 0.2, largura: 120 }], escadas: [escada] },
    {},
  );
  test('a door lets through; a wall and a window do not', () => {
    // Starts 200 outside the wall's middle line and asks for 300 inwards: reaching 300 means the
    // whole way was free, while more than 410 means stopping before the outer face.
    const entrar = (x: number) => caminhar(sobrado, { x, y: 600, chao: 0 }, { x: 0, y: -300 }).y;
    expect(entrar(400)).toBeCloseTo(300);
    expect(entrar(100)).toBeGreaterThan(410);
    expect(entrar(640)).toBeGreaterThan(410);
  });
  test('a stair leads to the floor above and back; beside it one stays below', () => {
    const emCima = caminhar(sobrado, { x: 100, y: 100, chao: 0 }, { x: 600, y: 0 });
    // The wall height of 280 plus the slab of 12 above it.
    expect(emCima.chao).toBe(292);
    expect(caminhar(sobrado, emCima, { x: -600, y: 0 }).chao).toBe(0);
    // At y = 250 the path passes beside the treads, so the upper floor stays out of a foot's
    // reach.
    expect(caminhar(sobrado, { x: 100, y: 250, chao: 0 }, { x: 600, y: 0 }).chao).toBe(0);
  });
});

describe('elevations', () => {
  // Built once and shared, since the tests below only vary the view.
  const pavimentos = maqueteDe(
    casa({
      portas: [porta],
      equipamentos: [
        { uid: 'qd', tipo: 'quadro', x: 200, y: 11 },
        { uid: 'm', tipo: 'mesa_redonda', x: 600, y: 100 },
      ],
    }),
  );
  /** The model's x of each upright line of a layer, at 1:50. */
  function prumos(camada: string, y: number, outros: Partial<Vista> = {}) {
    const vista: Vista = {
      uid: 'v',
      tipo: 'corte',
      escala: 50,
      template: 'eletrica',
      a: { x: -100, y },
      b: { x: 900, y },
      ...outros,
    };
    const linhas = elevacaoDe(vista, pavimentos)
      .itens()
      .filter((item) => item.camada === camada);
    // At 1:50 one unit on the sheet is 5 cm. The drawing starts 3 from its edge and the view at x
    // = -100, so a line at 21 comes back as -10.
    const xs = linhas.flatMap(({ pts: [a, b] = [] }) =>
      a && b && a[0] === b[0] ? [Math.round((a[0] - 3) * 5 - 100)] : [],
    );
    return [...new Set(xs)].sort((a, b) => a - b);
  }
  test('a section cuts the walls at their true size', () => expect(prumos('CORTE', 200)).toEqual([-10, 10, 790, 810]));
  test('it shows the board on the wall beyond, unless depth, discipline or choice leave it out', () => {
    // The board is 36 wide around x = 200, hence its sides at 182 and 218.
    expect(prumos('VISTA', 200)).toEqual(expect.arrayContaining([182, 218]));
    // Each variant alone must hide it: the board is 189 from the cutting line, beyond a depth of
    // 100.
    for (const outros of [{ profundidade: 100 }, { template: 'cftv' as const }, { ocultos: ['qd'] }])
      expect(prumos('VISTA', 200, outros)).not.toContain(182);
  });
  test('a round leg shows its outline, and no more', () =>
    expect(prumos('VISTA', 200, { template: 'arquitetura' }).filter((x) => x > 590 && x < 610)).toHaveLength(2));
  // Seen from y = 600, the ends of the wall and the sides of the door show. A facade cuts nothing,
  // so the layer of cuts must stay empty.
  test('a facade shows the door and hides what is inside', () => {
    const vistos = prumos('VISTA', 600, { tipo: 'fachada' });
    expect(vistos).toEqual(expect.arrayContaining([-10, 360, 440, 810]));
    expect(vistos).not.toContain(182);
    expect(prumos('CORTE', 600, { tipo: 'fachada' })).toEqual([]);
  });
});
