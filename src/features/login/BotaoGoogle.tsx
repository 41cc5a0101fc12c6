import { ActivityIndicator, Pressable, StyleSheet } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { palette, radius, spacing } from '@/ui/tema/tema';
import { Texto } from '@/ui/widgets/Texto';

type Props = { onPress: () => void; disabled: boolean; entrando: boolean };

export const BotaoGoogle = ({ onPress, disabled, entrando }: Props) => (
  <Pressable
    role="button"
    aria-label="Continuar com Google"
    aria-busy={entrando}
    disabled={disabled}
    onPress={onPress}
    style={({ pressed }) => [estilos.botao, { opacity: disabled ? 0.55 : pressed ? 0.75 : 1 }]}
  >
    {entrando ? (
      <ActivityIndicator size="small" color={palette.neutral700} />
    ) : (
      <>
        <Svg width={20} height={20} viewBox="0 0 48 48">
          <Path
            fill="#4285f4"
            d="M45 24.5c0-1.6-.1-2.8-.4-4H24v7.4h12c-.3 1.9-1.6 4.8-4.5 6.7l7 5.4C42.600 36.300 45 31 45 24.500z"
          />
          <Path
            fill="#34a853"
            d="M24 46c5.900 0 10.900-2 14.500-5.300l-7-5.400c-1.900 1.300-4.400 2.200-7.500 2.200-5.800 0-10.700-3.900-12.400-9.200l-7.200 5.600C8 41 15.400 46 24 46z"
          />
          <Path
            fill="#fbbc05"
            d="M11.600 28.300c-.5-1.400-.7-2.800-.7-4.300s.3-3 .7-4.300l-7.200-5.600C2.900 17 2 20.400 2 24s.9 7 2.400 9.900l7.200-5.600z"
          />
          <Path
            fill="#ea4335"
            d="M24 10.500c4.100 0 6.900 1.800 8.400 3.300l6.200-6C34.900 4.300 29.900 2 24 2 15.400 2 8 7 4.400 14.100l7.200 5.600c1.700-5.300 6.600-9.200 12.400-9.200z"
          />
        </Svg>
        <Texto tipo="destaque" cor={palette.neutral800} exata style={estilos.texto}>
          Continuar com Google
        </Texto>
      </>
    )}
  </Pressable>
);

const estilos = StyleSheet.create({
  botao: {
    minHeight: 52,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing.md,
    padding: spacing.md,
    borderRadius: radius.lg,
    backgroundColor: palette.white,
  },
  texto: { flexShrink: 1 },
});
