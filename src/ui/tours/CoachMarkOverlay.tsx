/*
 * Draws one step of a guided tour over the app: a dark layer with a hole around the lit element, a
 * ring, and a tooltip with progress dots and a way to skip. The step comes from the store's
 * `coachMark`, and its measured position passes through `geometriaDoPasso` to become frame,
 * tooltip and pointer. The tooltip's own height is known only after layout, so it is fed back into
 * that calculation. Nothing here changes the tour: taps and the back key call the step's
 * `onAdvance` and `onSkip`, and the store then brings another step or null.
 */
import { useEffect, useState } from 'react';
import { Pressable, StatusBar, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';
import Svg, { Path } from 'react-native-svg';
import { type PassoNaTela, useAppStore } from '@/core/session/estado';
import { ouvirVoltar } from '@/platform/historico';
import { palette, radius, shadow } from '@/ui/tema/tema';
import { geometriaDoPasso } from './tours';

/** The frame with round corners, as an SVG path. */
function contorno({ left, top, width, height }: { left: number; top: number; width: number; height: number }) {
  // Half of the shorter side is the limit, or the straight runs below would turn negative and the
  // outline would cross itself. A frame 40 high gets corners of at most 20; one of height 0 gets
  // none.
  const r = Math.min(radius.lg, width / 2, height / 2);
  const canto = (dx: number, dy: number) => `a${r} ${r} 0 0 1 ${dx * r} ${dy * r}`;
  const reto = width - 2 * r;
  const alto = height - 2 * r;
  // Clockwise from the end of the top left corner. Only the start is absolute, so the four runs
  // and four arcs must add up to nothing for the outline to close.
  return `M${left + r} ${top}h${reto}${canto(1, 1)}v${alto}${canto(-1, 1)}h${-reto}${canto(-1, -1)}v${-alto}${canto(1, -1)}Z`;
}

function Passo({ passo }: { passo: PassoNaTela }) {
  const janela = useWindowDimensions();
  // Zero until the first layout, then the height of the tooltip last laid out. In a window 600
  // high, 170 brings the lowest allowed top from 592 down to 422. The height does not depend on
  // the position, so this settles.
  const [alturaDica, setAlturaDica] = useState(0);
  // `StatusBar.currentHeight` exists on Android only; elsewhere it is undefined and the function's
  // default of 0 applies.
  const { moldura, abaixo, dica, ponta } = geometriaDoPasso(passo, janela, StatusBar.currentHeight, alturaDica);
  const { left, top, width, height } = moldura;
  const { onSkip, onAdvance, step, total } = passo;

  // What `ouvirVoltar` returns serves as the cleanup. `useCoachMark` gives each step of a tour the
  // same `onSkip`, so moving on does not register the listener again.
  useEffect(() => ouvirVoltar(onSkip), [onSkip]);

  // "evenodd" leaves the inner outline unpainted, which makes the hole. The tooltip is a sibling
  // of the full-screen `Pressable`, not its child, so that pressing "Pular tour" does not also
  // advance. The ring goes 3 points beyond the frame on each side: a frame 300 wide at 10 gets a
  // ring 306 wide at 7.
  return (
    <Animated.View
      entering={FadeIn.duration(220)}
      style={[StyleSheet.absoluteFill, estilos.camada]}
      accessibilityViewIsModal
    >
      <Pressable style={StyleSheet.absoluteFill} onPress={onAdvance} accessible={false}>
        <Svg width={janela.width} height={janela.height}>
          <Path
            fill="black"
            fillOpacity={0.72}
            fillRule="evenodd"
            d={`M0 0H${janela.width}V${janela.height}H0Z${contorno(moldura)}`}
          />
        </Svg>
        <View
          style={[estilos.aro, { left: left - 3, top: top - 3, width: width + 6, height: height + 6 }]}
          pointerEvents="none"
        />
      </Pressable>
      <View
        role="dialog"
        aria-label={passo.title}
        onLayout={({ nativeEvent }) => setAlturaDica(nativeEvent.layout.height)}
        style={[estilos.dica, dica]}
      >
        <View style={[estilos.ponta, { left: ponta }, abaixo ? estilos.pontaAcima : estilos.pontaAbaixo]} />
        <View style={estilos.pontos}>
          {Array.from({ length: total }, (_, i) => `passo ${i + 1}`).map((nome, i) => (
            <View key={nome} style={[estilos.ponto, i + 1 === step && estilos.pontoAtual]} />
          ))}
        </View>
        <Text style={estilos.titulo}>{passo.title}</Text>
        <Text style={estilos.descricao}>{passo.description}</Text>
        <View style={estilos.rodape}>
          <Text style={estilos.contagem}>
            {step} de {total}
          </Text>
          <Pressable role="button" onPress={onSkip} hitSlop={{ top: 8, bottom: 8, left: 12, right: 12 }}>
            <Text style={estilos.pular}>Pular tour</Text>
          </Pressable>
        </View>
      </View>
    </Animated.View>
  );
}

/** The guided tour's current step, over the whole app. A tap anywhere leads to the next one. */
export function CoachMarkOverlay() {
  const passo = useAppStore((estado) => estado.coachMark);
  // From one step to the next the same `Passo` stays mounted: the fade plays once per tour, and
  // the last tooltip's height is the first guess for the next.
  return passo && <Passo passo={passo} />;
}

/**
 * The pointer is a box without size whose borders form a triangle 16 wide and 10 high, hung
 * outside the tooltip within the 14 points that separate it from the frame. Its tip lies 8 right
 * of `ponta`: with the tooltip at 16 and `ponta` 136, at 160.
 */
const estilos = StyleSheet.create({
  camada: { zIndex: 1000 },
  aro: {
    position: 'absolute',
    borderWidth: 2.5,
    borderColor: palette.brand,
    borderRadius: radius.lg + 3,
    boxShadow: `0 0 14px ${palette.brand}`,
  },
  dica: { position: 'absolute', backgroundColor: palette.white, borderRadius: 14, padding: 16, ...shadow.md },
  ponta: {
    position: 'absolute',
    width: 0,
    height: 0,
    borderLeftWidth: 8,
    borderRightWidth: 8,
    borderLeftColor: 'transparent',
    borderRightColor: 'transparent',
  },
  pontaAcima: { top: -10, borderBottomWidth: 10, borderBottomColor: palette.white },
  pontaAbaixo: { bottom: -10, borderTopWidth: 10, borderTopColor: palette.white },
  pontos: { flexDirection: 'row', gap: 5, marginBottom: 10 },
  ponto: { width: 6, height: 6, borderRadius: 3, backgroundColor: palette.neutral300 },
  pontoAtual: { width: 18, backgroundColor: palette.brand },
  titulo: { fontSize: 15, fontWeight: '900', color: palette.neutral900, marginBottom: 4 },
  descricao: { fontSize: 13, lineHeight: 19, color: palette.neutral600 },
  rodape: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center', marginTop: 12 },
  contagem: { fontSize: 11.5, fontWeight: '700', color: '#94a3b8' },
  pular: { fontSize: 12, fontWeight: '700', color: '#94a3b8', textDecorationLine: 'underline' },
});
