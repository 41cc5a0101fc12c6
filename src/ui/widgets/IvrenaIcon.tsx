import { useEffect, useId } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import Svg, { Circle, Defs, LinearGradient, Stop } from 'react-native-svg';
import { palette } from '@/ui/tema/tema';

type Props = { size?: number; animated?: boolean; style?: StyleProp<ViewStyle> };

const VOLTA_MS = 7000;

/** The assistant's mark: a ring with a dot that travels along it. */
export function IvrenaIcon({ size = 24, animated = true, style }: Props) {
  const volta = useSharedValue(0);
  useEffect(() => {
    if (!animated) return;
    volta.value = withRepeat(withTiming(volta.value + 360, { duration: VOLTA_MS, easing: Easing.linear }), -1);
    return () => cancelAnimation(volta);
  }, [animated, volta]);
  const giro = useAnimatedStyle(() => ({ transform: [{ rotate: `${volta.value}deg` }] }));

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
      <Animated.View style={[{ position: 'absolute', width: size, height: size }, giro]}>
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
