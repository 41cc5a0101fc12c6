import type { ReactNode } from 'react';
import { KeyboardAvoidingView, StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, { css } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useContorno, useElevado } from '@/ui/tema/cores';
import { radius, spacing } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';
import { Janela } from './Janela';
import { Veu } from './Veu';

type Props = {
  visible: boolean;
  /** Asked for by the phone's back action and by a tap outside. The caller hides the sheet. */
  onClose: () => void;
  /** Whether a tap outside closes it too. */
  veuFecha?: boolean;
  /** Where such a tap does something else than the back action. */
  aoTocarFora?: () => void;
  titulo?: string;
  /** Nearly the whole window, whatever it holds: for lists and forms. */
  alta?: boolean;
  children: ReactNode;
};

/** The bottom sheet: rises over a dark veil and stays above the keyboard and the gesture area. */
export function Folha({ visible, onClose, veuFecha = true, aoTocarFora = onClose, ...corpo }: Props) {
  return (
    <Janela
      visible={visible}
      transparent
      animationType="fade"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onClose}
    >
      <Corpo {...corpo} aoTocarFora={veuFecha ? aoTocarFora : undefined} />
    </Janela>
  );
}

/** Apart, so that a closed sheet costs its screen next to nothing. */
function Corpo({ aoTocarFora, titulo, alta, children }: Pick<Props, 'aoTocarFora' | 'titulo' | 'alta' | 'children'>) {
  const { top, bottom } = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  return (
    <KeyboardAvoidingView behavior="padding" style={[estilos.tela, { paddingTop: top + spacing.xxl }]}>
      <Veu onPress={aoTocarFora} style={estilos.veu} />
      <Animated.View
        style={[
          animados.folha,
          useElevado(),
          { borderBottomWidth: 0, paddingBottom: bottom + spacing.md },
          alta && { height: height * 0.93 },
        ]}
      >
        <View style={[estilos.alca, { backgroundColor: useContorno() }]} />
        {titulo ? (
          <Texto tipo="titulo" role="heading" style={estilos.titulo}>
            {titulo}
          </Texto>
        ) : null}
        {children}
      </Animated.View>
    </KeyboardAvoidingView>
  );
}

const estilos = StyleSheet.create({
  tela: { flex: 1, justifyContent: 'flex-end' },
  veu: { backgroundColor: 'rgba(2,6,23,.55)' },
  alca: { alignSelf: 'center', width: 40, height: 4, borderRadius: radius.full, marginBottom: spacing.md },
  titulo: { marginBottom: spacing.xs },
});

const animados = css.create({
  folha: {
    flexShrink: 1,
    width: '100%',
    maxWidth: 560,
    alignSelf: 'center',
    borderTopLeftRadius: radius.xxl,
    borderTopRightRadius: radius.xxl,
    paddingTop: spacing.sm,
    paddingHorizontal: spacing.lg,
    animationName: { from: { transform: [{ translateY: '100%' }] }, to: { transform: [{ translateY: '0%' }] } },
    animationDuration: '220ms',
    animationTimingFunction: 'ease-out',
  },
});
