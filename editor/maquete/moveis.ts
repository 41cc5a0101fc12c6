/** Furniture as a few blocks each. */

/** From and to: across and from back to front (−50 to 50), and upwards (0 to 100), in percent of its size. */
export type Bloco = [
  x0: number,
  x1: number,
  y0: number,
  y1: number,
  z0: number,
  z1: number,
  cor: string,
  redondo?: true,
];

/**
 * Shared finishes, so that a change here recolours each piece of furniture that uses the name.
 */
const TECIDO = '#64798f';
const ALMOFADA = '#8195a9';
const MADEIRA = '#a9784a';
const BRANCO = '#f6f6f4';
const ESCURO = '#23272e';
const INOX = '#c3c8ce';

/**
 * Four legs whose outer edges lie at ±x and ±y, growing inwards by `grossura`. With `pes(47, 28,
 * 94)` they start at −47 and 42 across and at −28 and 23 in depth, each 5 thick, and end at 94,
 * where the table top begins.
 */
const pes = (x: number, y: number, altura: number, grossura = 5): Bloco[] =>
  [-x, x - grossura].flatMap((x0) =>
    [-y, y - grossura].map((y0): Bloco => [x0, x0 + grossura, y0, y0 + grossura, 0, altura, MADEIRA]),
  );

/**
 * `braco` is the width of one arm, and the seat fills what is left. With 10 the arms take −50 to
 * −40 and 40 to 50, and the seat −40 to 40. It ends at 48, just behind the front of the arms.
 */
const estofado = (braco: number): Bloco[] => [
  [-50, 50, -50, -25, 0, 100, TECIDO],
  [-50, braco - 50, -25, 50, 0, 72, TECIDO],
  [50 - braco, 50, -25, 50, 0, 72, TECIDO],
  [braco - 50, 50 - braco, -25, 48, 0, 52, ALMOFADA],
];

/**
 * Height 100 is the top of the cover, so the headboard at 180 and the pillows at 96 to 114 rise
 * above the nominal size on purpose. Each pair gives one pillow's extent across, which should stay
 * within −48 and 48 to lie on the sheet.
 */
const cama = (...travesseiros: [number, number][]): Bloco[] => [
  [-50, 50, -50, -46, 0, 180, MADEIRA],
  [-50, 50, -46, 50, 0, 50, MADEIRA],
  [-48, 48, -46, -16, 50, 96, BRANCO],
  [-49, 49, -16, 49, 50, 100, ALMOFADA],
  ...travesseiros.map(([x0, x1]): Bloco => [x0, x1, -43, -24, 96, 114, BRANCO]),
];

/**
 * Two chairs on each long side, at −35 to −10 and 10 to 35. The seats reach in to ±22, under a
 * table top that ends at ±31, and their upper face at 60 stays clear of its underside at 94.
 */
const cadeirasDaMesa = [-35, 10].flatMap((x): Bloco[] => [
  [x, x + 25, -47, -22, 52, 60, TECIDO],
  [x, x + 25, -50, -47, 0, 118, MADEIRA],
  [x, x + 25, 22, 47, 52, 60, TECIDO],
  [x, x + 25, 47, 50, 0, 118, MADEIRA],
]);

/**
 * The keys are plain strings, so the compiler does not notice a misspelled one. Blocks may go
 * beyond 100 in height, as the screen on `estante_tv` does at 232. The arrays are shared by
 * whoever reads them, so scale into new values and do not change them in place.
 */
export const MOVEIS: Record<string, Bloco[]> = {
  sofa: estofado(10),
  poltrona: estofado(18),
  mesa: [[-50, 50, -31, 31, 94, 100, MADEIRA], ...pes(47, 28, 94), ...cadeirasDaMesa],
  mesa_redonda: [
    [-50, 50, -50, 50, 95, 100, MADEIRA, true],
    [-5, 5, -5, 5, 4, 95, ESCURO, true],
    [-24, 24, -24, 24, 0, 4, ESCURO, true],
  ],
  cadeira: [[-50, 50, -50, 50, 45, 51, TECIDO], [-50, 50, -50, -40, 51, 100, MADEIRA], ...pes(50, 50, 45, 9)],
  escrivaninha: [[-50, 50, -50, 50, 95, 100, MADEIRA], [-20, 20, -32, -27, 100, 148, ESCURO], ...pes(48, 46, 95)],
  cama_casal: cama([-42, -4], [4, 42]),
  cama_solteiro: cama([-32, 32]),
  armario: [
    [-50, 50, -50, 46, 0, 100, MADEIRA],
    [-49, -0.4, 46, 50, 3, 99, '#d9c3a3'],
    [0.4, 49, 46, 50, 3, 99, '#d9c3a3'],
  ],
  estante_tv: [
    [-50, 50, -50, 50, 0, 100, MADEIRA],
    [-34, 34, -16, -6, 100, 232, ESCURO],
  ],
  geladeira: [
    [-50, 50, -50, 42, 0, 100, INOX],
    [-50, 50, 42, 50, 2, 66, INOX],
    [-50, 50, 42, 50, 67, 100, INOX],
  ],
  fogao: [
    [-50, 50, -50, 48, 0, 97, INOX],
    [-48, 48, -48, 46, 97, 100, ESCURO],
    [-40, 40, 48, 50, 22, 72, ESCURO],
  ],
  pia: [
    [-48, 48, -50, 44, 0, 95, BRANCO],
    [-50, 50, -50, 50, 95, 100, '#7d8187'],
    [-38, 0, -28, 34, 100, 101, INOX],
    [-21, -17, -44, -36, 100, 128, INOX, true],
  ],
  lavadora: [
    [-50, 50, -50, 50, 0, 96, BRANCO],
    [-36, 36, -28, 42, 96, 100, ALMOFADA, true],
  ],
  vaso: [
    [-50, 50, -50, -22, 0, 180, BRANCO],
    [-34, 34, -30, 36, 0, 70, BRANCO, true],
    [-48, 48, -30, 50, 70, 100, BRANCO, true],
  ],
  lavatorio: [
    [-16, 16, -40, 4, 0, 82, BRANCO, true],
    [-50, 50, -50, 50, 82, 100, BRANCO],
    [-34, 34, -24, 40, 100, 101, INOX, true],
  ],
  box: [[-50, 50, -50, 50, 0, 3, BRANCO]],
  carro: [
    [-48, 48, -50, 50, 16, 60, '#b3382f'],
    [-42, 42, -34, 16, 60, 96, '#2f3d4a'],
    [-42, 42, -34, 16, 96, 100, '#b3382f'],
    ...[-38, 24].map((y): Bloco => [-50, 50, y, y + 14, 0, 38, ESCURO]),
  ],
  planta: [
    [-24, 24, -24, 24, 0, 30, '#b9603c', true],
    [-38, 38, -38, 38, 30, 48, '#4c8040', true],
    [-50, 50, -50, 50, 48, 78, '#58914a', true],
    [-32, 32, -32, 32, 78, 100, '#66a356', true],
  ],
};
