/** Where a finger means: a corner, a wall's axis, a right angle, a round measure. */
import type { Andar, Ponto } from '@/engenharia/desenho';
import { encontro } from '@/engenharia/geometria/juntas';
import { ehMovel, itemDe } from '../biblioteca/biblioteca';
import { frenteDe } from '../modelo/cobertura';
import { paredeProxima, pontasDe, solidosDoAndar } from '../modelo/paredes';
import {
  circuloDe,
  comprimentoDoArco,
  direcao,
  distancia,
  emPassos,
  limpo,
  menos,
  noArco,
  oMenor,
  produtoEscalar,
  rumo,
  somar,
} from '../modelo/plano';
import { exibicao, precisao } from '../nucleo/exibicao';
import { bolinha, type Cena, CORES, linha } from './cena';
import { emCm } from './vista';

export interface OpcoesDeEncaixe {
  /** the point before: directions and lengths count from it */
  de?: Ponto;
  /** Equipment takes the point, and walls do not. */
  equipamentos?: boolean;
  /** The corners of the walls' faces take the point, in place of their axes. */
  faces?: boolean;
  /** Lines up with these points, in place of the walls' ends. */
  linhas?: Ponto[];
  /** The corner being dragged: it and its walls take nothing. */
  exceto?: Ponto;
}

/**
 * `guias` comes only with a point that lies on nothing, `equipamento` only together with `preso`.
 */
export interface Encaixe {
  p: Ponto;
  /** It lies on something that was there. */
  preso?: boolean;
  equipamento?: string;
  /** the points with which it lines up */
  guias?: Ponto[];
}

/**
 * Points of the screen, turned into centimetres at each use: at a scale of 0.5, the 18 of `ponta`
 * reach 36 cm of the plan.
 */
const ALCANCE = { ponta: 18, equipamento: 26, eixo: 10, guia: 8 };
/**
 * Degrees between the finger's direction and the stepped one; from here on, the direction is left
 * free.
 */
const DESVIO_MAXIMO = 8;

/**
 * Keeps the point on the line from `de` along `d`. The finger is projected onto it, then gives way
 * to the nearest crossing with a horizontal or vertical through a reference. Along 0° from (0, 0),
 * a finger at (203, 30) projects to (203, 0), and a reference at (200, 150) pulls it to (200, 0).
 */
function aoLongoDe(de: Ponto, d: Ponto, dedo: Ponto, referencias: Ponto[]): Encaixe {
  const livre = somar(de, d, produtoEscalar(menos(dedo, de), d));
  const cruzamentos = referencias.flatMap((guia) =>
    [0, 90].flatMap((angulo) => {
      // Lines within about 8° of parallel are skipped, as their crossing would slide far along for
      // a small change of angle.
      const p = Math.abs(produtoEscalar(d, direcao(angulo))) < 0.99 ? encontro(de, d, guia, direcao(angulo)) : null;
      return p ? [{ p, guias: [guia] }] : [];
    }),
  );
  const alinhado = oMenor(cruzamentos, ({ p }) => distancia(p, livre), emCm(ALCANCE.guia));
  return alinhado ?? { p: somar(de, d, emPassos(distancia(de, livre), precisao.passo)) };
}

/**
 * Each coordinate lines up by itself, perhaps with different references: at scale 1, a finger at
 * (103, 247) between (100, 0) and (400, 250) lands on (100, 250). A coordinate without a reference
 * in reach goes by steps.
 */
function solto(dedo: Ponto, referencias: Ponto[]): Encaixe {
  const [emX, emY] = (['x', 'y'] as const).map((eixo) =>
    oMenor(referencias, (guia) => Math.abs(guia[eixo] - dedo[eixo]), emCm(ALCANCE.guia)),
  );
  const p = { x: emX?.x ?? emPassos(dedo.x, precisao.passo), y: emY?.y ?? emPassos(dedo.y, precisao.passo) };
  return { p, guias: [emX, emY].filter((guia) => guia !== undefined) };
}

/**
 * The first kind that takes the point wins, even if a later one is nearer: equipment, then ends,
 * then the run of a wall or axis, then alignment.
 */
function procurar(andar: Andar, dedo: Ponto, { de, equipamentos, faces, linhas, exceto }: OpcoesDeEncaixe): Encaixe {
  if (equipamentos) {
    const aVista = andar.equipamentos.filter((e) => !e.oculto && !exibicao.ocultas.has(itemDe(e).categoria.camada));
    const alvo = oMenor(
      aVista,
      (e) =>
        ehMovel(e) ? Infinity : distancia(somar(e, direcao(frenteDe(e)), itemDe(e).naParede ? emCm(10) : 0), dedo),
      emCm(ALCANCE.equipamento),
    );
    if (alvo) return { p: alvo, preso: true, equipamento: alvo.uid };
  }
  // Everything within 1 cm counts as the dragged corner, which would otherwise stick to its own
  // old place.
  const fica = (p: Ponto) => !exceto || distancia(p, exceto) > 1;
  const paredes = equipamentos || linhas ? [] : andar.paredes.filter(({ oculto }) => !oculto);
  const pontas = faces
    ? solidosDoAndar(andar).trechos.flatMap((trecho) => trecho.faces.flat())
    : [...paredes, ...(equipamentos || linhas ? [] : andar.eixos)].flatMap(pontasDe).filter(fica);
  const ponta = precisao.pontas && oMenor(pontas, (p) => distancia(p, dedo), emCm(ALCANCE.ponta));
  if (ponta) return { p: ponta, preso: true };

  const angulo = de ? emPassos(rumo(de, dedo), precisao.angulo) : 0;
  // With steps of 45°, a finger at 50° is held to 45°, while one at 60° is 15° off and goes free.
  const d = de && precisao.angulo > 0 && Math.abs(angulo - rumo(de, dedo)) < DESVIO_MAXIMO ? direcao(angulo) : null;
  const eixos = faces ? [] : andar.eixos.map((eixo) => ({ ...eixo, esp: 1 }));
  // One end at the dragged corner is enough to leave a wall out, since it moves with that corner.
  const paradas = [...paredes, ...eixos].filter((parede) => pontasDe(parede).every(fica));
  const perto = precisao.pontas ? paredeProxima(paradas, dedo, emCm(ALCANCE.eixo)) : null;
  if (perto) {
    const naParede = faces ? perto.naFace : perto.noEixo;
    const reta = !circuloDe(perto.parede);
    // Where the held direction meets the wall, both are kept. A curve has no single direction to
    // cross, so it goes on to the steps below.
    const cruzamento = de && d && reta ? encontro(de, d, naParede, direcao(perto.rumo)) : null;
    // At a shallow angle the crossing can lie far from the finger; beyond 40 points it is dropped.
    if (cruzamento && distancia(cruzamento, dedo) < emCm(40)) return { p: cruzamento, preso: true };
    // A length of zero becomes 1, so that the division below holds.
    const total = comprimentoDoArco(perto.parede) || 1;
    // Steps count from the wall's start and stop at its end: on 247 cm with steps of 10, a finger
    // at 246 would go to 250, and the limit of 1 brings it back to 247.
    const redondo = noArco(perto.parede, Math.min(1, emPassos(perto.t * total, precisao.passo) / total)).p;
    return { p: faces ? naParede : redondo, preso: true };
  }
  const referencias = precisao.alinhar ? (linhas ?? (equipamentos ? andar.equipamentos : pontas)) : [];
  return de && d ? aoLongoDe(de, d, dedo, referencias) : solto(dedo, referencias);
}

/**
 * Written by `encaixar`, read by `pintarEncaixe`. The gestures clear it before each move of a
 * drag, so a mark lasts only while the tool keeps asking.
 */
let ultimo: Encaixe | null = null;

/** The answer is also shown on the plan, until the finger lifts. */
export function encaixar(andar: Andar, dedo: Ponto, opcoes: OpcoesDeEncaixe = {}): Encaixe {
  const encaixe = procurar(andar, dedo, opcoes);
  ultimo = { ...encaixe, p: limpo(encaixe.p) };
  return ultimo;
}

export function esquecerEncaixe() {
  ultimo = null;
}

export function pintarEncaixe(cena: Cena) {
  if (!ultimo) return;
  for (const guia of ultimo.guias ?? []) linha(cena, [guia, ultimo.p], { cor: CORES.guia, dash: [4, 4] });
  if (ultimo.preso) bolinha(cena, ultimo.p, 14, 'rgba(249, 115, 22, 0.18)', CORES.guia);
}
