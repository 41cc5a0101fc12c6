import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { useEstavel } from '@/ui/tela/useEstavel';
import { comOpacidade } from '@/ui/tema/cores';
import { palette, radius } from '@/ui/tema/tema';
import { Linha } from '@/ui/widgets/Arranjo';
import type { Story } from '../tipos';

const DURACAO_MS = 5000;

type Relogio = { pausado: boolean; aoTerminar: () => void };

/** One bar for each story of the group. The current one is the story's clock. */
export const Barras = ({ stories, atual, ...relogio }: Relogio & { stories: readonly Story[]; atual: number }) => (
  <Linha
    gap="xs"
    role="progressbar"
    aria-label={`Story ${atual + 1} de ${stories.length}`}
    style={{ pointerEvents: 'none' }}
  >
    {stories.map(({ id }, indice) => (
      <View key={id} style={estilos.trilho}>
        {indice < atual && <View style={estilos.cheia} />}
        {indice === atual && <Correndo {...relogio} />}
      </View>
    ))}
  </Linha>
);

function Correndo({ pausado, aoTerminar }: Relogio) {
  const progresso = useSharedValue(0);
  const restante = useRef(DURACAO_MS);
  const terminar = useEstavel(aoTerminar);
  useEffect(() => {
    if (pausado) return;
    const inicio = performance.now();
    const espera = setTimeout(terminar, restante.current);
    progresso.set(
      withTiming(1, { duration: restante.current, easing: Easing.linear, reduceMotion: ReduceMotion.Never }),
    );
    return () => {
      clearTimeout(espera);
      cancelAnimation(progresso);
      restante.current = Math.max(0, restante.current - (performance.now() - inicio));
    };
  }, [pausado, progresso, terminar]);
  const largura = useAnimatedStyle(() => ({ width: `${progresso.get() * 100}%` }));
  return <Animated.View style={[estilos.cheia, largura]} />;
}

const estilos = StyleSheet.create({
  trilho: {
    flex: 1,
    height: 3,
    borderRadius: radius.full,
    overflow: 'hidden',
    backgroundColor: comOpacidade(palette.white, 0.35),
  },
  cheia: { height: 3, backgroundColor: palette.white },
});
