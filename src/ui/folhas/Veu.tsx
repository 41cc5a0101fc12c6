import { useState } from 'react';
import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { useCobrir } from './abertas';

const TOQUE_DUPLO_MS = 300;

type Props = { onPress: (() => void) | undefined; style?: StyleProp<ViewStyle> };

/** The ground behind a sheet, which a tap closes; the second tap of a hasty opening does not. */
export function Veu({ onPress, style }: Props) {
  useCobrir();
  const [desde] = useState(() => Date.now());
  const pressionar = () => {
    if (Date.now() - desde > TOQUE_DUPLO_MS) onPress?.();
  };
  return <Pressable aria-hidden tabIndex={-1} onPress={pressionar} style={[StyleSheet.absoluteFill, style]} />;
}
