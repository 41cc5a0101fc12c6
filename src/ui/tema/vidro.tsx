import { requireOptionalNativeModule } from 'expo';
import { BlurTargetView, BlurView } from 'expo-blur';
import { LinearGradient } from 'expo-linear-gradient';
import { memo, type ReactNode, type RefObject } from 'react';
import { type LayoutChangeEvent, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { comOpacidade } from './cores';
import { palette, useEscuro } from './tema';

/** Whether the phone can blur what lies behind a view. */
export const temBlur = requireOptionalNativeModule('ExpoBlur') !== null;

const claro = {
  dark: false,
  tint: 'light' as 'light' | 'dark',
  /** Background gradient. */
  g1: '#F3FBFC',
  g2: '#DCF1F3',
  glow1: comOpacidade(palette.brand, 0.3),
  glow2: comOpacidade(palette.orange, 0.16),
  /** Surface of cards. */
  sf: 'rgba(255,255,255,0.74)',
  borda: 'rgba(0,96,105,0.14)',
  /** Text: main, muted, faint. */
  tx: '#0B2A30',
  mu: '#4B6A70',
  fa: '#6B888D',
  /** Accent. */
  ac: '#00838C',
  chip: comOpacidade(palette.brand, 0.13),
  /** The chosen segment of a segmented control. */
  segOn: palette.white as string,
  /** The top bar where nothing can be blurred. */
  topo: '#EBF8F9',
  /** Over the blur of the top bar. */
  veu: 'rgba(235,248,249,0.45)',
};

export type Vidro = Readonly<typeof claro>;

const escuro: Vidro = {
  dark: true,
  tint: 'dark',
  g1: '#0B2F37',
  g2: '#06181D',
  glow1: comOpacidade(palette.brand, 0.34),
  glow2: comOpacidade(palette.orange, 0.2),
  sf: 'rgba(255,255,255,0.085)',
  borda: 'rgba(255,255,255,0.12)',
  tx: '#EAF7F8',
  mu: '#A5C3C8',
  fa: '#7F9FA5',
  ac: '#5BE0E9',
  chip: comOpacidade(palette.brand, 0.22),
  segOn: 'rgba(255,255,255,0.10)',
  topo: '#0B2F37',
  veu: 'rgba(11,47,55,0.45)',
};

/** Colours of the translucent look. */
export const useVidro = () => (useEscuro() ? escuro : claro);

/** The same colour, fully transparent: a plain "transparent" would fade through grey. */
const apagada = (cor: string) => `${cor.slice(0, 7)}00`;

/** The glows end before their areas do, so that no edge shows. */
const ATE_SUMIR = [0, 0.75] as const;

/** The background of the glass screens. */
export const Aurora = memo(({ v }: { v: Vidro }) => (
  <View style={estilos.fundo}>
    <LinearGradient colors={[v.g1, v.g2]} start={{ x: 0.2, y: 0 }} end={{ x: 0.8, y: 1 }} style={estilos.fundo} />
    <LinearGradient
      colors={[v.glow1, apagada(v.glow1)]}
      locations={ATE_SUMIR}
      start={{ x: 1, y: 0 }}
      end={{ x: 0.75, y: 1 }}
      style={[estilos.fundo, { bottom: '45%' }]}
    />
    <LinearGradient
      colors={[v.glow2, apagada(v.glow2)]}
      locations={ATE_SUMIR}
      start={{ x: 0, y: 1 }}
      end={{ x: 0.25, y: 0 }}
      style={[estilos.fundo, { top: '55%' }]}
    />
  </View>
));

type Alvo = RefObject<View | null>;

/** What a frosted bar over it blurs. */
export function AlvoBlur({ alvo, ...resto }: { alvo: Alvo; style?: StyleProp<ViewStyle>; children?: ReactNode }) {
  return temBlur ? <BlurTargetView ref={alvo} {...resto} /> : <View ref={alvo} {...resto} />;
}

type PropsTopo = {
  v: Vidro;
  alvo: Alvo;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
  onLayout?: (evento: LayoutChangeEvent) => void;
};

/** The frosted top bar over an `AlvoBlur`. */
export function VidroTopo({ v, alvo, style, children, onLayout }: PropsTopo) {
  if (!temBlur)
    return (
      <View onLayout={onLayout} style={[{ backgroundColor: v.topo }, style]}>
        {children}
      </View>
    );
  return (
    <BlurView
      blurTarget={alvo}
      blurMethod="dimezisBlurView"
      tint={v.tint}
      intensity={55}
      onLayout={onLayout}
      style={style}
    >
      <View style={[estilos.fundo, { backgroundColor: v.veu }]} />
      {children}
    </BlurView>
  );
}

const estilos = StyleSheet.create({ fundo: { ...StyleSheet.absoluteFill, pointerEvents: 'none' } });
