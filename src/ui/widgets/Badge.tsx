import { StyleSheet, Text, View } from 'react-native';
import { type Cor, useTom } from '@/ui/tema/cores';
import { fontSize, fontWeight, radius } from '@/ui/tema/tema';
import type { NomeIcone } from './Ico';
import { Ico } from './Ico';

type Props = {
  label: string;
  /** In place of `bg` and `color`: a pale ground and readable text, in light and dark. */
  tom?: Cor;
  icone?: NomeIcone;
  bg?: string;
  color?: string;
  size?: 'sm' | 'md';
};

/** A small pill that hugs its text. */
export function Badge({ label, icone, tom, bg = '#e2e8f0', color = '#475569', size = 'md' }: Props) {
  const cores = useTom(tom);
  const letra = tom ? cores.texto : color;
  return (
    <View style={estilos.lugar}>
      <View style={[estilos.selo, estilos[size], { backgroundColor: tom ? cores.fundo : bg }]}>
        {icone && <Ico name={icone} size={13} color={letra} />}
        <Text
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.75}
          style={[estilos.texto, { color: letra, fontSize: size === 'md' ? fontSize.sm : fontSize.xs }]}
        >
          {label}
        </Text>
      </View>
    </View>
  );
}

const estilos = StyleSheet.create({
  // A row around the pill: it hugs its text in a column, and keeps to the middle in a row. Texts beside it give way.
  lugar: { flexDirection: 'row', maxWidth: '100%' },
  selo: { flexShrink: 1, flexDirection: 'row', alignItems: 'center', gap: 4, borderRadius: radius.full },
  texto: { flexShrink: 1, fontWeight: fontWeight.bold },
  md: { paddingHorizontal: 10, paddingVertical: 4 },
  sm: { paddingHorizontal: 8, paddingVertical: 2 },
});
