import { useState } from 'react';
import { Texto, type TextoProps } from './Texto';

/** A text that its row cuts and that can be read nowhere else: a tap shows it whole. Not within what can be tapped. */
export function TextoCortado({ linhas, ...texto }: TextoProps & { linhas: number }) {
  const [inteiro, setInteiro] = useState(false);
  return (
    <Texto {...texto} linhas={inteiro ? undefined : linhas} suppressHighlighting onPress={() => setInteiro(!inteiro)} />
  );
}
