import { useLayoutEffect, useRef, useState } from 'react';

/**
 * The text of a field that hands its caller another form of what is typed. The text is rebuilt from `value` only when
 * the caller changes it to something else than it was just given: its echo never disturbs a half-typed text.
 * `agora` gives the text also to a key that comes before the one before it was drawn.
 */
export function useDigitado(value: string, escrever: (value: string) => string) {
  const [campo, setCampo] = useState(() => ({ visto: value, entregue: value, texto: escrever(value) }));
  let atual = campo;
  if (value !== campo.visto) {
    atual =
      value === campo.entregue ? { ...campo, visto: value } : { visto: value, entregue: value, texto: escrever(value) };
    setCampo(atual);
  }
  const texto = useRef(atual.texto);
  useLayoutEffect(() => {
    texto.current = atual.texto;
  });
  function digitar(novo: string, entregue: string) {
    texto.current = novo;
    setCampo({ visto: value, entregue, texto: novo });
  }
  return [atual.texto, digitar, () => texto.current] as const;
}
