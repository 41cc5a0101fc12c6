import { PixelRatio, StyleSheet, View, type ViewProps } from 'react-native';
import { useContorno } from '@/ui/tema/cores';
import { spacing } from '@/ui/tema/tema';

type Props = ViewProps & {
  gap?: keyof typeof spacing | number;
  /** Takes the room that is left. */
  flex?: boolean;
};

const medida = (gap: NonNullable<Props['gap']>) => (typeof gap === 'number' ? gap : spacing[gap]);

type PropsDaLinha = Props & {
  /** Goes on in the next line where the room ends. */
  quebra?: boolean;
  /** The first at the left end, the last at the right. */
  entre?: boolean;
  /** Aligned at the top, not in the middle. */
  topo?: boolean;
};

/** Whether the phone's letters are so large that what else fits one line takes more. */
export const letrasGrandes = () => PixelRatio.getFontScale() > 1.15;

/** Side by side. */
export const Linha = ({ gap = 'sm', flex, quebra, entre, topo, style, ...resto }: PropsDaLinha) => (
  <View
    {...resto}
    style={[
      { flexDirection: 'row', alignItems: topo ? 'flex-start' : 'center', gap: medida(gap) },
      flex && { flex: 1 },
      quebra && { flexWrap: 'wrap' },
      entre && { justifyContent: 'space-between' },
      style,
    ]}
  />
);

/** One beneath the other. */
export const Coluna = ({ gap = 'sm', flex, centro, style, ...resto }: Props & { centro?: boolean }) => (
  <View {...resto} style={[{ gap: medida(gap) }, flex && { flex: 1 }, centro && { alignItems: 'center' }, style]} />
);

/** A hairline between two things. */
export const Divisa = () => <View style={{ height: StyleSheet.hairlineWidth, backgroundColor: useContorno() }} />;
