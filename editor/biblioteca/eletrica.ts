/** Electrical points, with the symbols that Brazilian electricians draw, and the photovoltaic parts. */
import type { Item } from './item';
import { caixa, circulo, type Simbolo } from './simbolos';

/**
 * The sub becomes part of the key under which itemDe finds the entry, as in "tomada:baixa", so
 * renaming one turns equipment already placed with it into an unknown subtype.
 */
const naParede = (tipo: string, sub: string, nome: string, simbolo: Simbolo, z: number): Item => ({
  tipo,
  sub,
  nome,
  simbolo,
  z,
  naParede: true,
});

// A socket's triangle is empty when it is low, half filled at middle height and full when it is high.
const HASTE = 'M0-16v7';
/**
 * Corners at (-9,-9), (9,-9) and (0,7), with y growing downwards. The stem above runs from y -16
 * to -9 and so meets the base.
 */
const TRIANGULO = 'M-9-9H9L0 7z';
/**
 * The sub goes into the key, so it stays without accents, while nome is what people read. The
 * middle fill starts at x 0 and covers the right half of the triangle.
 */
const ALTURAS = [
  { sub: 'baixa', nome: 'baixa', z: 30, cheio: undefined },
  { sub: 'media', nome: 'média', z: 130, cheio: 'M0-9H9L0 7z' },
  { sub: 'alta', nome: 'alta', z: 200, cheio: TRIANGULO },
];

/**
 * Three heights by three variants give nine sockets, and the floor one makes ten. The low single
 * socket must stay first: itemDe lends the look of the first entry of a type to its unknown
 * subtypes.
 */
export const TOMADAS: Item[] = [
  ...ALTURAS.flatMap(({ sub, nome, z, cheio }) => {
    // The variants change only what differs: the double one adds an open V that reaches y 15, and
    // the 220 V one writes its figure at y 13, below the triangle's tip at y 7.
    const simples = { fundo: TRIANGULO, traco: HASTE, cheio };
    return [
      naParede('tomada', sub, `Tomada ${nome}`, simples, z),
      naParede('tomada', `${sub}_dupla`, `Tomada ${nome} dupla`, { ...simples, traco: `${HASTE}M-8 1L0 15L8 1` }, z),
      naParede('tomada', `${sub}_220`, `Tomada ${nome} 220 V`, { ...simples, letra: '220', letraY: 13 }, z),
    ];
  }),
  {
    tipo: 'tomada',
    sub: 'piso',
    nome: 'Tomada no piso',
    simbolo: { fundo: caixa(24, 24), traco: 'M-8-7H8L0 8z' },
    z: 0,
  },
];

/**
 * Radius 7 around (0,-4), so it spans y -11 to 3. The half disc of the intermediate switch and the
 * dividing lines of the others are drawn to these limits.
 */
const BOTAO = circulo(7, 0, -4);
/**
 * The variant's strokes are joined to the stem and its background to the button, so both must
 * begin with their own M command. For "duplo" the result is "M0-16v5M0-11V3": stem, then a line
 * down through the circle. Only these three parts of a symbol are taken over; a letter would be
 * dropped.
 */
const interruptor = (sub: string, nome: string, { traco = '', cheio, fundo = '' }: Simbolo) =>
  naParede('interruptor', sub, nome, { fundo: BOTAO + fundo, traco: `M0-16v5${traco}`, cheio }, 110);

export const ILUMINACAO: Item[] = [
  {
    tipo: 'lampada',
    sub: 'teto',
    nome: 'Ponto de luz no teto',
    simbolo: { fundo: circulo(13), traco: 'M-13 0H13M0 0v13' },
    z: 'teto',
  },
  {
    tipo: 'lampada',
    sub: 'spot',
    nome: 'Spot embutido',
    simbolo: { fundo: caixa(22, 22), traco: circulo(8) },
    z: 'teto',
  },
  {
    tipo: 'lampada',
    sub: 'tubular',
    nome: 'Luminária tubular',
    simbolo: { fundo: caixa(32, 11), traco: circulo(5.5) },
    z: 'teto',
  },
  naParede('lampada', 'arandela', 'Arandela', { fundo: circulo(10, 0, 0), traco: 'M0-16v6M-6-16H6M-10 0H10' }, 200),
  naParede(
    'lampada',
    'refletor',
    'Refletor',
    { fundo: 'M-11-2a11 11 0 0 1 22 0z', traco: 'M0-16v3M0 2v9M-7 2l-4 8M7 2l4 8' },
    250,
  ),
  naParede(
    'lampada',
    'emergencia',
    'Luz de emergência',
    { fundo: circulo(10), traco: 'M0-16v6', cheio: 'M-7-7L7 7V-7L-7 7z' },
    220,
  ),
  interruptor('simples', 'Interruptor simples', {}),
  interruptor('duplo', 'Interruptor de 2 seções', { traco: 'M0-11V3' }),
  interruptor('triplo', 'Interruptor de 3 seções', { traco: 'M0-11v7l-6 3.5M0-4l6 3.5' }),
  interruptor('paralelo', 'Interruptor paralelo', { cheio: BOTAO }),
  interruptor('intermediario', 'Interruptor intermediário', { cheio: 'M0-11a7 7 0 0 1 0 14z' }),
  interruptor('simples_t', 'Interruptor com tomada', { fundo: 'M-7 3H7L0 15z', cheio: 'M0 3H7L0 15z' }),
];

/**
 * The solid triangle ends at y 2 and the letters sit at y 10 below it, since they are what tells
 * one power point from another.
 */
const forca = (sub: string, nome: string, letra: string, z: number) =>
  naParede('ponto_forca', sub, nome, { traco: 'M0-16v4', cheio: 'M-8-12H8L0 2z', letra, letraY: 10 }, z);
/**
 * Spans x -16 to 16 and y -16 to -2. The filled half of the distribution board follows the same
 * corners, so the two must change together.
 */
const QUADRO = caixa(32, 14, 0, 0, -9);

/**
 * Only the boards carry a sigla, so they are numbered as "QD 1", "QD 2"; the rest are placed
 * without a name and nomeDe shows the kind's name instead.
 */
export const FORCA: Item[] = [
  {
    ...naParede('quadro', 'distribuicao', 'Quadro de distribuição', { fundo: QUADRO, cheio: 'M-16-2L16-16V-2z' }, 150),
    sigla: 'QD',
  },
  {
    ...naParede('quadro', 'medicao', 'Quadro de medição', { fundo: QUADRO, letra: 'MED', letraY: -9 }, 150),
    sigla: 'QM',
  },
  {
    tipo: 'entrada_servico',
    nome: 'Entrada de serviço',
    simbolo: { fundo: circulo(13), cheio: 'M2-9L-5 2H0L-2 9L5-2H0z' },
    z: 0,
  },
  forca('chuveiro', 'Chuveiro elétrico', 'CH', 220),
  forca('ar', 'Ar-condicionado', 'AC', 220),
  forca('forno', 'Forno elétrico', 'FO', 110),
  forca('microondas', 'Micro-ondas', 'MO', 130),
  forca('carro', 'Carregador de carro', 'VE', 120),
  forca('outro', 'Ponto de força', 'PF', 110),
  forca('outro220', 'Ponto de força 220 V', '220', 110),
  forca('trifasico', 'Ponto trifásico', '3F', 110),
  { tipo: 'motor', nome: 'Motor', simbolo: { fundo: circulo(13), letra: 'M' }, z: 0 },
  {
    tipo: 'caixa_passagem',
    nome: 'Caixa de passagem',
    simbolo: { fundo: caixa(20, 20), traco: 'M-10-10L10 10M10-10L-10 10' },
    z: 'teto',
  },
  naParede(
    'simbolo_instalacao',
    'campainha',
    'Campainha',
    { fundo: `${caixa(14, 12, 0, 0, -6)}M-9 0H9a9 9 0 0 1-18 0z`, traco: 'M0-16v4' },
    220,
  ),
  {
    tipo: 'simbolo_instalacao',
    sub: 'aterramento',
    nome: 'Haste de aterramento',
    simbolo: { traco: 'M0-14V1M-12 1H12M-8 7H8M-3 13H3' },
    z: 0,
  },
];

/**
 * The module has a true size, 113 by 228 cm, so tamanhoDe returns measures for it and null for the
 * other two. With "teto" as its height it follows the ceiling of its storey.
 */
export const SOLAR: Item[] = [
  {
    tipo: 'placa_solar',
    nome: 'Módulo fotovoltaico',
    simbolo: { fundo: caixa(32, 32), traco: 'M-5.3-16V16M5.3-16V16M-16-8H16M-16 0H16M-16 8H16' },
    z: 'teto',
    tamanho: [113, 228, 4],
  },
  {
    tipo: 'inversor',
    nome: 'Inversor',
    simbolo: { fundo: caixa(26, 26, 0, 0, -3), traco: 'M-13 10L13-16M-9-11h8M-9-7h8M1 4q2-5 4.5 0t4.5 0' },
    z: 150,
    naParede: true,
    sigla: 'INV',
  },
  {
    tipo: 'microinversor',
    nome: 'Microinversor',
    simbolo: { fundo: caixa(26, 18, 3), letra: 'MI' },
    z: 'teto',
    sigla: 'MI',
  },
];
