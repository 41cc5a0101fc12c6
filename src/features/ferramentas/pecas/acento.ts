import { createContext, useContext } from 'react';
import { palette, useEscuro } from '@/ui/tema/tema';
import { CAT_COLORS, type Categoria } from '../categorias';

/** The same hues, dark enough to be read in the sun: as text on white, and beneath white text. */
const TINTAS: Record<string, string> = {
  [CAT_COLORS.cftv]: '#0e7490',
  [CAT_COLORS.eletrica]: '#b45309',
  [CAT_COLORS.solar]: '#c2410c',
  [CAT_COLORS.ac]: '#0369a1',
  [CAT_COLORS.fibra]: '#15803d',
  [palette.red]: '#dc2626',
};
const tinta = (cor: string) => TINTAS[cor] ?? cor;

/** Turns a colour into the shade that can be read as text on the current theme. */
export function useLegivel() {
  const escuro = useEscuro();
  return (cor: string) => (escuro ? cor : tinta(cor));
}

/** The category whose colours the pieces inside take. */
export const CategoriaAtual = createContext<Categoria>('eletrica');

export function useAcento() {
  const cor = CAT_COLORS[useContext(CategoriaAtual)];
  return { cor, texto: useLegivel()(cor), fundo: tinta(cor) };
}
