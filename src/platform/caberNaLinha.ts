import type { TextProps } from 'react-native';

/** The `onLayout` of a text with `adjustsFontSizeToFit`. A phone shrinks such a text by itself. */
export const caberNaLinha = (_corpo: number): TextProps['onLayout'] => undefined;
