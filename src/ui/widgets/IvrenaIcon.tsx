import { useId } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import Animated, { css } from 'react-native-reanimated';
import Svg, { Circle, Defs, LinearGradient, Stop } from 'react-native-svg';
import { palette } from '@/ui/tema/tema';

type Props = { size?: number; animated?: boolean; style?: StyleProp<ViewStyle> };

/** The assistant's mark: a ring with a dot that travels along it. */
export function IvrenaIcon({ size = 24, animated = true, style }: Props) {
  // A browser takes the first gradient of a name, and draws nothing when that one is on a hidden screen.
  const anel = `anel${useId().replace(/\W/g, '')}`;
  const ponto = size / 6;
  return (
    <View style={[{ width: size, height: size }, style]}>
      <Svg width={size} height={size} viewBox="0 0 72 72">
        <Defs>
          <LinearGradient id={anel} x1="10%" y1="0%" x2="90%" y2="100%">
            <Stop offset="0%" stopColor={palette.brandLight} />
            <Stop offset="55%" stopColor={palette.brand} />
            <Stop offset="100%" stopColor={palette.brandDark} />
          </LinearGradient>
        </Defs>
        <Circle cx={36} cy={36} r={22} strokeWidth={7} stroke={`url(#${anel})`} fill="none" />
      </Svg>
      <Animated.View style={[{ position: 'absolute', width: size, height: size }, animated && animados.giro]}>
        <View
          style={{
            position: 'absolute',
            left: (size * 58) / 72 - ponto / 2,
            top: (size - ponto) / 2,
            width: ponto,
            height: ponto,
            borderRadius: ponto / 2,
            backgroundColor: palette.orange,
          }}
        />
      </Animated.View>
    </View>
  );
}

// Declared, not driven by the script: that would work at every frame, also beneath whatever screen is open.
const animados = css.create({
  giro: {
    animationName: { from: { transform: [{ rotate: '0deg' }] }, to: { transform: [{ rotate: '360deg' }] } },
    animationDuration: '7s',
    animationTimingFunction: 'linear',
    animationIterationCount: 'infinite',
  },
});
