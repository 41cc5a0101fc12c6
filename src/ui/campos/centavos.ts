import { arredondar, lerNumero } from '@/core/numeros';
import { comMilhares } from '@/ui/textos/formatos';
import { decimalDigitado, soDigitos } from '@/ui/textos/mascaras';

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

/**
 * What the field shows of the cents, or of a quantity with its comma: two decimals. Further digits are remembered, in case
 * the next separator tells that they were thousands: "1.234,56".
 */
export const textoDoCampo = (digitado: string) =>
  digitado.includes(',') ? digitado.replace(/(,\d\d)\d+$/, '$1') : centsToDisplay(digitado);

function comTecla(antes: string, tecla: string) {
  if (!/[.,]/.test(antes + tecla)) return antes + soDigitos(tecla);
  return decimalDigitado((antes.replace(/^0+(?=\d)/, '') || '0') + tecla).replace('.', ',');
}

const soTeclas = (texto: string) => texto.length === 1 || !/[.,]/.test(texto);

/**
 * What a quantity's field holds after an edit: cents, until a comma is typed, or the point that some keyboards have in
 * its place. That makes whole units of the digits before it, so "2,5" is two and a half; deleting it goes back to cents.
 *
 * @param relatado The text that the phone reported before this one. Keys can come faster than the field is drawn: the
 * next one then stands behind that text, not behind what the field should show by now.
 */
export function digitarQuantidade(antes: string, texto: string, relatado = '') {
  const visto = textoDoCampo(antes);
  if (texto === visto) return antes;
  const bases = [visto, relatado || visto].sort((a, b) => b.length - a.length);
  const base = bases.find((anterior) => texto.startsWith(anterior));
  const teclas = texto.slice(base?.length);
  if (base !== undefined && soTeclas(teclas)) return [...teclas].reduce(comTecla, antes);
  const inteiro = bases.findLast((anterior) => anterior.startsWith(texto));
  if (inteiro && antes.includes(',')) return visto.slice(0, texto.length - inteiro.length);
  if (inteiro) return soDigitos(texto);
  return soTeclas(texto) ? comTecla('', texto) : floatToCents(texto) || soDigitos(texto);
}

/** The cents of what such a field holds: "2,5" to "250". */
export function centavosDoCampo(digitado: string) {
  const [inteiro = '', decimais] = digitado.split(',');
  return decimais === undefined ? inteiro : inteiro + decimais.slice(0, 2).padEnd(2, '0');
}
