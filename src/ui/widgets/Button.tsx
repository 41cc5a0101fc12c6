import {
  ActivityIndicator,
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import { fontSize, fontWeight, palette, radius, type Tema, useTheme } from '@/ui/tema/tema';
import { Ico, type NomeIcone } from './Ico';

type Cores = { fundo: string; texto: string; borda?: string };

const VARIANTES: Record<'primary' | 'secondary' | 'outline' | 'ghost' | 'danger' | 'whatsapp', (tema: Tema) => Cores> =
  {
    primary: ({ brand }) => ({ fundo: brand, texto: palette.white }),
    secondary: ({ bgMuted, text }) => ({ fundo: bgMuted, texto: text }),
    outline: ({ brand }) => ({ fundo: 'transparent', texto: brand, borda: brand }),
    ghost: ({ brand }) => ({ fundo: 'transparent', texto: brand }),
    danger: () => ({ fundo: palette.red, texto: palette.white }),
    whatsapp: () => ({ fundo: palette.whatsApp, texto: palette.neutral900 }),
  };

const TAMANHOS = {
  sm: { minHeight: 36, paddingHorizontal: 12, paddingVertical: 8 },
  md: { minHeight: 48, paddingHorizontal: 20, paddingVertical: 12 },
  lg: { minHeight: 56, paddingHorizontal: 24, paddingVertical: 16 },
};

type Props = {
  /** Empty for an icon alone, which needs a `rotulo`. */
  title: string;
  /** What a screen reader says, where the title alone does not tell which of several buttons this is. */
  rotulo?: string;
  icone?: NomeIcone;
  onPress: () => void;
  variant?: keyof typeof VARIANTES;
  size?: keyof typeof TAMANHOS;
  loading?: boolean;
  disabled?: boolean;
  fullWidth?: boolean;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
};

export function Button({
  title,
  rotulo = title,
  icone,
  onPress,
  variant = 'primary',
  size = 'md',
  loading = false,
  disabled = false,
  fullWidth = false,
  style,
  textStyle,
}: Props) {
  const { fundo, texto, borda } = VARIANTES[variant](useTheme());
  const parado = loading || disabled;
  return (
    <Pressable
      role="button"
      aria-label={rotulo}
      aria-busy={loading}
      disabled={parado}
      onPress={onPress}
      hitSlop={size === 'sm' ? 4 : 0}
      style={({ pressed }) => [
        estilos.botao,
        TAMANHOS[size],
        { backgroundColor: fundo, opacity: parado ? 0.55 : pressed ? 0.75 : 1 },
        borda ? { borderWidth: 1.5, borderColor: borda } : null,
        fullWidth ? estilos.largo : null,
        style,
      ]}
    >
      {icone && <Ico name={icone} size={fontSize[size] + 4} color={texto} style={loading && estilos.oculto} />}
      {/* Hidden, the title keeps the button's size while the spinner takes its place. */}
      {title !== '' && (
        <Text
          style={[estilos.titulo, { color: texto, fontSize: fontSize[size] }, textStyle, loading && estilos.oculto]}
        >
          {title}
        </Text>
      )}
      {loading && <ActivityIndicator size="small" color={texto} style={StyleSheet.absoluteFill} />}
    </Pressable>
  );
}

const estilos = StyleSheet.create({
  botao: { flexDirection: 'row', gap: 6, alignItems: 'center', justifyContent: 'center', borderRadius: radius.lg },
  largo: { alignSelf: 'stretch', width: '100%' },
  titulo: { flexShrink: 1, fontWeight: fontWeight.bold, textAlign: 'center' },
  oculto: { opacity: 0 },
});
