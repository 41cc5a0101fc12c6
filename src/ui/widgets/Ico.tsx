import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import { type StyleProp, Text, type TextStyle } from 'react-native';
import { type Cor, useCor } from '@/ui/tema/cores';

const glifos = MaterialCommunityIcons.getRawGlyphMap();

export type NomeIcone = keyof typeof MaterialCommunityIcons.glyphMap;

/** For a name that comes from outside. */
export const ehIcone = (nome: string): nome is NomeIcone => Object.hasOwn(glifos, nome);

/** An icon that the service names, where the font has it. */
export const iconeOu = (nome: string | null | undefined, padrao: NomeIcone) => (nome && ehIcone(nome) ? nome : padrao);

/** Start-up waits for this once: text drawn before its font arrives stays blank on Android. */
export const carregarIcones = () => MaterialCommunityIcons.loadFont();

type Props = { name: NomeIcone; size?: number; color?: Cor; style?: StyleProp<TextStyle> };

/** One icon: a single text, so that lists full of them stay fast. */
export function Ico({ name, size = 16, color = 'texto', style }: Props) {
  const cor = useCor(color);
  return (
    <Text
      aria-hidden
      allowFontScaling={false}
      selectable={false}
      style={[
        {
          fontFamily: MaterialCommunityIcons.getFontFamily(),
          fontSize: size,
          lineHeight: size,
          width: size,
          height: size,
          textAlign: 'center',
          includeFontPadding: false,
          color: cor,
        },
        style,
      ]}
    >
      {String.fromCodePoint(Number(glifos[name]))}
    </Text>
  );
}
