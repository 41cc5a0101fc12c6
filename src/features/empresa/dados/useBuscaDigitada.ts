import { useState } from 'react';
import { useAoCompletar } from '@/features/clientes/endereco/consultas';
import { useEstavel } from '@/ui/tela/useEstavel';
import { soDigitos } from '@/ui/textos/mascaras';
import { consultar } from './empresa';

const DIGITOS = { cnpj: 14, cep: 8 };

/** Looks up a number that the user has typed, never one that was loaded. */
export function useBuscaDigitada<Achado>(tipo: keyof typeof DIGITOS, aoAchar: (achado: Achado) => void) {
  const [digitos, setDigitos] = useState('');
  const entregar = useEstavel(aoAchar);
  useAoCompletar(digitos, DIGITOS[tipo], async (sinal) => {
    const achado = await consultar<Achado>(tipo, digitos, sinal).catch(() => undefined); // it can be typed by hand
    if (sinal.aborted) return;
    if (achado) entregar(achado);
    setDigitos('');
  });
  return { digitou: (texto: string) => setDigitos(soDigitos(texto)), buscando: digitos.length === DIGITOS[tipo] };
}
