/** What follows from a floor's stairs, roofs, ceilings and counters. */

import type { Andar, Arco, Bancada, Desenho, Escada, Forro, Ponto, Telhado } from '@/engenharia/desenho';
import { calcularEscada } from '@/engenharia/geometria/escada';
import { EsqueletoTelhado } from '@/engenharia/geometria/esqueletoTelhado';
import { linhasGradeForro } from '@/engenharia/geometria/grades';
import { area, cruz, dist, noAnel, type Poligono, sub } from '@/engenharia/geometria/poligono';
import type { ErroDeTelhado } from '@/engenharia/geometria/telhado/beiral';
import { positivo } from '@/engenharia/motores/numeros';
import { ambienteEm } from './paredes';
import { direcao, esquerda, limitar, noArco, pontosDoArco, somar } from './plano';

/** The slab between two floors, cm. */
export const LAJE = 12;

/** How far the floor lies above the first one. */
export function nivelDe({ andares }: Desenho, { uid }: Andar) {
  const indice = andares.findIndex((andar) => andar.uid === uid);
  return andares.slice(0, Math.max(0, indice)).reduce((nivel, { altura }) => nivel + altura + LAJE, 0);
}

export const andarDeBaixo = ({ andares }: Desenho, { uid }: Andar): Andar | undefined =>
  andares[andares.findIndex((andar) => andar.uid === uid) - 1];

/** A stair without a height of its own climbs to the next floor. */
export const escadaDe = (escada: Escada, andar: Andar) =>
  calcularEscada({ ...escada, altura: limitar(escada.altura || andar.altura + LAJE, 10, 3100), laje: LAJE });

export function pisadasDe(escada: Escada, andar: Andar) {
  const { degraus, patamares } = escadaDe(escada, andar);
  return [...degraus, ...patamares];
}

/** The openings that the stairs from below cut into this floor. */
export function vaosDeEscada(desenho: Desenho, andar: Andar): Poligono[] {
  const baixo = andarDeBaixo(desenho, andar);
  if (!baixo) return [];
  return baixo.escadas
    .filter(({ oculto }) => !oculto)
    .map((escada) => escadaDe(escada, baixo).abertura)
    .filter((abertura) => abertura.length > 0);
}

const INCLINACAO = 25;
const BEIRAL = 50;

/** One whole record for each edge of the outline. */
export const bordasDe = ({ contorno, tipos }: Pick<Telhado, 'contorno' | 'tipos'>) =>
  contorno.map((_, i) => ({ kind: 'pitch' as const, pitch: INCLINACAO, overhang: BEIRAL, ...tipos[i] }));

const calculados = new Map<string, ReturnType<typeof EsqueletoTelhado.telhadoGeometria>>();

/** Heights count from the top of the walls. */
export function telhadoDe(telhado: Pick<Telhado, 'contorno' | 'tipos'>) {
  const chave = JSON.stringify([telhado.contorno, telhado.tipos]);
  const geometria = calculados.get(chave) ?? EsqueletoTelhado.telhadoGeometria(telhado.contorno, bordasDe(telhado));
  if (calculados.size > 50) calculados.clear();
  calculados.set(chave, geometria);
  return geometria;
}

/** A slope does not turn a gable's corner: what lies behind one, and no other slope reaches, stays open. */
export function ficouDescoberto(telhado: Pick<Telhado, 'contorno' | 'tipos'>) {
  const geometria = telhadoDe(telhado);
  if ('error' in geometria) return false;
  return geometria.faces.reduce((soma, { poly }) => soma + area(poly), 0) < area(geometria.eave) * 0.999;
}

export const ERROS_DE_TELHADO: Record<ErroDeTelhado['error'], string> = {
  'model.err.roofshape': 'Este contorno não forma um telhado.',
  'model.err.pitch': 'A inclinação deve ficar entre 1° e 80°.',
  'model.err.gables': 'O telhado tem oitões demais.',
  'res.err.nopitch': 'Pelo menos um lado precisa ser uma água.',
  'res.err.overhang': 'O contorno ou os beirais se cruzam. Diminua o beiral ou acerte os cantos.',
  'res.err.shape': 'Não foi possível fechar as águas. Troque um oitão por uma água ou simplifique o contorno.',
};

export type Aguas = 1 | 2 | 4;

/** Four slopes rise from every side; two leave gables at the ends of each wing; one rises from the longest side. */
export function ladosPara(contorno: Poligono, aguas: Aguas): Telhado['tipos'][number]['kind'][] {
  // Of a square's sides, every other one counts as shorter.
  const medidas = contorno.map((p, i) => dist(p, noAnel(contorno, i + 1)) - (i % 2) / 100);
  const saliente = (i: number) =>
    cruz(sub(noAnel(contorno, i), noAnel(contorno, i - 1)), sub(noAnel(contorno, i + 1), noAnel(contorno, i))) > 0;
  const maior = medidas.indexOf(Math.max(...medidas));
  const ponta = (i: number) => saliente(i) && saliente(i + 1);
  return medidas.map((medida, i) => {
    const fimDeAla = ponta(i) && [i - 1, i + 1].every((lado) => !ponta(lado) || noAnel(medidas, lado) > medida);
    return (aguas === 1 ? i !== maior : aguas === 2 && fimDeAla) ? 'gable' : 'pitch';
  });
}

export const alturaDoForro = (forro: Forro, andar: Andar) => positivo(forro.altura) ?? andar.altura - 15;

export function gradeDoForro(forro: Forro, andar: Andar) {
  const ambiente = ambienteEm(andar, forro);
  return ambiente ? linhasGradeForro(ambiente.poly, ambiente.furos, forro.px ?? 0, forro.py ?? 0) : [];
}

export const medidasDaBancada = ({ profundidade, altura }: Bancada) => ({
  profundidade: positivo(profundidade) ?? 60,
  altura: positivo(altura) ?? 90,
});

/** The point of a line at a fraction of its way, so many centimetres to its left. */
export function aoLadoDoArco(arco: Arco, t: number, afastamento: number): Ponto {
  const { p, rumo } = noArco(arco, t);
  return somar(p, esquerda(direcao(rumo)), afastamento);
}

/** The outline of a band along a line. */
export function faixaDoArco(arco: Arco, largura: number): Ponto[] {
  const cordas = pontosDoArco(arco).length - 1;
  const face = (lado: number) =>
    Array.from({ length: cordas + 1 }, (_, i) => aoLadoDoArco(arco, i / cordas, (lado * largura) / 2));
  return [...face(1), ...face(-1).reverse()];
}

export const contornoDaBancada = (bancada: Bancada) => faixaDoArco(bancada, medidasDaBancada(bancada).profundidade);
