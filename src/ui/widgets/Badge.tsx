import { StyleSheet, Text, View } from 'react-native';
import { type Cor, useTom } from '@/ui/tema/cores';
import { fontSize, fontWeight, radius } from '@/ui/tema/tema';

type Props = {
  label: string;
  /** In place of `bg` and `color`: a pale ground and readable text, in light and dark. */
  tom?: Cor;
  bg?: string;
  color?: string;
  size?: 'sm' | 'md';
};

/** A small pill that hugs its text. */
export function Badge({ label, tom, bg = '#e2e8f0', color = '#475569', size = 'md' }: Props) {
  const cores = useTom(tom);
  return (
    <View style={estilos.lugar}>
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.75}
        style={[
          estilos.selo,
          estilos[size],
          tom ? { backgroundColor: cores.fundo, color: cores.texto } : { backgroundColor: bg, color },
        ]}
      >
        {label}
      </Text>
    </View>
  );
}

const estilos = StyleSheet.create({
  // A row around the pill: it hugs its text in a column, and keeps to the middle in a row. Texts beside it give way.
  lugar: { flexDirection: 'row', maxWidth: '100%' },
  selo: { flexShrink: 1, borderRadius: radius.full, overflow: 'hidden', fontWeight: fontWeight.bold },
  md: { fontSize: fontSize.sm, paddingHorizontal: 10, paddingVertical: 4 },
  sm: { fontSize: fontSize.xs, paddingHorizontal: 8, paddingVertical: 2 },
});
