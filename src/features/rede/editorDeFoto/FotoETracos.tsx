import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { clamp, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import Svg, { Path } from 'react-native-svg';
import { scheduleOnRN } from 'react-native-worklets';
import { useEstavel } from '@/ui/tela/useEstavel';
import { Figura } from './Camadas';
import type { Tamanho, Traco } from './edicao';

/** The photo being edited; while it is `solta`, it can be moved and zoomed. */
export function Foto({ uri, solta }: { uri: string; solta: boolean }) {
  const imgX = useSharedValue(0);
  const imgY = useSharedValue(0);
  const imgScale = useSharedValue(1);
  const imgXInicio = useSharedValue(0);
  const imgYInicio = useSharedValue(0);
  const imgScaleInicio = useSharedValue(1);
  const gesto = useMemo(
    () =>
      Gesture.Simultaneous(
        Gesture.Pan()
          .enabled(solta)
          .maxPointers(1)
          .onStart(() => {
            imgXInicio.set(imgX.get());
            imgYInicio.set(imgY.get());
          })
          .onUpdate(({ translationX, translationY }) => {
            imgX.set(imgXInicio.get() + translationX);
            imgY.set(imgYInicio.get() + translationY);
          }),
        Gesture.Pinch()
          .enabled(solta)
          .onStart(() => imgScaleInicio.set(imgScale.get()))
          .onUpdate(({ scale }) => imgScale.set(clamp(imgScaleInicio.get() * scale, 1, 4))),
      ),
    [solta, imgX, imgY, imgScale, imgXInicio, imgYInicio, imgScaleInicio],
  );
  const lugar = useAnimatedStyle(() => ({
    transform: [{ translateX: imgX.get() }, { translateY: imgY.get() }, { scale: imgScale.get() }],
  }));
  return (
    <GestureDetector gesture={gesto}>
      <View collapsable={false} style={StyleSheet.absoluteFill}>
        <Animated.View style={[StyleSheet.absoluteFill, lugar]}>
          <Figura uri={uri} ajuste="cover" />
        </Animated.View>
      </View>
    </GestureDetector>
  );
}

type Props = {
  tracos: readonly Traco[];
  tamanho: Tamanho;
  desenhando: boolean;
  corAtiva: string;
  adicionarTraco: (path: string, cor: string) => void;
};

const PINCEL = { strokeWidth: 5, strokeLinecap: 'round', strokeLinejoin: 'round', fill: 'none' } as const;

export function Tracos({ tracos, tamanho, desenhando, corAtiva, adicionarTraco }: Props) {
  const pathAtual = useSharedValue('');
  const [emCurso, setPathAtualState] = useState('');
  const terminar = useEstavel((path: string) => {
    adicionarTraco(path, corAtiva);
    setPathAtualState('');
  });
  const gesto = useMemo(
    () =>
      Gesture.Pan()
        .enabled(desenhando)
        .minDistance(1)
        .onStart(({ x, y }) => pathAtual.set(`M${x},${y}`))
        .onUpdate(({ x, y }) => {
          pathAtual.set(`${pathAtual.get()} L${x},${y}`);
          scheduleOnRN(setPathAtualState, pathAtual.get());
        })
        .onEnd(() => {
          if (pathAtual.get().includes('L')) scheduleOnRN(terminar, pathAtual.get());
          pathAtual.set('');
        }),
    [desenhando, pathAtual, terminar],
  );
  return (
    <GestureDetector gesture={gesto}>
      <View collapsable={false} style={[StyleSheet.absoluteFill, { pointerEvents: desenhando ? 'auto' : 'none' }]}>
        <Svg width={tamanho.width} height={tamanho.height}>
          {tracos.map(({ id, cor, path }) => (
            <Path key={id} d={path} stroke={cor} {...PINCEL} />
          ))}
          {emCurso ? <Path d={emCurso} stroke={corAtiva} {...PINCEL} /> : null}
        </Svg>
      </View>
    </GestureDetector>
  );
}
