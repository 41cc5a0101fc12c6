import { View } from 'react-native';
import Svg, { Circle, Path, Rect } from 'react-native-svg';
import { palette, useTheme } from '@/ui/tema/tema';

/** A phone that receives an update. */
export function CelularAtualizando() {
  const tema = useTheme();
  return (
    <View accessible role="img" aria-label="Celular recebendo uma atualização" style={{ alignSelf: 'center' }}>
      <Svg width={132} height={112} viewBox="0 0 132 112">
        <Circle cx={66} cy={56} r={54} fill={palette.brand} opacity={0.14} />
        <Rect x={42} y={10} width={48} height={92} rx={10} fill={tema.bgCard} stroke={palette.brand} strokeWidth={3} />
        <Path d="M60 18h12" stroke={palette.brand} strokeWidth={3} strokeLinecap="round" />
        <Path
          d="M66 34v28m-11-11 11 11 11-11M54 76h24"
          fill="none"
          stroke={palette.orange}
          strokeWidth={5}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
        <Circle cx={20} cy={36} r={4} fill={palette.orange} />
        <Circle cx={112} cy={76} r={5} fill={palette.brand} />
      </Svg>
    </View>
  );
}
