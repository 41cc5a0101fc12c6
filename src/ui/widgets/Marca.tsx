import { StyleSheet, View } from 'react-native';
import Svg, { Circle, Polyline } from 'react-native-svg';
import { palette } from '@/ui/tema/tema';

/** The app's mark on its square. */
export function Marca({ size = 44 }: { size?: number }) {
  return (
    <View aria-hidden style={[estilos.quadro, { width: size, height: size, borderRadius: size * 0.28 }]}>
      <Svg width={size * 0.68} height={size * 0.68} viewBox="0 0 24 24">
        <Polyline
          points="4,19 9,19 9,12 15,12 15,5 20,5"
          fill="none"
          stroke={palette.white}
          strokeWidth={2.6}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
        <Circle cx={4} cy={19} r={2.8} fill={palette.white} />
        <Circle cx={20} cy={5} r={3} fill={palette.orange} />
      </Svg>
    </View>
  );
}

const estilos = StyleSheet.create({
  quadro: { backgroundColor: palette.brand, alignItems: 'center', justifyContent: 'center' },
});
