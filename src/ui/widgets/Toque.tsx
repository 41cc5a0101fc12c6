import { type ReactNode, type Ref, useState } from 'react';
import {
  type LayoutChangeEvent,
  Platform,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  type View,
  type ViewStyle,
} from 'react-native';
import { barraDeEspaco } from '@/platform/barraDeEspaco';
import type { Cor } from '@/ui/tema/cores';
import { Ico, type NomeIcone } from './Ico';
import { Texto } from './Texto';

/** The least that a finger needs. */
export const ALVO = 44;

export type ToqueProps = Omit<PressableProps, 'style' | 'children'> & {
  ref?: Ref<View>;
  /** What a screen reader says, where the texts inside do not tell. */
  rotulo?: string;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** Whatever can be tapped: dims while pressed, and answers on 44 points however small it is drawn. */
export function Toque({ rotulo, style, onLayout, ...resto }: ToqueProps) {
  const [folgaX, setFolgaX] = useState(0);
  const [folgaY, setFolgaY] = useState(0);
  const medir = (evento: LayoutChangeEvent) => {
    const { width, height } = evento.nativeEvent.layout;
    // Without a size, another screen covers this one.
    if (width > 0 && height > 0) {
      setFolgaX(Math.max(0, (ALVO - width) / 2));
      setFolgaY(Math.max(0, (ALVO - height) / 2));
    }
    onLayout?.(evento);
  };
  return (
    <Pressable
      role="button"
      {...barraDeEspaco}
      aria-label={rotulo}
      hitSlop={{ left: folgaX, right: folgaX, top: folgaY, bottom: folgaY }}
      {...resto}
      // A browser knows no `hitSlop`, and measuring costs it a layout.
      onLayout={Platform.OS === 'web' ? onLayout : medir}
      style={({ pressed }) => [style, resto.disabled ? estilos.parado : pressed && estilos.premido]}
    />
  );
}

type PropsDoIcone = Omit<ToqueProps, 'children'> & { icone: NomeIcone; rotulo: string; cor?: Cor; tamanho?: number };

/** An icon that does something. */
export const BotaoDeIcone = ({ icone, cor = 'secundario', tamanho = 22, style, ...toque }: PropsDoIcone) => (
  <Toque {...toque} style={[estilos.icone, style]}>
    <Ico name={icone} size={tamanho} color={cor} />
  </Toque>
);

type PropsDoLink = Omit<ToqueProps, 'children'> & { texto: string; icone?: NomeIcone; cor?: Cor };

/** A few coloured words that do something: "Ver tudo", "+ Adicionar". */
export const Link = ({ texto, icone, cor = 'acento', style, ...toque }: PropsDoLink) => (
  <Toque {...toque} style={[estilos.link, style]}>
    {icone && <Ico name={icone} size={18} color={cor} />}
    <Texto cor={cor} peso="bold" style={{ flexShrink: 1 }}>
      {texto}
    </Texto>
  </Toque>
);

const estilos = StyleSheet.create({
  premido: { opacity: 0.65 },
  parado: { opacity: 0.5 },
  icone: { width: ALVO, height: ALVO, alignItems: 'center', justifyContent: 'center' },
  link: { flexDirection: 'row', alignItems: 'center', gap: 6, maxWidth: '100%', paddingVertical: 6 },
});
