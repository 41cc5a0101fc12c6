import { type ComponentRef, useCallback, useEffect, useRef } from 'react';
import type { View } from 'react-native';
import { useAppStore } from '@/core/session/estado';
import { isScreenTourDone, markScreenTourDone } from './tours';

export type PassoTour = {
  title: string;
  description: string;
  /** Space lit around the element; 6 points when absent. */
  padding?: number;
};

type Elemento = ComponentRef<typeof View>;

const TENTATIVAS = 30;
const ESPERA_ENTRE_PASSOS_MS = 150;

/** Measures the element once per frame until it rests for three, and gives up on one that is never laid out. */
function medirParado(elemento: Elemento, pronto: (x: number, y: number, w: number, h: number) => void) {
  let anterior: { x: number; y: number } | undefined;
  let paradas = 0;
  let tentativas = 0;
  const medir = () =>
    elemento.measureInWindow((x, y, w, h) => {
      tentativas += 1;
      const visivel = w >= 2 && h >= 2;
      if (visivel) {
        const parado = anterior && Math.abs(x - anterior.x) <= 1 && Math.abs(y - anterior.y) <= 1;
        paradas = parado ? paradas + 1 : 0;
        anterior = { x, y };
      }
      if (visivel && (paradas === 2 || tentativas >= TENTATIVAS)) pronto(x, y, w, h);
      else if (tentativas < TENTATIVAS) requestAnimationFrame(medir);
    });
  requestAnimationFrame(medir);
}

/**
 * A screen's guided tour: `stepRef(i)` marks the element of step i, `startTour()` shows the tour if this user has not
 * seen it. Screens call it whenever they gain focus.
 */
export function useCoachMark(tela: string, passos: readonly PassoTour[]) {
  const elementos = useRef<(Elemento | null)[]>([]);
  /** The step on show or on its way; -1 when no tour runs here. */
  const atual = useRef(-1);
  const definicoes = useRef(passos);
  useEffect(() => {
    definicoes.current = passos;
  }, [passos]);

  const terminar = useCallback(() => {
    useAppStore.getState().setCoachMark(null);
    atual.current = -1;
    void markScreenTourDone(tela);
  }, [tela]);

  const mostrar = useCallback(
    (i: number) => {
      const elemento = elementos.current[i];
      if (!elemento) return;
      medirParado(elemento, (x, y, w, h) => {
        const passo = definicoes.current[i];
        if (atual.current !== i || !passo) return;
        const { title, description, padding = 6 } = passo;
        const total = definicoes.current.length;
        useAppStore.getState().setCoachMark({
          ...{ x, y, w, h, title, description, padding, step: i + 1, total, onSkip: terminar },
          onAdvance() {
            if (i + 1 >= total) return terminar();
            atual.current = i + 1;
            setTimeout(() => mostrar(i + 1), ESPERA_ENTRE_PASSOS_MS);
          },
        });
        // Marked at once, so that a tour that was interrupted does not come back.
        if (i === 0) void markScreenTourDone(tela);
      });
    },
    [tela, terminar],
  );

  const startTour = useCallback(async () => {
    if ((await isScreenTourDone(tela)) || atual.current >= 0) return;
    atual.current = 0;
    mostrar(0);
  }, [tela, mostrar]);

  const stepRef = useCallback(
    (i: number) => (elemento: Elemento | null) => {
      elementos.current[i] = elemento;
    },
    [],
  );

  return { stepRef, startTour };
}
