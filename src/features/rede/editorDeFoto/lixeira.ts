import type { Ponto, Tamanho } from './edicao';

export const LIXEIRA_TAMANHO = 64;
const ALCANCE = LIXEIRA_TAMANHO / 2 + 20;

/** In the canvas's coordinates, where the circle is drawn and where layers are tested against it. */
export const centroDaLixeira = ({ width, height }: Tamanho): Ponto => ({ x: width / 2, y: height - 160 });

export function dentroDaLixeira(ponto: Ponto, centro: Ponto) {
  'worklet';
  return Math.hypot(ponto.x - centro.x, ponto.y - centro.y) <= ALCANCE;
}
