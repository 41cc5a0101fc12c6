import { StatusBar } from 'expo-status-bar';
import type { ReactNode, Ref } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { fontSize, fontWeight, shadow, spacing, useEscuro, useTheme } from '@/ui/tema/tema';
import { Ico, type NomeIcone } from '@/ui/widgets/Ico';

type Props = {
  title: string;
  /** Beneath the title, as wide as the bar. */
  subtitle?: string;
  onMenuPress?: () => void;
  onBackPress?: () => void;
  /** Usually some `BotaoDaBarra`. */
  rightAction?: ReactNode;
  /** The guided tours point at it. */
  menuRef?: Ref<View>;
};

export function AppBar({ title, subtitle, onMenuPress, onBackPress, rightAction, menuRef }: Props) {
  const tema = useTheme();
  const escuro = useEscuro();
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
      <View style={estilos.linha}>
        {onBackPress ? (
          <BotaoDaBarra icone="arrow-left" rotulo="Voltar" onPress={onBackPress} style={estilos.naBorda} />
        ) : onMenuPress ? (
          <BotaoDaBarra ref={menuRef} icone="menu" rotulo="Menu" onPress={onMenuPress} style={estilos.naBorda} />
        ) : null}
        <Text role="heading" numberOfLines={1} style={[estilos.titulo, { color: tema.text }]}>
          {title}
        </Text>
        {rightAction && <View style={estilos.acoes}>{rightAction}</View>}
      </View>
      {subtitle ? (
        <Text
          numberOfLines={1}
          style={[estilos.subtitulo, { color: tema.textSecond }, (onBackPress ?? onMenuPress) && estilos.recuado]}
        >
          {subtitle}
        </Text>
      ) : null}
    </View>
  );
}

type PropsDoBotao = {
  ref?: Ref<View>;
  icone: NomeIcone;
  rotulo: string;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
};

/** An icon of the bar that does something. */
export function BotaoDaBarra({ ref, icone, rotulo, onPress, style }: PropsDoBotao) {
  return (
    <Pressable
      ref={ref}
      role="button"
      aria-label={rotulo}
      hitSlop={{ top: 8, bottom: 8 }}
      onPress={onPress}
      style={({ pressed }) => [estilos.botao, style, pressed && { opacity: 0.6 }]}
    >
      <Ico name={icone} size={24} />
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  barra: {
    paddingHorizontal: spacing.lg,
    paddingBottom: spacing.sm,
    borderBottomWidth: StyleSheet.hairlineWidth,
    zIndex: 1,
  },
  linha: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  botao: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  naBorda: { marginLeft: -10 },
  acoes: { flexDirection: 'row', alignItems: 'center', marginRight: -10 },
  titulo: { flex: 1, fontSize: fontSize.lg, fontWeight: fontWeight.bold, paddingVertical: spacing.sm },
  subtitulo: { fontSize: fontSize.sm, marginTop: -spacing.sm },
  recuado: { marginLeft: 34 + spacing.sm },
});
