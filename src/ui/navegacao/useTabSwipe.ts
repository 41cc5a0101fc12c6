import { useMemo, useRef } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { destinoDoGesto, type Pagina } from './gestoDasAbas';
import { goTab } from './goTab';
import { useNavegacao } from './rotas';
import { useBrovelaBook } from './useBrovelaBook';

const TRAVA_MS = 500;

/** The horizontal swipe between the main pages; the screen wraps its content in a `GestureDetector` with it. */
export function useTabSwipe(current: Pagina) {
  const navegacao = useNavegacao();
  const { liberado } = useBrovelaBook();
  const ultima = useRef(0);
  return useMemo(
    () =>
      Gesture.Pan()
        .activeOffsetX([-15, 15])
        .failOffsetY([-10, 10])
        .runOnJS(true)
        .onEnd(({ translationX, velocityX }) => {
          const destino = destinoDoGesto(current, liberado, translationX, velocityX);
          if (!destino || Date.now() - ultima.current < TRAVA_MS) return;
          ultima.current = Date.now();
          goTab(navegacao, destino);
        }),
    [current, liberado, navegacao],
  );
}
