import type { TextProps } from 'react-native';

const MENOR_ESCALA = 0.75;

/** The browser would only cut the line: its letters shrink from `corpo` points until they fit. */
export const caberNaLinha =
  (corpo: number): TextProps['onLayout'] =>
  ({ nativeEvent }) => {
    const linha = 'target' in nativeEvent && nativeEvent.target;
    if (!(linha instanceof HTMLElement)) return;
    linha.style.fontSize = `${corpo}px`;
    const { clientWidth, scrollWidth } = linha;
    // Both widths are rounded.
    if (scrollWidth > clientWidth)
      linha.style.fontSize = `${corpo * Math.max(MENOR_ESCALA, (clientWidth - 1) / scrollWidth)}px`;
  };
