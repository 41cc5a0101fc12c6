/** The marks of the wires in a conduit, on the plan and in what is drawn from it. */
import type { Ponto } from '@/engenharia/desenho';
import { direcao, distancia, entre, esquerda, lances, oMenor, rumo, somar } from '../modelo/plano';
import type { FioCalculado } from './calculo';

/** A stroke's points, as [along, above] the conduit. */
type Traco = [number, number][];

/** A phase crosses the conduit, the others stand on it. */
const FASE: Traco = [
  [0, -5],
  [0, 6],
];
const MARCAS: Record<string, Traco> = {
  neutro: [
    [0, -5],
    [0, 6],
    [-2.5, 6],
  ],
  terra: [
    [0, -5],
    [0, 6],
    [-2, 6],
    [2, 6],
  ],
  retorno: [
    [0, 0],
    [0, 6],
  ],
};

/** The marks of the wires around the middle of a → b, and each circuit's name; null where they have no room. */
export function marcasDosFios(fios: readonly FioCalculado[], [a, b]: [Ponto, Ponto], px: number) {
  const circuitos = [...new Set(fios.map(({ c }) => c))];
  // Each wire takes 5, and so does the gap before another circuit.
  const lugares = fios.map(({ c }, i) => (i + circuitos.indexOf(c)) * 5);
  const largura = Math.max(...lugares);
  if ((largura + 40) * px > distancia(a, b)) return null;
  const paraADireita = direcao(rumo(a, b) + (b.x < a.x ? 180 : 0));
  const em = (i: number, [aoLongo, acima]: [number, number]) => {
    const naLinha = somar(entre(a, b), paraADireita, ((lugares[i] ?? 0) - largura / 2 + aoLongo) * px);
    return somar(naLinha, esquerda(paraADireita), -acima * px);
  };
  return {
    tracos: fios.map((fio, i) => ({ fio, pontos: (MARCAS[fio.t] ?? FASE).map((p) => em(i, p)) })),
    nomes: circuitos.map((texto) => {
      const primeiro = fios.findIndex(({ c }) => c === texto);
      return { texto, p: em(primeiro, [4, 13]) };
    }),
  };
}

/** The stretch with the most room for them. */
export const maiorLance = (pontos: Ponto[]) => oMenor(lances(pontos), (lance) => -distancia(...lance));
