import { StyleSheet, Text, type TextProps } from 'react-native';
import { caberNaLinha } from '@/platform/caberNaLinha';
import { type Cor, useCor, useTom } from '@/ui/tema/cores';
import { fontSize, fontWeight } from '@/ui/tema/tema';
import { letrasGrandes } from './Arranjo';

const TIPOS = StyleSheet.create({
  /** A large figure. */
  numero: { fontSize: fontSize['3xl'], fontWeight: fontWeight.extrabold, fontVariant: ['tabular-nums'] },
  /** The heading of a sheet or of a page's part. */
  titulo: { fontSize: fontSize.xl, fontWeight: fontWeight.bold },
  /** The first line of a row or card. */
  destaque: { fontSize: fontSize.md, fontWeight: fontWeight.semibold },
  corpo: { fontSize: fontSize.base },
  /** A second line, a hint. */
  legenda: { fontSize: fontSize.sm },
  /** Small capitals above a group. */
  rotulo: { fontSize: fontSize.xs, fontWeight: fontWeight.extrabold, letterSpacing: 0.8, textTransform: 'uppercase' },
});

export type TextoProps = TextProps & {
  tipo?: keyof typeof TIPOS;
  /** A feature's own colour is darkened or lightened until it can be read on a card. */
  cor?: Cor;
  /** Takes `cor` as it is: for text on a coloured ground. */
  exata?: boolean;
  tamanho?: keyof typeof fontSize;
  peso?: keyof typeof fontWeight;
  centro?: boolean;
  /** Takes the room that is left in a row. */
  flex?: boolean;
  /** Cut after so many lines. */
  linhas?: number;
  /** A screen reader says it when it appears or changes; so it does with the roles "alert" and "status". */
  anuncia?: boolean;
};

/** Every text of a screen. "legenda" and "rotulo" are grey unless they are given a colour. */
export function Texto({
  tipo = 'corpo',
  cor = tipo === 'legenda' || tipo === 'rotulo' ? 'secundario' : 'texto',
  exata,
  tamanho,
  peso,
  centro,
  flex,
  linhas,
  anuncia,
  style,
  ...resto
}: TextoProps) {
  const legivel = useTom(cor).texto;
  const dada = useCor(cor);
  const corpo = StyleSheet.flatten(style)?.fontSize ?? (tamanho ? fontSize[tamanho] : TIPOS[tipo].fontSize);
  return (
    <Text
      // With large letters, half as many fit a line.
      numberOfLines={linhas && !resto.adjustsFontSizeToFit && letrasGrandes() ? linhas * 2 : linhas}
      onLayout={resto.adjustsFontSizeToFit ? caberNaLinha(corpo) : undefined}
      // Android's text does not know `aria-live`.
      accessibilityLiveRegion={anuncia || resto.role === 'alert' || resto.role === 'status' ? 'polite' : undefined}
      {...resto}
      style={[
        TIPOS[tipo],
        { color: exata ? dada : legivel, fontSize: corpo, lineHeight: Math.round(corpo * (corpo > 16 ? 1.25 : 1.4)) },
        peso && { fontWeight: fontWeight[peso] },
        centro && { textAlign: 'center' },
        flex && { flex: 1, minWidth: 0 }, // as on a phone, a long word breaks in the browser too
        style,
      ]}
    />
  );
}

/** A few words within a `Texto` that differ in colour or weight. */
export function Trecho({ cor, exata, peso, style, ...resto }: TextProps & Pick<TextoProps, 'cor' | 'exata' | 'peso'>) {
  const legivel = useTom(cor).texto;
  const dada = useCor(cor ?? 'texto');
  return (
    <Text
      {...resto}
      style={[cor ? { color: exata ? dada : legivel } : null, peso && { fontWeight: fontWeight[peso] }, style]}
    />
  );
}
