/** A whole text in decimal notation: optional sign, fraction and exponent. */
export const NUMERO_DECIMAL = /^[+-]?(\d+(\.\d*)?|\.\d+)(e[+-]?\d+)?$/i;

/**
 * A number as Brazilians type it: "1.234,56", "2,5", "R$ 80". Without a comma a single point is decimal ("2.5"), as in
 * stored values. Null for blanks and for what is no number as a whole.
 */
export function lerNumero(valor: string | number | null | undefined): number | null {
  if (typeof valor === 'number') return Number.isFinite(valor) ? valor : null;
  const texto = (valor ?? '').replace(/^\s*R\$/, '').trim();
  const agrupado = texto.includes(',') || texto.split('.').length > 2;
  const decimal = agrupado ? texto.replace(/\.(?=\d{3}(\D|$))/g, '').replace(',', '.') : texto;
  return NUMERO_DECIMAL.test(decimal) ? Number(decimal) : null;
}

/**
 * An amount of money as it is typed: before its last three digits, a point separates thousands ("1.500"), but not after a
 * nought ("0.125"). What follows the number counts for nothing: "1.500,00 PIX", "1500,,". Nobody pays less than nothing:
 * such an amount is none.
 */
export function lerReais(texto: string) {
  const digitado = texto.replace(/^\s*R\$/, '').trim();
  const valor =
    lerNumero(/(?<!\b0)\.\d{3}$/.test(digitado) ? `${digitado},0` : digitado) ?? quantidadeDigitada(digitado);
  return valor !== null && valor < 0 ? null : valor;
}

/** Rounds as people do with money: half a cent goes up, also where the binary number lies just below it (1.005). */
export function arredondar(valor: number, casas = 2): number {
  const escala = 10 ** casas;
  const inteiro = Math.round(Math.abs(valor) * escala * (1 + 4 * Number.EPSILON));
  return inteiro === 0 ? 0 : (Math.sign(valor) * inteiro) / escala;
}

/**
 * The number with which a typed text begins: "12,5" and "12.5" are 12.5, "12V" is 12. Null when there is none. Points
 * before a comma only group thousands.
 */
export function numOuNull(texto: string | null | undefined): number | null {
  const decimal = (texto ?? '').replace(
    /^(\s*[+-]?[\d.]*),/,
    (_, inteiro: string) => `${inteiro.replaceAll('.', '')}.`,
  );
  const numero = Number.parseFloat(decimal);
  return Number.isFinite(numero) ? numero : null;
}

/** What is typed, without the points before groups of three digits: "1.500 m" is "1500 m". Not for stored values. */
export const semMilhares = (texto: string) =>
  texto.replace(/^\s*[+-]?[1-9]\d{0,2}(\.\d{3})+(?!\.?\d)/, (inteiro) => inteiro.replaceAll('.', ''));

/** A quantity as people type it: "1,5" and "1.5" are one and a half, "1.500" is 1500, "3 un" is 3. */
export const quantidadeDigitada = (texto: string) => numOuNull(semMilhares(texto));

export const doisDigitos = (n: number) => String(n).padStart(2, '0');

/** A number as a field or a sentence shows it: "2,5". Empty for none. */
export const comVirgula = (numero: number | string | null | undefined) => String(numero ?? '').replace('.', ',');

/** A quantity as people read it, to the thousandth: "2,5". Sums of stored ones bring digits that nobody typed. */
export const comoQuantidade = (numero: number | null | undefined) => comVirgula(arredondar(numero ?? 0, 3));
