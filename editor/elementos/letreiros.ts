/** Where a room's name stands: in the middle, or else beside the symbols that are there. */
import { agrupar } from '@/core/listas';
import type { Andar, Elemento, NomeDeLista, Ponto } from '@/engenharia/desenho';
import type { Ambiente } from '@/engenharia/geometria/comodos';
import { ehMovel, itemDe } from '../biblioteca/biblioteca';
import { emMetrosQuadrados } from '../modelo/medidas';
import { type ComodoDoAndar, comodosDoAndar } from '../modelo/paredes';
import { pontosDoPercurso } from '../modelo/percursos';
import {
  atravessa,
  type Caixa,
  caixaDe,
  cantos,
  dentro,
  distancia,
  doPar,
  entre,
  lances,
  seTocam,
  somar,
} from '../modelo/plano';
import { type Camada, exibicao } from '../nucleo/exibicao';
import type { Cena } from '../planta/cena';
import { caixasDoSimbolo } from './equipamentos';

/** A room's name over its area. */
export interface Letreiro {
  nome: string;
  area: string;
  tamanho: number;
  p: Ponto;
  caixa: Caixa;
}

/** What names keep clear of: the symbols with their captions and, while there is room, the lines too. */
interface Obstaculos {
  simbolos: Caixa[];
  linhas: [Ponto, Ponto][];
}

/** Furniture lies under the names. Without `aceitar`, the layers tell what shows. */
export function obstaculosDe(andar: Andar, px: number, aceitar?: Cena['aceitar']): Obstaculos {
  const mostra = (lista: NomeDeLista, e: Elemento, camada: Camada) =>
    !e.oculto && (aceitar ? aceitar(lista, e) : !exibicao.ocultas.has(camada));
  const simbolos = andar.equipamentos.filter(
    (e) => !ehMovel(e) && mostra('equipamentos', e, itemDe(e).categoria.camada),
  );
  const percursos = (['cabos', 'condutos'] as const).flatMap((lista) =>
    andar[lista].filter((e) => mostra(lista, e, lista)),
  );
  return {
    simbolos: simbolos.flatMap((e) => caixasDoSimbolo(e, px)),
    linhas: percursos.flatMap((e) => lances(pontosDoPercurso(andar, e))),
  };
}

let vistos: { andar: Andar; px: number; obstaculos: Obstaculos } | undefined;
/** As the last frame had them: a tap asks for every room's name, and collecting them anew each time would take long. */
export const obstaculosNaTela = (andar: Andar, px: number) =>
  vistos?.andar === andar && vistos.px === px ? vistos.obstaculos : obstaculosDe(andar, px);

/** Points of the screen between a name and a line, whose notes stand on it. */
const FOLGA = 10;
/** Points of the screen: the usual letters, those of a small room, and the last resort, which may leave the area out. */
const LETRAS = [13, 10.5, 8.5] as const;

const passos = (passo: number, quantos: number) =>
  Array.from({ length: 2 * quantos + 1 }, (_, i) => passo * (i - quantos));
const afastamento = ({ x, y }: Ponto) => Math.hypot(x, y) + (y > 0 ? 4 : 0);
const porAfastamento = agrupar(
  passos(12, 8).flatMap((x) => passos(4, 40).map((y) => ({ x, y }))),
  afastamento,
);
/**
 * How far from the middle a name may stand, in points of the screen: the nearest first, and above rather than below.
 * To sort the points themselves would take a tenth of the page's start.
 */
const DESVIOS = [...Float64Array.from(porAfastamento.keys()).sort()].flatMap(
  (longe) => porAfastamento.get(longe) ?? [],
);

function montar(nome: string, area: string, tamanho: number, p: Ponto, px: number): Letreiro {
  const meiaLargura = (Math.max(nome.length * 0.6, area.length * 0.55) * tamanho * px) / 2;
  const meiaAltura = (area ? 1.2 : 0.6) * tamanho * px;
  const caixa = { x0: p.x - meiaLargura, x1: p.x + meiaLargura, y0: p.y - meiaAltura, y1: p.y + meiaAltura };
  return { nome, area, tamanho, p, caixa };
}

/** Null where the room has no place for it: coming closer makes one. On paper nobody can, so there it stands anyway. */
export function letreiroDe(
  { nome, rotulo, ambiente }: { nome: string; rotulo: Ponto; ambiente: Ambiente | null },
  px: number,
  obstaculos: Obstaculos,
  noPapel = false,
): Letreiro | null {
  if (!ambiente) return montar(nome, 'sem paredes em volta', LETRAS[0], rotulo, px);
  const lado = Math.sqrt(ambiente.area) / px;
  if (lado < 44) return null;
  const contorno = ambiente.poly.map(doPar);
  const limites = caixaDe(contorno);
  const simbolos = obstaculos.simbolos.filter((simbolo) => seTocam(simbolo, limites));
  const linhas = obstaculos.linhas.filter((lance) => atravessa(lance, limites));

  /** Straight above or below the middle, a name may be wider than a narrow room. */
  const noComodo = ({ p, caixa }: Letreiro) =>
    (p.x === rotulo.x ? [caixa.y0, caixa.y1].map((y) => ({ x: p.x, y })) : cantos(caixa)).every((ponta) =>
      dentro(ponta, contorno),
    );
  const achar = (tamanho: number, area: string, evitadas: Obstaculos['linhas']) => {
    for (const desvio of DESVIOS) {
      const letreiro = montar(nome, area, tamanho, somar(rotulo, desvio, px), px);
      if (simbolos.some((simbolo) => seTocam(simbolo, letreiro.caixa))) continue;
      const comNotas = caixaDe(cantos(letreiro.caixa), FOLGA * px);
      if (evitadas.some((lance) => atravessa(lance, comNotas))) continue;
      if (desvio === DESVIOS[0] || noComodo(letreiro)) return letreiro;
    }
    return null;
  };

  // The measures stand along the walls: a long name in a narrow room makes way for them.
  const apertado = lado < 90 || (limites.x1 - limites.x0) / px < nome.length * 8 + 44;
  const area = emMetrosQuadrados(ambiente.area);
  const letras = apertado ? LETRAS.slice(1) : LETRAS;
  for (const tamanho of letras) {
    const letreiro = achar(tamanho, area, linhas) ?? achar(tamanho, area, []);
    if (letreiro) return letreiro;
  }
  return achar(8.5, '', []) ?? (noPapel ? montar(nome, area, apertado ? LETRAS[1] : LETRAS[0], rotulo, px) : null);
}

/** The names on the screen, with all that decides where they stand: to find their places takes most of a frame. */
let lembrados = { de: '', letreiros: new Map<string, Letreiro | null>() };

function letreirosNaTela(px: number, obstaculos: Obstaculos) {
  const de = JSON.stringify([px, obstaculos]);
  if (lembrados.de !== de) lembrados = { de, letreiros: new Map() };
  const { letreiros } = lembrados;
  return (comodo: Parameters<typeof letreiroDe>[0]) => {
    const chave = JSON.stringify([comodo.nome, comodo.rotulo, comodo.ambiente]);
    const lembrado = letreiros.get(chave);
    const letreiro = lembrado === undefined ? letreiroDe(comodo, px, obstaculos) : lembrado;
    letreiros.set(chave, letreiro);
    return letreiro;
  };
}

interface Ocupado {
  simbolos: Caixa[];
  letreiros: Letreiro[];
}
const prontos = new WeakMap<Cena, Ocupado>();

/** The names of the rooms that a scene shows, and the symbols that they keep clear of. */
export function ocupadoEm(cena: Cena): Ocupado {
  const { andar, px, aceitar, janela } = cena;
  const pronto = prontos.get(cena);
  if (pronto) return pronto;
  const obstaculos = obstaculosDe(andar, px, aceitar);
  if (cena.naTela) vistos = { andar, px, obstaculos };
  const comodos = (aceitar || !exibicao.ocultas.has('comodos') ? comodosDoAndar(andar) : []).filter(({ ambiente }) =>
    seTocam(caixaDe(ambiente.poly.map(doPar)), janela),
  );
  const letreiroEm = cena.naTela
    ? letreirosNaTela(px, obstaculos)
    : (comodo: ComodoDoAndar) => letreiroDe(comodo, px, obstaculos, true);
  const letreiros = comodos.flatMap((comodo) => (comodo.registro?.oculto ? [] : (letreiroEm(comodo) ?? [])));
  const ocupado = { simbolos: obstaculos.simbolos, letreiros };
  prontos.set(cena, ocupado);
  return ocupado;
}

/** The part of a → b around whose middle a note covers no name and no symbol: the whole of it where that can be. */
export function trechoLivre(cena: Cena, [a, b]: [Ponto, Ponto]): [Ponto, Ponto] {
  const { simbolos, letreiros } = ocupadoEm(cena);
  const nomes = letreiros.map(({ caixa }) => caixaDe(cantos(caixa), FOLGA * cena.px));
  const nota = (26 * cena.px) / (distancia(a, b) || 1);
  const em = (t: number, meia: number): [Ponto, Ponto] => [entre(a, b, t - meia), entre(a, b, t + meia)];
  const t = [0.5, 0.4, 0.6, 0.3, 0.7, 0.2, 0.8].find(
    (meio) => ![...nomes, ...simbolos].some((caixa) => atravessa(em(meio, nota), caixa)),
  );
  return t ? em(t, Math.min(t, 1 - t)) : [a, b];
}
