import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useElevado } from '@/ui/tema/cores';
import { radius, shadow, spacing, useTheme } from '@/ui/tema/tema';
import { Janela } from './Janela';
import { Veu } from './Veu';

type Props = {
  visible?: boolean;
  /** Asked for by the phone's back action and by a tap outside. Without it the box stays until its caller removes it. */
  onClose?: () => void;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** A small box in the middle of the window, over everything else. */
export function Caixa({ visible = true, onClose, style, children }: Props) {
  const tema = useTheme();
  return (
    <Janela visible={visible} transparent animationType="fade" statusBarTranslucent onRequestClose={onClose}>
      <View style={[estilos.fundo, { backgroundColor: tema.bgOverlay }]}>
        <Veu onPress={onClose} />
        <View style={[estilos.caixa, shadow.lg, useElevado(), style]}>{children}</View>
      </View>
    </Janela>
  );
}

const estilos = StyleSheet.create({
  fundo: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: spacing.xxl },
  caixa: { width: '100%', maxWidth: 320, gap: spacing.md, padding: spacing.xl, borderRadius: radius.xl },
});
