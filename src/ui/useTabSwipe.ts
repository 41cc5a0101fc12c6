import { useMemo, useRef } from 'react';
import { Gesture } from 'react-native-gesture-handler';
import { type Aba, goTab } from './goTab';
import { useNavegacao } from './rotas';
import { useBrovelaBook } from './useBrovelaBook';

type Pagina = 'Home' | 'Orcamentos' | 'Feed';

/** Where a swipe leads, or nothing. A long drag or a quick flick moves one page; past the last one is the menu. */
export function destinoDoGesto(atual: Pagina, liberado: boolean, distancia: number, velocidade: number) {
  const ordem: Aba[] = liberado ? ['Home', 'Orcamentos', 'Feed', 'Menu'] : ['Home', 'Orcamentos', 'Menu'];
  const posicao = ordem.indexOf(atual);
  if (posicao < 0) return undefined;
  if (distancia < -70 || velocidade < -450) return ordem[posicao + 1];
  return distancia > 70 || velocidade > 450 ? ordem[posicao - 1] : undefined;
}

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
