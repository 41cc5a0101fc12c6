import { useCallback, useLayoutEffect, useRef } from 'react';

/** A function that never changes and always calls the newest `funcao`. */
export function useEstavel<A extends unknown[], R>(funcao: (...argumentos: A) => R) {
  const atual = useRef(funcao);
  useLayoutEffect(() => {
    atual.current = funcao;
  });
  return useCallback((...argumentos: A) => atual.current(...argumentos), []);
}
