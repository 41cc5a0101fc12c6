import { palette, useEscuro } from '../../ui/tema';
import { corTexto } from '../../ui/vidro';

/** Shades that can be read as text, on light and on dark. */
export const useMarca = () => corTexto(palette.brand, useEscuro());
export const useVermelho = () => corTexto('#dc2626', useEscuro());
