import { DrawerActions, useIsFocused } from '@react-navigation/native';
import { LinearGradient } from 'expo-linear-gradient';
import { StatusBar } from 'expo-status-bar';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useNavegacao } from '@/ui/navegacao/rotas';
import { fontSize, fontWeight, palette, spacing } from '@/ui/tema/tema';
import { Ico } from '@/ui/widgets/Ico';

type Props = {
  titulo: string;
  subtitulo: string;
  /** At the right end, in white. */
  direita?: ReactNode;
};

/** The coloured top bar of the pages that show the service's own view: the menu, a title and what it is about. */
export function Topo({ titulo, subtitulo, direita }: Props) {
  const navegacao = useNavegacao();
  const { top } = useSafeAreaInsets();
  return (
    <LinearGradient
      colors={['#0e7490', '#00838c']}
      start={{ x: 0, y: 0 }}
      end={{ x: 1, y: 1 }}
      style={[estilos.barra, { paddingTop: top + spacing.sm }]}
    >
      {/* The drawer keeps this page mounted; the next one has a bar of another colour. */}
      {useIsFocused() && <StatusBar style="light" />}
      <Pressable
        role="button"
        aria-label="Abrir menu"
        hitSlop={8}
        onPress={() => navegacao.dispatch(DrawerActions.openDrawer())}
        style={estilos.menu}
      >
        <Ico name="menu" size={24} color={palette.white} />
      </Pressable>
      <View style={{ flex: 1 }}>
        <Text role="heading" numberOfLines={1} style={estilos.titulo}>
          {titulo}
        </Text>
        <Text numberOfLines={1} style={estilos.subtitulo}>
          {subtitulo}
        </Text>
      </View>
      {direita}
    </LinearGradient>
  );
}

const estilos = StyleSheet.create({
  barra: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.lg,
    paddingBottom: spacing.md,
  },
  menu: { width: 44, height: 44, marginLeft: -10, alignItems: 'center', justifyContent: 'center' },
  titulo: { color: palette.white, fontSize: fontSize.xl, fontWeight: fontWeight.bold },
  subtitulo: { color: 'rgba(255,255,255,.85)', fontSize: fontSize.sm },
});
