/*
 * Draws, edits and creates counters, each kept as a segment between two ends with an optional
 * curve. The element type handles the stored ones, and the tool gathers two points for a straight
 * counter or three for a curved one, then adds it to the floor. Both paint through the same
 * function, so the preview looks like the result. The chosen shape is module state and lasts from
 * one counter to the next.
 */
import type { Bancada } from '@/engenharia/desenho';
import { alcaDaCurva, alcasDoSegmento, levarSegmento } from '../elementos/comuns';
import type { TipoDeElemento } from '../elementos/tipos';
import { segmentos } from '../ferramentas/entradas';
import { arcoPor } from '../ferramentas/paredes';
import { ferramentaPorPontos } from '../ferramentas/porPontos';
import { novoUid } from '../modelo/documento';
import { contornoDaBancada, medidasDaBancada } from '../modelo/estrutura';
import { emMetros } from '../modelo/medidas';
import { comprimentoDoArco, graus, radianos } from '../modelo/plano';
import { alterar } from '../nucleo/estado';
import { type Cena, CORES, linha } from '../planta/cena';
import type { Encaixe } from '../planta/encaixe';
import { campoLista, campoNumero, emGrade } from '../ui/campos';
import { ICONES } from '../ui/icones';

const TAMPOS = [
  ['', 'Granito cinza'],
  ['#26282c', 'Granito preto'],
  ['#efece6', 'Mármore'],
  ['#a9784a', 'Madeira'],
] as const;
const FORMAS = [
  [false, 'Reta'],
  [true, 'Curva'],
] as const;

const pintarBancada = (cena: Cena, bancada: Bancada) =>
  linha(cena, contornoDaBancada(bancada), { fechado: true, fundo: '#e7e5e4', cor: CORES.parede });

export const BANCADAS: TipoDeElemento<'bancadas'> = {
  lista: 'bancadas',
  titulo: 'Bancadas',
  icone: ICONES.bancada,
  ordem: 14,
  forma: 'area',
  camada: () => 'estrutura',
  rotulo: (bancada) => bancada.nome || `Bancada de ${emMetros(comprimentoDoArco(bancada))}`,
  pintar(cena, bancadas) {
    for (const bancada of bancadas) pintarBancada(cena, bancada);
  },
  contorno: contornoDaBancada,
  transformar: levarSegmento,
  // The curve handle exists only while there is a curve. A straight counter gets its first bend
  // from the angle field below.
  alcas: (bancada) => [...alcasDoSegmento(bancada), ...(bancada.curva ? [alcaDaCurva(bancada)] : [])],
  propriedades(bancada) {
    const { profundidade, altura } = medidasDaBancada(bancada);
    // The curve is stored in radians and edited in whole degrees, so 90° is kept as about 1.571.
    const curva = Math.round(graus(bancada.curva ?? 0));
    return emGrade(
      campoNumero('Profundidade (cm)', profundidade, (cm) => (bancada.profundidade = cm), { min: 10, max: 300 }),
      campoNumero('Altura (cm)', altura, (cm) => (bancada.altura = cm), { min: 20, max: 250 }),
      campoNumero('Curva (°)', curva, (angulo) => (bancada.curva = radianos(angulo)), { min: -300, max: 300 }),
      campoLista<string>('Tampo', bancada.cor ?? '', TAMPOS, (cor) => (bancada.cor = cor || undefined)),
    );
  },
};

let curva = false;

/**
 * Also runs on confirmation, when points may be missing: with fewer than two nothing is added, and
 * without a third `arcoPor` gets no middle point. It returns true in either case, so in `aoPonto`
 * the count of points alone decides the result.
 */
function criar([a, b, meio]: Encaixe[]) {
  if (a && b) alterar((andar) => andar.bancadas.push({ uid: novoUid(), ...arcoPor(a.p, b.p, meio?.p) }));
  return true;
}

export const BANCADA = ferramentaPorPontos({
  id: 'bancada',
  nome: 'Bancada',
  icone: ICONES.bancada,
  grupo: 'estrutura',
  dicas: ['Toque onde a bancada começa', 'Toque onde ela termina', 'Toque até onde a curva deve chegar'],
  livreDesde: 2,
  dinc: () => segmentos<boolean>('Forma', curva, FORMAS, (sim) => (curva = sim)),
  // In curved mode the second point gives false and the third one creates the counter.
  aoPonto: (pontos) => pontos.length >= (curva ? 3 : 2) && criar(pontos),
  aoConfirmar: criar,
  // This object serves for painting alone and is not added to the floor.
  previa: (cena, [a, b, meio]) => a && b && pintarBancada(cena, { uid: '', ...arcoPor(a, b, meio) }),
});
