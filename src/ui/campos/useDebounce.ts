import { useEffect, useState } from 'react';

/** Follows `valor` once it has rested for `atraso` milliseconds. */
export function useDebounce<T>(valor: T, atraso = 300): T {
  const [assentado, setAssentado] = useState(valor);
  useEffect(() => {
    const espera = setTimeout(() => setAssentado(() => valor), atraso);
    return () => clearTimeout(espera);
  }, [valor, atraso]);
  return assentado;
}
