/** Cameras, alarms, access control and networks. */
import type { Item } from './item';
import { caixa, circulo, type Simbolo } from './simbolos';

/**
 * The values in padrao are copied into a camera when it is placed, so changing them here affects
 * new ones only, while symbol and usual height are looked up again each time. The height is capped
 * by the storey: with a 240 cm ceiling, alturaDe gives 240 and not 250.
 */
const camera = (sub: string, nome: string, simbolo: Simbolo, angulo: number, alcanceIV: number): Item => ({
  tipo: 'camera',
  sub,
  nome,
  simbolo,
  z: 250,
  sigla: 'CAM',
  padrao: { pixels: 1920, angulo, alcanceIV },
});

/**
 * A box centred on the origin, told apart by its letters alone.
 */
const aparelho = (letra: string): Simbolo => ({ fundo: caixa(30, 19, 3), letra });
/**
 * The box is moved up by 5, so it spans y -16 to 6, and the letters move with it to stay in its
 * middle.
 */
const painel = (letra: string): Simbolo => ({ fundo: caixa(28, 22, 3, 0, -5), letra, letraY: -5 });
/**
 * The height decides the mounting: 30 or 150 puts the point on a wall, 0 leaves it on the floor.
 * Since z must be a number here, a ceiling device has to be written out as a full entry.
 */
const instalacao = (sub: string, nome: string, simbolo: Simbolo, z: number): Item => ({
  tipo: 'simbolo_instalacao',
  sub,
  nome,
  simbolo,
  z,
  naParede: z > 0,
});

/**
 * Widens from 6 units at y 6 to 16 units at y 15. The bodies of the bullet and Wi-Fi cameras both
 * end at y 6, so the lens joins them without a gap.
 */
const LENTE = 'M-3 6L-8 15H8L3 6z';

/**
 * Order matters beyond the menu. An unknown camera subtype takes the look of the bullet, the first
 * of its type. CFTV is also the first category, so "central_cftv" plays that part for
 * "simbolo_instalacao", whose other entries are spread over later lists.
 */
export const CFTV: Item[] = [
  camera('bullet', 'Câmera bullet', { fundo: caixa(14, 21, 3, 0, -4.5), cheio: LENTE, traco: 'M-7 1H7' }, 90, 30),
  camera('dome', 'Câmera dome', { fundo: circulo(13), traco: circulo(8), cheio: circulo(3.5, 0, 6) }, 105, 20),
  camera(
    'ptz',
    'Câmera speed dome',
    { fundo: circulo(9), cheio: circulo(3.5, 0, 4), traco: 'M-11 9A14 14 0 1 1 11 9M-15 8l4 1 1-4M15 8l-4 1-1-4' },
    60,
    100,
  ),
  camera(
    'wifi',
    'Câmera Wi-Fi',
    { fundo: caixa(14, 12, 3), cheio: LENTE, traco: 'M-5-9q5-4 10 0M-9-12q9-7 18 0' },
    110,
    10,
  ),
  { tipo: 'dvr', nome: 'Gravador DVR', simbolo: aparelho('DVR'), z: 150, hub: true, padrao: { canais: 8 } },
  { tipo: 'nvr', nome: 'Gravador NVR', simbolo: aparelho('NVR'), z: 150, hub: true, padrao: { canais: 8 } },
  {
    tipo: 'hd',
    nome: 'HD de gravação',
    simbolo: { fundo: caixa(21, 28, 3), traco: `${circulo(7, 0, -3)}M-6 10L0-2` },
    z: 150,
    hub: true,
  },
  { tipo: 'fonte', nome: 'Fonte 12 V', simbolo: aparelho('12V'), z: 150, hub: true },
  {
    tipo: 'nobreak',
    nome: 'Nobreak',
    simbolo: { fundo: caixa(20, 28, 3), cheio: 'M2-9L-5 2H0L-2 9L5-2H0z' },
    z: 0,
    hub: true,
  },
  { tipo: 'monitor', nome: 'Monitor', simbolo: { fundo: caixa(28, 19, 2, 0, -3), traco: 'M0 7v5M-6 12H6' }, z: 150 },
  instalacao('central_cftv', 'Central de CFTV', painel('CFTV'), 150),
];

/**
 * The alarm centre is a type of its own, with the key "central", and unlike the panels built by
 * instalacao it is a hub. An unknown sensor subtype looks like the presence sensor, which comes
 * first among them, but keeps its own type and subtype.
 */
export const ALARME: Item[] = [
  { tipo: 'central', nome: 'Central de alarme', simbolo: painel('AL'), z: 180, naParede: true, hub: true },
  {
    tipo: 'sensor',
    sub: 'presenca',
    nome: 'Sensor de presença',
    simbolo: { fundo: 'M-10-16H10v4a10 10 0 0 1-20 0z', traco: 'M-8 2q8 6 16 0M-12 7q12 9 24 0' },
    z: 220,
    naParede: true,
  },
  {
    tipo: 'sensor',
    sub: 'abertura',
    nome: 'Sensor de abertura',
    simbolo: { fundo: caixa(12, 20, 2, -5, -6), cheio: caixa(5, 14, 1, 8, -6) },
    z: 200,
    naParede: true,
  },
  {
    tipo: 'sensor',
    sub: 'fumaca',
    nome: 'Detector de fumaça',
    simbolo: { fundo: circulo(13), traco: 'M-4 7c-5-6 5-8 0-14M4 7c-5-6 5-8 0-14' },
    z: 'teto',
  },
  {
    tipo: 'sirene',
    nome: 'Sirene',
    simbolo: { fundo: 'M-5-16H5v6l7 12H-12l7-12z', traco: 'M-7 6q7 4 14 0M-11 10q11 7 22 0' },
    z: 250,
    naParede: true,
  },
  {
    tipo: 'fechadura',
    nome: 'Fechadura elétrica',
    simbolo: { fundo: caixa(22, 16, 3, 0, 6), traco: 'M-6-2v-5a6 6 0 0 1 12 0v5', cheio: circulo(2, 0, 6) },
    z: 110,
  },
  {
    tipo: 'controle_acesso',
    nome: 'Controle de acesso',
    simbolo: { fundo: caixa(20, 26, 3, 0, -3), cheio: caixa(11, 4, 0, 0, -10), traco: 'M-4-2h1M3-2h1M-4 4h1M3 4h1' },
    z: 130,
    naParede: true,
  },
  instalacao('central_ca', 'Central de controle de acesso', painel('CA'), 150),
  instalacao('sensor_alarme', 'Ponto de sensor', painel('SA'), 220),
  instalacao('comando_alarme', 'Teclado do alarme', painel('TA'), 130),
  instalacao('bateria_alarme', 'Bateria do alarme', painel('BAT'), 180),
  instalacao('interfone', 'Interfone', painel('INT'), 140),
];

/**
 * The stem ends at y -11, on the triangle's tip. The letter sits at y 4.5, below the centre, where
 * the triangle is wide enough for it.
 */
const pontoDe = (letra: string): Simbolo => ({ fundo: 'M0-11L13 11H-13z', traco: 'M0-16v5', letra, letraY: 4.5 });
/**
 * The triangle touches the sides of a 28-unit square and has no stem. That is how a floor point
 * differs from a wall point with the same letter, such as the two marked T.
 */
const noPiso = (letra: string): Simbolo => ({ fundo: caixa(28, 28), traco: 'M0-14L14 14H-14z', letra, letraY: 6 });

/**
 * Hubs are what other devices connect to; the access point is not marked as one. A new switch
 * starts with 8 canais, a value that the placed equipment then carries itself. The last two points
 * have height 0, which makes instalacao leave them off the wall.
 */
export const REDE: Item[] = [
  {
    tipo: 'roteador',
    nome: 'Roteador',
    simbolo: { fundo: caixa(28, 13, 3, 0, 6), traco: 'M-8-1l-3-12M8-1l3-12M-8 6h1M-3 6h1M4 6h5' },
    z: 150,
    hub: true,
  },
  {
    tipo: 'switch',
    nome: 'Switch',
    simbolo: { fundo: caixa(30, 19, 3), traco: 'M-9-3H9l-4-3M9 3H-9l4 3' },
    z: 150,
    hub: true,
    padrao: { canais: 8 },
  },
  {
    tipo: 'ap',
    nome: 'Access point',
    simbolo: { fundo: circulo(14), traco: 'M-9-2q9-9 18 0M-5 2q5-5 10 0', cheio: circulo(1, 0, 7) },
    z: 'teto',
  },
  {
    tipo: 'rack',
    nome: 'Rack',
    simbolo: { fundo: caixa(26, 30, 2), traco: 'M-8-8H8M-8-3H8M-8 3H8M-8 8H8' },
    z: 120,
    hub: true,
  },
  { tipo: 'servidor', nome: 'Servidor', simbolo: aparelho('SRV'), z: 0, hub: true },
  instalacao('dados', 'Ponto de rede', pontoDe('R'), 30),
  instalacao('telefone', 'Ponto de telefone', pontoDe('T'), 30),
  instalacao('tv', 'Ponto de TV', pontoDe('TV'), 110),
  instalacao('telefone_piso', 'Telefone no piso', noPiso('T'), 0),
  instalacao('tv_piso', 'TV no piso', noPiso('TV'), 0),
];
