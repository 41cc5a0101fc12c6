import { useEffect } from 'react';

const abertas = new Set<object>();
const esperando = new Set<() => void>();

/** Marks the screens as covered, until the answer is called. */
export function cobrir() {
  const folha = {};
  abertas.add(folha);
  return () => {
    abertas.delete(folha);
    if (abertas.size > 0) return;
    for (const pronto of esperando) pronto();
    esperando.clear();
  };
}

/** For the ground behind whatever lies over the screens. */
export const useCobrir = () => useEffect(cobrir, []);

/** Once no sheet, box or question covers the screens. */
export const semFolhas = () =>
  abertas.size === 0 ? Promise.resolve() : new Promise<void>((pronto) => void esperando.add(pronto));
