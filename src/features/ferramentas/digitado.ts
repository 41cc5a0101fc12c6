import { numOuNull } from '@/core/numeros';

/** For watts, kWh, BTU/h and reais, which nobody types with three decimals: "7.500" is 7500. */
export const lerMilhares = (texto: string) =>
  numOuNull(/^\s*[1-9]\d{0,2}(\.\d{3})+(?!\d)/.test(texto) ? texto.replaceAll('.', '') : texto);
