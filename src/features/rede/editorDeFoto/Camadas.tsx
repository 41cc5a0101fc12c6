import { useEffect, useMemo } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import Animated, { clamp, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { enderecoDaImagem } from '@/core/session/midia';
import { Texto } from '@/ui/widgets/Texto';
import type { ImagemDaFoto, Ponto, TextoDaFoto } from './edicao';
import { dentroDaLixeira } from './lixeira';

/** The functions must keep their identity, as gestures hold them. */
type Props<Item> = {
  item: Item;
  lixeira: Ponto;
  onChange: (id: number, deX: number, deY: number, paraX: number, paraY: number) => void;
  onExcluir: (id: number) => void;
  onArrastando: (arrastando: boolean, sobreALixeira: boolean) => void;
};

const LADO = 140;
const SOBRE_A_LIXEIRA = 0.75;

/** The point of a layer that must reach the trash, from its upper left corner. */
const REFERENCIAS = { texto: { x: 60, y: 20 }, imagem: { x: LADO / 2, y: LADO / 2 } };

function useArrasto(
  { item, lixeira, onChange, onExcluir, onArrastando }: Props<Ponto & { id: number }>,
  referencia: Ponto,
) {
  const { id } = item;
  const x = useSharedValue(item.x);
  const y = useSharedValue(item.y);
  const startX = useSharedValue(0);
  const startY = useSharedValue(0);
  const encolhida = useSharedValue(1);

  useEffect(() => {
    x.set(item.x);
    y.set(item.y);
  }, [item.x, item.y, x, y]);

  const arrasto = useMemo(() => {
    const sobreALixeira = () => {
      'worklet';
      return dentroDaLixeira({ x: x.get() + referencia.x, y: y.get() + referencia.y }, lixeira);
    };
    return Gesture.Pan()
      .averageTouches(true)
      .onStart(() => {
        startX.set(x.get());
        startY.set(y.get());
        scheduleOnRN(onArrastando, true, false);
      })
      .onUpdate(({ translationX, translationY }) => {
        x.set(startX.get() + translationX);
        y.set(startY.get() + translationY);
        const sobre = sobreALixeira();
        encolhida.set(sobre ? SOBRE_A_LIXEIRA : 1);
        scheduleOnRN(onArrastando, true, sobre);
      })
      .onEnd(() => {
        scheduleOnRN(onArrastando, false, false);
        if (sobreALixeira()) scheduleOnRN(onExcluir, id);
        else scheduleOnRN(onChange, id, startX.get(), startY.get(), x.get(), y.get());
      });
  }, [id, x, y, startX, startY, encolhida, referencia, lixeira, onChange, onExcluir, onArrastando]);

  return { arrasto, x, y, encolhida };
}

type PropsDoTexto = Props<TextoDaFoto> & { larguraMaxima: number; onEditar: (id: number) => void };

export function TextoArrastavel({ larguraMaxima, onEditar, ...props }: PropsDoTexto) {
  const { id, texto, cor } = props.item;
  const { arrasto, x, y, encolhida } = useArrasto(props, REFERENCIAS.texto);
  const gesto = useMemo(() => {
    const toque = Gesture.Tap()
      .maxDistance(8)
      .onEnd((_, reconhecido) => {
        if (reconhecido) scheduleOnRN(onEditar, id);
      });
    return Gesture.Simultaneous(arrasto, toque);
  }, [arrasto, onEditar, id]);
  const lugar = useAnimatedStyle(() => ({
    transform: [{ translateX: x.get() }, { translateY: y.get() }, { scale: encolhida.get() }],
  }));
  return (
    <GestureDetector gesture={gesto}>
      <Animated.View style={[estilos.camada, { maxWidth: larguraMaxima }, lugar]}>
        <Texto cor={cor} exata peso="black" centro allowFontScaling={false} style={estilos.texto}>
          {texto}
        </Texto>
      </Animated.View>
    </GestureDetector>
  );
}

export function ImagemArrastavel(props: Props<ImagemDaFoto>) {
  const { arrasto, x, y, encolhida } = useArrasto(props, REFERENCIAS.imagem);
  const escala = useSharedValue(1);
  const escalaInicio = useSharedValue(1);
  const rotacao = useSharedValue(0);
  const rotacaoInicio = useSharedValue(0);
  const gesto = useMemo(
    () =>
      Gesture.Simultaneous(
        arrasto,
        Gesture.Pinch()
          .onStart(() => escalaInicio.set(escala.get()))
          .onUpdate(({ scale }) => escala.set(clamp(escalaInicio.get() * scale, 0.4, 4))),
        Gesture.Rotation()
          .onStart(() => rotacaoInicio.set(rotacao.get()))
          .onUpdate(({ rotation }) => rotacao.set(rotacaoInicio.get() + rotation)),
      ),
    [arrasto, escala, escalaInicio, rotacao, rotacaoInicio],
  );
  const lugar = useAnimatedStyle(() => ({
    transform: [
      { translateX: x.get() },
      { translateY: y.get() },
      { scale: escala.get() * encolhida.get() },
      { rotate: `${rotacao.get()}rad` },
    ],
  }));
  return (
    <GestureDetector gesture={gesto}>
      <Animated.View
        accessible
        role="img"
        aria-label="Imagem adicionada"
        style={[estilos.camada, { width: LADO, height: LADO }, lugar]}
      >
        <Figura uri={props.item.uri} ajuste="contain" />
      </Animated.View>
    </GestureDetector>
  );
}

/** The plain image: a browser's capture would stretch the app's usual one. */
export const Figura = ({ uri, ajuste }: { uri: string; ajuste: 'cover' | 'contain' }) => (
  <View aria-hidden style={estilos.figura}>
    <Image source={{ uri: enderecoDaImagem(uri) }} resizeMode={ajuste} style={{ flex: 1 }} />
  </View>
);

const estilos = StyleSheet.create({
  camada: { position: 'absolute', top: 0, left: 0 },
  figura: { flex: 1, pointerEvents: 'none' },
  texto: {
    fontSize: 26,
    textShadowColor: 'rgba(0,0,0,0.5)',
    textShadowOffset: { width: 0, height: 1 },
    textShadowRadius: 4,
  },
});
