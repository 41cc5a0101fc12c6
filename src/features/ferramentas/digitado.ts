/**
 * The number at the start of a typed text: "12,5" and "12.5" are 12.5, "12V" is 12. Null when there is none. Points
 * before a comma only group thousands.
 */
export function lerDigitado(texto: string): number | null {
  const decimal = texto.replace(/^(\s*[+-]?[\d.]*),/, (_, inteiro: string) => `${inteiro.replaceAll('.', '')}.`);
  const numero = Number.parseFloat(decimal);
  return Number.isFinite(numero) ? numero : null;
}

/** For watts, kWh, BTU/h and reais, which nobody types with three decimals: "7.500" is 7500. */
export const lerMilhares = (texto: string) =>
  lerDigitado(/^\s*[1-9]\d{0,2}(\.\d{3})+(?!\d)/.test(texto) ? texto.replaceAll('.', '') : texto);
