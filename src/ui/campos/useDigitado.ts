import { useState } from 'react';

/**
 * The text of a field that hands its caller another form of what is typed. The text is rebuilt from `value` only when
 * the caller changes it to something else than it was just given: its echo never disturbs a half-typed text.
 */
export function useDigitado(value: string, escrever: (value: string) => string) {
  const [campo, setCampo] = useState(() => ({ visto: value, entregue: value, texto: escrever(value) }));
  let atual = campo;
  if (value !== campo.visto) {
    atual =
      value === campo.entregue ? { ...campo, visto: value } : { visto: value, entregue: value, texto: escrever(value) };
    setCampo(atual);
  }
  const digitar = (novo: string, entregue: string) => setCampo({ visto: value, entregue, texto: novo });
  return [atual.texto, digitar] as const;
}
