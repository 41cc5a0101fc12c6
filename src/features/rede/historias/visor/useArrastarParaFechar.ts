/*
 * Turns a vertical pan into a position and an opacity. The gesture writes both to shared values
 * and the animated style reads them, so following the finger needs no render; the start, the end
 * and the closing are passed on to the React side with `scheduleOnRN`.
 */
import { useMemo } from 'react';
import { useWindowDimensions } from 'react-native';
import { Gesture } from 'react-native-gesture-handler';
import { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';

const FECHAR_DISTANCIA = 120;
const FECHAR_VELOCIDADE = 800;

/** The content follows a finger downwards, and leaves or returns when it lets go. Both functions must keep their identity. */
export function useArrastarParaFechar(aoArrastar: (arrastando: boolean) => void, fechar: () => void) {
  const { height } = useWindowDimensions();
  const descida = useSharedValue(0);
  const opacidade = useSharedValue(1);
  // Kept between renders, so that pausing at the start of a drag does not replace the gesture
  // halfway through it.
  const gesto = useMemo(
    () =>
      Gesture.Pan()
        .activeOffsetY([-15, 15])
        .failOffsetX([-20, 20])
        .onStart(() => scheduleOnRN(aoArrastar, true))
        .onUpdate(({ translationY }) => {
          // Above the starting point the last values stand, so the content is not pulled upwards.
          if (translationY < 0) return;
          descida.set(translationY);
          // With a height of 800, a drag of 200 gives 0.75; from 480 onwards it stays at 0.4.
          opacidade.set(Math.max(1 - translationY / height, 0.4));
        })
        .onEnd(({ translationY, velocityY }) => {
          // Distance or speed is enough: 130 at rest closes, and so does 40 at a speed of 900,
          // while 100 at 300 slides back.
          const fecha = translationY > FECHAR_DISTANCIA || velocityY > FECHAR_VELOCIDADE;
          descida.set(withTiming(fecha ? height : 0, { duration: 200 }));
          opacidade.set(withTiming(fecha ? 0 : 1, { duration: 200 }));
          scheduleOnRN(aoArrastar, false);
          if (fecha) scheduleOnRN(fechar);
        }),
    [aoArrastar, fechar, height, descida, opacidade],
  );
  const estilo = useAnimatedStyle(() => ({ opacity: opacidade.get(), transform: [{ translateY: descida.get() }] }));
  return { gesto, estilo };
}
