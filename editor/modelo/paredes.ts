/** What follows from a floor's walls: their joined outlines, their openings and the rooms that they enclose. */
import type { Abertura, Andar, Comodo, Parede, Ponto, Segmento } from '@/engenharia/desenho';
import { type Ambiente, Comodos } from '@/engenharia/geometria/comodos';
import { type Intervalo, MotorParedes } from '@/engenharia/geometria/motorParedes';
import type { Par } from '@/engenharia/geometria/poligono';
import { unitario } from '@/engenharia/geometria/vetor';
import { porAndar } from '../nucleo/estado';
import {
  comprimentoDoArco,
  direcao,
  distancia,
  doPar,
  esquerda,
  lances,
  menos,
  noArco,
  oMenor,
  ponta1,
  ponta2,
  pontosDoArco,
  projetarNoArco,
  somar,
  vetorial,
} from './plano';

export const ESPESSURA = 15;
/** Three walls in a Y leave a sliver between them that is no room; cm². */
const MENOR_COMODO = 1500;
/** Joined walls may be this far off one line; cm. */
const FORA_DA_LINHA = 1;

export const espessuraDe = (parede: Parede) => parede.esp || ESPESSURA;
export const aberturasDe = (andar: Andar) => [...andar.portas, ...andar.janelas];
export const paredeDe = (andar: Andar, abertura: Abertura) => andar.paredes.find(({ uid }) => uid === abertura.parede);

/** The gap of an opening, in centimetres from its wall's end 1. */
export function vaoDe(abertura: Abertura, parede: Parede): Intervalo {
  const total = comprimentoDoArco(parede);
  const centro = abertura.pos * total;
  return [Math.max(0, centro - abertura.largura / 2), Math.min(total, centro + abertura.largura / 2)];
}

/** Height of the opening and of its sill, cm. */
export const alturasDe = (lista: 'portas' | 'janelas', { altura, peitoril }: Abertura) =>
  lista === 'portas' ? { altura: altura ?? 210, peitoril: 0 } : { altura: altura ?? 110, peitoril: peitoril ?? 100 };

/** The two jambs, on the wall's centre line. */
export function batentesDe(abertura: Abertura, parede: Parede): [Ponto, Ponto] {
  const total = comprimentoDoArco(parede) || 1;
  const [de, ate] = vaoDe(abertura, parede);
  return [noArco(parede, de / total).p, noArco(parede, ate / total).p];
}

/** A straight wall, or one chord of a bent one, which starts `desde` centimetres into its wall. */
interface Corda extends Segmento {
  uid: string;
  esp: number;
  parede: Parede;
  desde: number;
}

export function cordasDe(paredes: readonly Parede[]): Corda[] {
  return paredes.flatMap((parede) => {
    const cordas = parede.cerca ? [] : lances(pontosDoArco(parede));
    return cordas.map(([a, b], i) => {
      const uid = cordas.length > 1 ? `${parede.uid}#${i}` : parede.uid;
      const desde = (i * comprimentoDoArco(parede)) / cordas.length;
      return { uid, x1: a.x, y1: a.y, x2: b.x, y2: b.y, esp: espessuraDe(parede), parede, desde };
    });
  });
}

export const assinaturaDasParedes = ({ paredes }: Andar) =>
  paredes.map((p) => `${p.uid},${p.x1},${p.y1},${p.x2},${p.y2},${p.esp},${p.curva},${p.cerca}`).join();

/** The solid stretches of the walls, with their gaps open. Of a stretch's `parede`, rely only on its uid and its course. */
export const solidosDoAndar = porAndar(
  (andar) => assinaturaDasParedes(andar) + aberturasDe(andar).map((a) => `${a.parede},${a.pos},${a.largura}`),
  (andar) => {
    const aberturas = new Map<string, Abertura[]>();
    for (const a of aberturasDe(andar)) aberturas.set(a.parede, [...(aberturas.get(a.parede) ?? []), a]);
    return MotorParedes.desenho(cordasDe(andar.paredes), ({ parede, desde }) =>
      aberturas.get(parede.uid)?.map((abertura): Intervalo => {
        const [de, ate] = vaoDe(abertura, parede);
        return [de - desde, ate - desde];
      }),
    );
  },
);

/** The rooms, the buildings' outlines, and the uids of the walls that bound a room. */
export const ambientesDoAndar = porAndar(
  assinaturaDasParedes,
  (andar) => {
    const polys = MotorParedes.geometria(cordasDe(andar.paredes)).map(({ poly }) => poly.map((p): Par => [p.x, p.y]));
    const achados = Comodos.ambientes(polys);
    const comodos = achados.comodos.filter(({ area }) => area >= MENOR_COMODO);
    const limita = (parede: Parede) => {
      const { p, rumo } = noArco(parede, 0.37);
      return [-1, 1].some((lado) => {
        const { x, y } = somar(p, esquerda(direcao(rumo)), lado * (espessuraDe(parede) / 2 + 3));
        return Comodos.noPonto(comodos, [x, y]);
      });
    };
    const deComodo = new Set(andar.paredes.filter((p) => !p.cerca && limita(p)).map(({ uid }) => uid));
    return { comodos, contornos: achados.contornos, deComodo };
  },
  true,
);

export const ambienteEm = (andar: Andar, { x, y }: Ponto) => Comodos.noPonto(ambientesDoAndar(andar).comodos, [x, y]);

export interface ComodoDoAndar {
  ambiente: Ambiente;
  /** none while nobody has named the room */
  registro?: Comodo;
  nome: string;
  /** where its name stands */
  rotulo: Ponto;
}

/** Every enclosed room, with the record whose point lies in it. */
export function comodosDoAndar(andar: Andar): ComodoDoAndar[] {
  const { comodos } = ambientesDoAndar(andar);
  const registros = new Map([...andar.comodos].reverse().map((c) => [Comodos.noPonto(comodos, [c.x, c.y]), c]));
  return comodos.map((ambiente, i) => {
    const registro = registros.get(ambiente);
    const rotulo = registro ?? doPar(Comodos.pontoRotulo(ambiente.poly));
    return { ambiente, registro, nome: registro?.nome || `Ambiente ${i + 1}`, rotulo };
  });
}

/** The room around a point. */
export const comodoEm = (andar: Andar, p: Ponto) =>
  comodosDoAndar(andar).find(({ ambiente }) => ambiente === ambienteEm(andar, p));

/**
 * What a tape measures inside the room: its side along the whole wall, as the plan writes it. A wall without such a
 * side has its shorter face.
 */
export function medidaInterna(andar: Andar, parede: Parede): number {
  const pontas = pontasDe(parede);
  const d = unitario(menos(pontas[1], pontas[0]));
  const naFace = (p: Ponto) =>
    Math.abs(Math.abs(vetorial(d, menos(p, pontas[0]))) - espessuraDe(parede) / 2) < FORA_DA_LINHA;
  const aoCanto = 1.5 * Math.max(...andar.paredes.map(espessuraDe));
  const lados = ambientesDoAndar(andar)
    .comodos.flatMap(({ poly, furos }) => [poly, ...furos])
    .flatMap((anel) => lances(anel.map(doPar), true))
    .filter((lado) => lado.every(naFace) && pontas.every((ponta) => lado.some((p) => distancia(p, ponta) < aoCanto)));
  if (lados.length > 0) return Math.min(...lados.map((lado) => distancia(...lado)));
  const { ini, fim } = solidosDoAndar(andar).pontas[parede.uid] ?? {};
  return ini && fim ? Math.min(distancia(ini.esq, fim.esq), distancia(ini.dir, fim.dir)) : comprimentoDoArco(parede);
}

/** The wall whose face is nearest to p, within reach: where along it, and whether p is on its left (1) or right (−1). */
export function paredeProxima(paredes: readonly Parede[], p: Ponto, alcance: number) {
  const parede = oMenor(
    paredes,
    (w) => (w.oculto ? Infinity : projetarNoArco(p, w).distancia - espessuraDe(w) / 2),
    alcance,
  );
  if (!parede) return null;
  const { t } = projetarNoArco(p, parede);
  const { p: noEixo, rumo } = noArco(parede, t);
  const normal = esquerda(direcao(rumo));
  const lado = (p.x - noEixo.x) * normal.x + (p.y - noEixo.y) * normal.y >= 0 ? 1 : -1;
  return { parede, t, rumo, lado, noEixo, naFace: somar(noEixo, normal, (lado * espessuraDe(parede)) / 2) };
}

export const pontasDe = (s: Segmento): [Ponto, Ponto] => [ponta1(s), ponta2(s)];
