/** Furniture and fittings, drawn at their true size. */
import type { Item } from './item';
import { caixa, circulo } from './simbolos';

/**
 * The full drawing square, from -16 to 16 both ways.
 */
const INTEIRO = caixa(32, 32, 1.5);

/**
 * Drawings are laid out on the same 32-unit square whatever the real measures, which come from
 * tamanho in cm. There is no sub, so tipo alone is the key and must not repeat.
 */
const movel = (tipo: string, nome: string, tamanho: Item['tamanho'], traco: string, fundo = INTEIRO): Item => ({
  tipo,
  nome,
  tamanho,
  simbolo: { fundo, traco },
  z: 0,
});

/**
 * Four circles of radius 4 at x -7 and 7, y -8 and 5. They end at y 9, clear of the stove's front
 * line at y 12.
 */
const BOCAS = [-7, 7].flatMap((x) => [-8, 5].map((y) => circulo(4, x, y))).join('');
/**
 * Two chairs on either long side, reaching from y 10 to 16 and mirrored above. They touch the
 * 20-unit table top, so the depth of 140 cm takes in the chairs.
 */
const CADEIRAS = [-7, 7].flatMap((x) => [-13, 13].map((y) => caixa(8, 6, 1.5, x, y))).join('');

/**
 * ehMovel recognises furniture by this very array, so the category must hold it and not a copy.
 */
export const MOVEIS: Item[] = [
  movel('sofa', 'Sofá', [200, 90, 80], 'M-12.5 16V-8H12.5V16M-4.2-8V16M4.2-8V16'),
  movel('poltrona', 'Poltrona', [85, 85, 80], 'M-10 16V-8H10V16'),
  movel('mesa', 'Mesa de jantar', [160, 140, 76], '', caixa(32, 20, 1) + CADEIRAS),
  movel('mesa_redonda', 'Mesa redonda', [110, 110, 76], circulo(13.5), circulo(16)),
  movel('cadeira', 'Cadeira', [45, 48, 90], 'M-16-9H16', caixa(32, 32, 5)),
  movel('escrivaninha', 'Mesa de trabalho', [130, 65, 75], `M-6-9H6${caixa(11, 7, 1, 0, 4)}`),
  movel(
    'cama_casal',
    'Cama de casal',
    [140, 190, 55],
    `${caixa(12, 5, 1.5, -7.5, -11)}${caixa(12, 5, 1.5, 7.5, -11)}M-16-6H16M-16-2H16`,
  ),
  movel('cama_solteiro', 'Cama de solteiro', [90, 190, 55], `${caixa(22, 5, 1.5, 0, -11)}M-16-6H16M-16-2H16`),
  movel('armario', 'Armário', [180, 55, 210], 'M-16 0H16M-11-9V9M-6-9V9M6-9V9M11-9V9M0-16V16'),
  movel('estante_tv', 'Estante com TV', [160, 40, 50], caixa(22, 5, 0, 0, -4)),
  movel('geladeira', 'Geladeira', [70, 70, 180], 'M-16 11H16M0-10V4M-6-6.5L6 .5M6-6.5L-6 .5'),
  movel('fogao', 'Fogão', [60, 60, 90], `${BOCAS}M-16 12H16`),
  movel('pia', 'Pia de cozinha', [120, 55, 90], `${caixa(12, 20, 3, -6, 1)}M-6-14v8M4-6h9M4 1h9M4 8h9`),
  movel('lavadora', 'Máquina de lavar', [62, 65, 100], `M-16-10H16${circulo(10, 0, 3)}`),
  movel(
    'vaso',
    'Vaso sanitário',
    [38, 65, 42],
    'M-8-3H8V4a8 8 0 0 1-16 0z',
    `${caixa(32, 9, 2, 0, -11.5)}M-14-7H14V3a14 13 0 0 1-28 0z`,
  ),
  movel('lavatorio', 'Lavatório', [55, 42, 85], `${circulo(11, 0, 2)}M0-14v9`, caixa(32, 32, 5)),
  movel('box', 'Box', [90, 90, 190], `M-16-16L16 16M16-16L-16 16${circulo(2)}`),
  movel(
    'carro',
    'Carro',
    [180, 430, 145],
    'M-13 7q13 4 26 0l-2-4H-11zM-11 3V-8H11V3M-11-8l-1-4H12l-1 4',
    caixa(32, 32, 5),
  ),
  movel('planta', 'Planta', [70, 70, 120], 'M0-12V12M-12 0H12M-8-8L8 8M8-8L-8 8', circulo(16)),
];
