import { arredondar, lerNumero } from '@/core/numeros';
import { comMilhares } from '@/ui/textos/formatos';

// Amounts are typed as the digits of whole cents, kept as text.

/** A decimal amount to its cents; none and zero become an empty text. */
export function floatToCents(valor: string) {
  const centavos = arredondar((lerNumero(valor) ?? 0) * 100, 0);
  return centavos ? String(centavos) : '';
}

const partes = (centavos: string) => {
  const digitos = centavos.replace(/^0+/, '').padStart(3, '0');
  return [digitos.slice(0, -2), digitos.slice(-2)] as const;
};

/** "150" to "1,50"; no digits and zero show nothing, so that the field's placeholder does. */
export function centsToDisplay(centavos: string) {
  const [reais, resto] = partes(centavos);
  return /[1-9]/.test(centavos) ? `${comMilhares(reais)},${resto}` : '';
}

/** "150" to "1.5", "200" to "2". */
export const centsToFloat = (centavos: string) =>
  partes(centavos)
    .join('.')
    .replace(/\.?0+$/, '');
