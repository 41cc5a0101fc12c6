/*
 * Lays a guided tour's current step over the app: a darkened screen with a lit frame, and a
 * tooltip that points at it. The step comes from the app store; geometriaDoPasso turns its
 * measured position and the window's size into places for the frame, tooltip and pointer, and
 * Passo draws them. Progress leaves through the step's own callbacks, onAdvance and onSkip, so no
 * tour state is kept here.
 */
import { useEffect } from 'react';
import { BackHandler, Pressable, StatusBar, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import Animated, { FadeIn } from 'react-native-reanimated';
import { type PassoNaTela, useAppStore } from '../core/session/estado';
import { palette, radius, shadow } from './tema';

type Medidas = { width: number; height: number };

/** Where the lit frame, the tooltip and its pointer go. Positions of the step leave the status bar out. */
export function geometriaDoPasso(
  { x, y, w, h, padding }: Pick<PassoNaTela, 'x' | 'y' | 'w' | 'h' | 'padding'>,
  janela: Medidas,
  barraDeStatus = 0,
) {
  // Padding may not push the frame off the screen: x 4 with padding 8 gives 0, not -4.
  const left = Math.max(0, x - padding);
  // The status bar's height turns the step's y into a position in this layer, which starts at the
  // very top.
  const top = Math.max(0, y + barraDeStatus - padding);
  const width = Math.min(w + 2 * padding, janela.width - left);
  // The frame ends at least 4 above the window's bottom edge, even for a target that runs past it.
  const height = Math.min(h + 2 * padding, janela.height - top - 4);
  const meio = left + width / 2;
  const larguraDica = Math.min(janela.width - 32, 300);
  // Centred on the frame but kept 16 from both sides. In a window 360 wide the tooltip is 300
  // wide: a frame centred at 40 would put it at -110, so it gets 16; one centred at 340 would give
  // 190, so it gets 44.
  const leftDica = Math.max(16, Math.min(meio - larguraDica / 2, janela.width - larguraDica - 16));
  // The tooltip goes below a frame that ends in the upper 55% of the window, otherwise above it.
  // The pointer is 16 wide, hence the 8 taken off to centre it; its limits, 12 and width - 28,
  // keep it 12 away from the rounded corners on either side.
  return {
    moldura: { left, top, width, height },
    abaixo: top + height < 0.55 * janela.height,
    dica: { left: leftDica, width: larguraDica },
    ponta: Math.max(12, Math.min(meio - leftDica - 8, larguraDica - 28)),
  };
}

function Passo({ passo }: { passo: PassoNaTela }) {
  const janela = useWindowDimensions();
  const { moldura, abaixo, dica, ponta } = geometriaDoPasso(passo, janela, StatusBar.currentHeight);
  const { left, top, width, height } = moldura;
  const { onSkip, onAdvance, step, total } = passo;

  useEffect(() => {
    // Android's back button ends the tour; returning true stops the press there, so the screen
    // beneath does not go back as well.
    const voltar = BackHandler.addEventListener('hardwareBackPress', () => {
      onSkip();
      return true;
    });
    // Without this, a handler of a finished tour would go on swallowing the back button.
    return () => voltar.remove();
  }, [onSkip]);

  // Four rectangles surround the frame and leave it open. They must not overlap, because two
  // half-transparent layers would show as a darker patch.
  const areas = [
    { left: 0, right: 0, top: 0, height: top },
    { left: 0, width: left, top, height },
    { left: left + width, right: 0, top, height },
    { left: 0, right: 0, top: top + height, bottom: 0 },
  ];
  // The tooltip is a sibling of the full-screen Pressable, not its child, so pressing "Pular tour"
  // does not advance too. Above a frame it is placed by its bottom edge, which lets it grow
  // upwards without its height being known.
  return (
    <Animated.View
      entering={FadeIn.duration(220)}
      style={[StyleSheet.absoluteFill, estilos.camada]}
      accessibilityViewIsModal
    >
      <Pressable style={StyleSheet.absoluteFill} onPress={onAdvance} accessible={false}>
        {areas.map((area) => (
          <View key={JSON.stringify(area)} style={[estilos.escuro, area]} />
        ))}
        <View
          style={[estilos.aro, { left: left - 3, top: top - 3, width: width + 6, height: height + 6 }]}
          pointerEvents="none"
        />
      </Pressable>
      <View
        role="dialog"
        aria-label={passo.title}
        style={[estilos.dica, dica, abaixo ? { top: top + height + 14 } : { bottom: janela.height - top + 14 }]}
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
  // Passo, and with it the back handler, exists only while there is a step.
  return passo && <Passo passo={passo} />;
}

const estilos = StyleSheet.create({
  camada: { zIndex: 1000 },
  escuro: { position: 'absolute', backgroundColor: 'rgba(0,0,0,0.72)' },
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
