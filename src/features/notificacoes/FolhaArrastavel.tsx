/*
 * Draws a sheet as tall as the window and moves it by one shared number, `y`, the distance of its
 * top from the window's top. Opening, dragging and closing write `y`; the sheet's position and the
 * veil's opacity follow from it without a React render. React state holds only `oculto`, which
 * changes when the sheet opens or a drag ends, not with every movement. The content is a render
 * function that receives the means to close and to drag.
 */
import { type ReactNode, useCallback, useEffect, useMemo, useState } from 'react';
import { StyleSheet, useWindowDimensions } from 'react-native';
import { Gesture, GestureHandlerRootView, type PanGesture } from 'react-native-gesture-handler';
import Animated, {
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';
import { Janela } from '@/ui/folhas/Janela';
import { Veu } from '@/ui/folhas/Veu';
import { useElevado } from '@/ui/tema/cores';
import { radius } from '@/ui/tema/tema';

/**
 * Share of the window's height left free above the resting sheet: 120 of 800, and as much of the
 * sheet then lies below the edge.
 */
const REPOUSO = 0.15;
/**
 * Used by both the slide and the timer in `fechar`, which have to last equally long.
 */
const SAIDA_MS = 260;

export type FolhaAberta = {
  /** Lets the sheet slide out, and then does this too. */
  fechar: (depois?: () => void) => void;
  /** For the part by which the sheet is dragged. */
  arrastar: PanGesture;
  /** How much of the sheet lies beneath the window's edge. */
  oculto: number;
};

type Props = {
  visible: boolean;
  /** Called once the sheet is out of sight. */
  onClose: () => void;
  children: (folha: FolhaAberta) => ReactNode;
};

/** A tall sheet that stays where the finger leaves it; thrown or dragged far down, it closes. */
export function FolhaArrastavel({ visible, onClose, children }: Props) {
  const { height } = useWindowDimensions();
  const { top } = useSafeAreaInsets();
  const y = useSharedValue(height);
  const [oculto, setOculto] = useState(0);

  useEffect(() => {
    if (!visible) return;
    // React does not see `y` move, so the resting value is set at once instead of being read from
    // the spring.
    setOculto(height * REPOUSO);
    // Puts the sheet below the edge first, since an earlier drag or closing may have left `y`
    // elsewhere.
    y.set(height);
    y.set(withSpring(height * REPOUSO, { dampingRatio: 0.9, duration: 320 }));
  }, [visible, height, y]);

  // `onClose` runs before `depois`, so the owner has been told to hide the sheet before a next
  // step, such as navigating, begins.
  const fechar = useCallback(
    (depois?: () => void) => {
      y.set(withTiming(height, { duration: SAIDA_MS }));
      setTimeout(() => {
        onClose();
        depois?.();
      }, SAIDA_MS);
    },
    [height, onClose, y],
  );
  const arrastar = useMemo(
    () =>
      Gesture.Pan()
        .onChange(({ changeY }) => {
          // `changeY` is the movement since the last event. The lower bound keeps the sheet's top
          // out of the inset at the top of the screen.
          y.set(Math.max(top, y.get() + changeY));
        })
        .onEnd(({ velocityY }) => {
          // In a window 800 high the sheet closes below 640, or from anywhere when thrown down
          // faster than 500 points a second. Gesture callbacks run on the UI thread, while
          // `fechar` and `setOculto` belong to the React side, hence the scheduling.
          if (velocityY > 500 || y.get() > height * 0.8) scheduleOnRN(fechar);
          else scheduleOnRN(setOculto, y.get());
        }),
    [fechar, height, top, y],
  );
  const posicao = useAnimatedStyle(() => ({ transform: [{ translateY: y.get() }] }));
  // Full at rest and clear at the bottom: with a height of 800, `y` at 460 gives 0.5. Clamping
  // keeps it at 1 when the sheet is dragged above its resting place.
  const veu = useAnimatedStyle(() => ({ opacity: interpolate(y.get(), [height * REPOUSO, height], [1, 0], 'clamp') }));

  return (
    <Janela visible={visible} transparent statusBarTranslucent navigationBarTranslucent onRequestClose={() => fechar()}>
      <GestureHandlerRootView style={estilos.tela}>
        <Animated.View style={[estilos.veu, veu]}>
          <Veu onPress={() => fechar()} />
        </Animated.View>
        <Animated.View style={[estilos.folha, useElevado(), { height, borderBottomWidth: 0 }, posicao]}>
          {children({ fechar, arrastar, oculto })}
        </Animated.View>
      </GestureHandlerRootView>
    </Janela>
  );
}

const estilos = StyleSheet.create({
  tela: { flex: 1 },
  veu: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(2,6,23,.55)' },
  folha: {
    position: 'absolute',
    top: 0,
    width: '100%',
    maxWidth: 560,
    alignSelf: 'center',
    borderTopLeftRadius: radius.xxl,
    borderTopRightRadius: radius.xxl,
    overflow: 'hidden',
  },
});
