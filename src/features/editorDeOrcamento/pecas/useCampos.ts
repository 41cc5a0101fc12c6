import { useState } from 'react';

/** What a sheet holds until it is confirmed. */
export function useCampos<Campos extends object>(inicial: Campos | (() => Campos)) {
  const [aoAbrir] = useState(inicial);
  const [campos, setCampos] = useState(aoAbrir);
  const mudar = (novos: Partial<Campos>) => setCampos((antes) => ({ ...antes, ...novos }));
  const aoMudar =
    <Campo extends keyof Campos>(campo: Campo) =>
    (valor: Campos[Campo]) =>
      setCampos((antes) => ({ ...antes, [campo]: valor }));
  return { campos, mudou: campos !== aoAbrir, mudar, aoMudar };
}
