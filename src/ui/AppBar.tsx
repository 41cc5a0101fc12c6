/*
 * Draws a screen's top bar: at most one button on the left, a title cut to one line, and whatever
 * the caller hands in for the right. Theme colours and the safe-area inset are read at render,
 * while fixed measures stay in the styles at the end.
 */
import { StatusBar } from 'expo-status-bar';
import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Ico, type NomeIcone } from './Ico';
import { fontSize, fontWeight, shadow, spacing, useEscuro, useTheme } from './tema';

/**
 * With both handlers given, the back button wins and the menu is not shown; with neither, the
 * title starts at the left padding.
 */
type Props = { title: string; onMenuPress?: () => void; onBackPress?: () => void; rightAction?: ReactNode };

export function AppBar({ title, onMenuPress, onBackPress, rightAction }: Props) {
  const tema = useTheme();
  const escuro = useEscuro();
  // The inset becomes top padding, so the bar's background reaches behind the status bar while its
  // content stays below: 24 gives 32.
  const { top } = useSafeAreaInsets();
  return (
    <View
      style={[
        estilos.barra,
        shadow.sm,
        { paddingTop: top + 8, backgroundColor: tema.bgCard, borderBottomColor: tema.border },
      ]}
    >
      {/* The bar itself lies behind the phone's status bar. */}
      <StatusBar style={escuro ? 'light' : 'dark'} />
      {onBackPress ? (
        <BotaoDaBarra icone="arrow-left" rotulo="Voltar" onPress={onBackPress} />
      ) : onMenuPress ? (
        <BotaoDaBarra icone="menu" rotulo="Menu" onPress={onMenuPress} />
      ) : null}
      <Text role="heading" numberOfLines={1} style={[estilos.titulo, { color: tema.text }]}>
        {title}
      </Text>
      {rightAction}
    </View>
  );
}

function BotaoDaBarra({ icone, rotulo, onPress }: { icone: NomeIcone; rotulo: string; onPress: () => void }) {
  return (
    <Pressable role="button" aria-label={rotulo} hitSlop={8} onPress={onPress} style={estilos.botao}>
      <Ico name={icone} size={24} />
    </Pressable>
  );
}

/**
 * The button's margin of -10 offsets the empty rim around its centred icon, (44 - 24) / 2 = 10, so
 * the icon starts exactly at the bar's padding.
 */
const estilos = StyleSheet.create({
  barra: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingHorizontal: spacing.lg,
    paddingBottom: spacing.sm,
    borderBottomWidth: StyleSheet.hairlineWidth,
    zIndex: 1,
  },
  botao: { width: 44, height: 44, marginLeft: -10, alignItems: 'center', justifyContent: 'center' },
  titulo: { flex: 1, fontSize: fontSize.lg, fontWeight: fontWeight.bold, paddingVertical: spacing.sm },
});
