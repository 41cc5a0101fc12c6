/** What several kinds of element do in the same way. */
import type { Andar, Arco, Percurso, Ponto, Segmento } from '@/engenharia/desenho';
import { pontosDoPercurso } from '../modelo/percursos';
import { curvaPor, distancia, entre, lances, noArco, ponta1, ponta2, segmento } from '../modelo/plano';
import { encaixar, type OpcoesDeEncaixe } from '../planta/encaixe';
import type { Alca } from './tipos';

type Levar = (p: Ponto) => Ponto;

/**
 * The point is changed in place, so whatever holds this same object sees it move.
 */
export const levarPonto = (e: Ponto, levar: Levar) => void Object.assign(e, levar(e));
/**
 * Both carried ends are worked out before anything is written, so the second is never read from a
 * half-moved segment.
 */
export const levarSegmento = (e: Segmento, levar: Levar) =>
  void Object.assign(e, segmento(levar(ponta1(e)), levar(ponta2(e))));
export function levarPercurso(e: Percurso, levar: Levar) {
  for (const p of e.pontos) levarPonto(p, levar);
}

/** A grip on each end. */
export function alcasDoSegmento<E extends Segmento>(s: E, encaixe: OpcoesDeEncaixe = {}): Alca<E>[] {
  const [a, b] = [ponta1(s), ponta2(s)];
  // `de` comes after the spread, so the fixed end replaces any `de` in the caller's options.
  const ate = (p: Ponto, de: Ponto, andar: Andar) => encaixar(andar, p, { ...encaixe, de }).p;
  return [
    { p: a, arrastar: (e, p, andar) => Object.assign(e, segmento(ate(p, b, andar), b)) },
    { p: b, arrastar: (e, p, andar) => Object.assign(e, segmento(a, ate(p, a, andar))) },
  ];
}

export const alcaDaCurva = <E extends Arco>(arco: E): Alca<E> => ({
  p: noArco(arco, 0.5).p,
  secundaria: true,
  arrastar: (e, p) => (e.curva = curvaPor(ponta1(e), ponta2(e), p)),
});

/** A grip on each point, and one between two that makes a corner. A corner dropped on its neighbour goes away. */
export function alcasDoPercurso<E extends Percurso>(percurso: E, andarAtual: Andar, px: number): Alca<E>[] {
  const pontos = pontosDoPercurso(andarAtual, percurso);
  const nosPontos = pontos.map((p, i): Alca<E> => {
    const ancora = i === 0 ? 'ancA' : i === pontos.length - 1 ? 'ancB' : null;
    const vizinhos = [pontos[i - 1], pontos[i + 1]].filter((v) => v !== undefined);
    return {
      p,
      arrastar(e, dedo, andar) {
        const encaixe = encaixar(andar, dedo, { de: vizinhos[0], equipamentos: ancora !== null, linhas: vizinhos });
        // Writes by index, so `e.pontos` must still have the order it had when the grips were
        // made.
        e.pontos[i] = encaixe.p;
        // An end hooks onto the equipment it snapped to, or gets null, so dragging it off unhooks
        // it. An inner corner is tested by the raw pointer, not the snapped point, against its
        // neighbours.
        if (ancora) e[ancora] = encaixe.equipamento ?? null;
        else if (vizinhos.some((v) => distancia(v, dedo) < 12 * px)) e.pontos.splice(i, 1);
      },
    };
  });
  const nosMeios = lances(pontos).flatMap(([a, b], i): Alca<E>[] => {
    // The new corner goes between its two neighbours: on stretch 0 it becomes point 1.
    const arrastar = (e: E, dedo: Ponto, andar: Andar) =>
      e.pontos.splice(i + 1, 0, encaixar(andar, dedo, { linhas: [a, b] }).p);
    // At 2 cm per point, only stretches longer than 140 cm offer this grip.
    return distancia(a, b) > 70 * px ? [{ p: entre(a, b), secundaria: true, arrastar }] : [];
  });
  return [...nosPontos, ...nosMeios];
}
