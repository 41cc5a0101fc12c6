import { useFocusEffect } from '@react-navigation/native';
import { type ComponentRef, useCallback, useEffect, useRef } from 'react';
import type { ScrollView, View } from 'react-native';
import { useAppStore } from '@/core/session/estado';
import { semFolhas } from '@/ui/folhas/abertas';
import { isScreenTourDone, markScreenTourDone } from './tours';

export type PassoTour = {
  title: string;
  description: string;
  /** Space lit around the element; 6 points when absent. */
  padding?: number;
  /** The element may lie beneath the fold: the page is scrolled to it. */
  naPagina?: boolean;
};

type Elemento = ComponentRef<typeof View>;

const TENTATIVAS = 30;
const ESPERA_ENTRE_PASSOS_MS = 150;
const ENTRE_MEDIDAS_MS = 400;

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

/** Room above an element that was scrolled to. */
const ACIMA = 96;

/**
 * A screen's guided tour: `stepRef(i)` marks the element of step i, `startTour()` shows the tour if this user has not
 * seen it. Screens call it whenever they gain focus; a tour waits until no sheet covers them, and ends with the focus.
 * Steps that lie on a scrolling page need its `pagina` and, around all that it holds, `conteudo`.
 */
export function useCoachMark(tela: string, passos: readonly PassoTour[]) {
  const elementos = useRef<(Elemento | null)[]>([]);
  const pagina = useRef<ScrollView>(null);
  const conteudo = useRef<View>(null);
  /** The step on show or on its way; -1 when no tour runs here. */
  const atual = useRef(-1);
  const definicoes = useRef(passos);
  useEffect(() => {
    definicoes.current = passos;
  }, [passos]);

  const parar = useCallback(() => {
    if (atual.current < 0) return;
    atual.current = -1;
    useAppStore.getState().setCoachMark(null);
    pagina.current?.scrollTo({ y: 0 });
  }, []);

  const terminar = useCallback(() => {
    parar();
    void markScreenTourDone(tela);
  }, [tela, parar]);

  const mostrar = useCallback(
    (i: number) => {
      const elemento = elementos.current[i];
      if (!elemento) return;
      if (definicoes.current[i]?.naPagina && conteudo.current)
        elemento.measureLayout(conteudo.current, (_x, y) =>
          pagina.current?.scrollTo({ y: Math.max(0, y - ACIMA), animated: false }),
        );
      medirParado(elemento, (x, y, w, h) => {
        const passo = definicoes.current[i];
        if (atual.current !== i || !passo) return;
        const { title, description, padding = 6 } = passo;
        const total = definicoes.current.length;
        useAppStore.getState().setCoachMark({
          x,
          y,
          w,
          h,
          title,
          description,
          padding,
          step: i + 1,
          total,
          onSkip: terminar,
          onAdvance() {
            if (i + 1 >= total) return terminar();
            atual.current = i + 1;
            setTimeout(() => mostrar(i + 1), ESPERA_ENTRE_PASSOS_MS);
          },
        });
        // Marked at once, so that a tour that was interrupted does not come back.
        if (i === 0) void markScreenTourDone(tela);
        // On a slow line, what arrives late moves the rest of the page.
        const vigiar = () =>
          atual.current === i &&
          elemento.measureInWindow((_x, yAgora, _w, hAgora) => {
            if (Math.abs(yAgora - y) + Math.abs(hAgora - h) > 1) mostrar(i);
            else setTimeout(vigiar, ENTRE_MEDIDAS_MS);
          });
        setTimeout(vigiar, ENTRE_MEDIDAS_MS);
      });
    },
    [tela, terminar],
  );

  const emFoco = useRef(false);
  useFocusEffect(
    useCallback(() => {
      emFoco.current = true;
      return () => {
        emFoco.current = false;
        parar();
      };
    }, [parar]),
  );

  const startTour = useCallback(async () => {
    if (await isScreenTourDone(tela)) return;
    await semFolhas();
    if (!emFoco.current || atual.current >= 0) return;
    atual.current = 0;
    mostrar(0);
  }, [tela, mostrar]);

  // The same function each time, or whatever it is given to would be drawn again with the screen.
  const refs = useRef<((elemento: Elemento | null) => void)[]>([]);
  const stepRef = useCallback((i: number) => {
    refs.current[i] ??= (elemento) => {
      elementos.current[i] = elemento;
    };
    return refs.current[i];
  }, []);

  return { stepRef, startTour, pagina, conteudo };
}
