import { comVirgula, semMilhares } from '@/core/numeros';

/** The digits 0 to 9 of a value, in their order. */
export const soDigitos = (valor: string | number | null | undefined) => String(valor ?? '').replace(/\D/g, '');

/** Puts the digits into the places marked 9. A separator appears only once a digit follows it. */
function mascarar(texto: string, padrao: string) {
  const digitos = soDigitos(texto);
  let saida = '';
  let usados = 0;
  for (const lugar of padrao) {
    if (usados === digitos.length) break;
    saida += lugar === '9' ? digitos[usados++] : lugar;
  }
  return saida;
}

export const maskCPF = (texto: string) => mascarar(texto, '999.999.999-99');
export const maskCNPJ = (texto: string) => mascarar(texto, '99.999.999/9999-99');
export const maskCEP = (texto: string) => mascarar(texto, '99999-999');
export const maskDate = (texto: string) => mascarar(texto, '99/99/9999');

/**
 * The number typed into a field with decimals, with a point. Where another one follows three digits, a separator groups
 * thousands, also on a phone that has but one of the two: "1.234.5". A point alone does so, too: "1.500" is 1500.
 */
export function decimalDigitado(texto: string): string {
  const limpo = semMilhares(texto.replace(/[^\d.,]/g, ''));
  const semGrupos = /^[1-9]\d*([.,]\d{3})+[.,]\d*$/.test(limpo) ? limpo.replace(/[.,](?=.*[.,])/g, '') : limpo;
  const [parte = '', ...resto] = semGrupos.split(/[.,]/);
  return resto.length > 0 ? `${parte}.${resto.join('')}` : parte;
}

/** What such a field shows: the typed text, unless that is no way to write a number. */
export const maskDecimal = (texto: string) =>
  /^(\d*[.,]?\d*|[1-9]\d{0,2}(\.\d{3})+[.,]?\d*)$/.test(texto) ? texto : comVirgula(decimalDigitado(texto));

/** The digits of a telephone, without the 0 that many write before the area code: "031". In "0800" it belongs there. */
export const digitosDoTelefone = (texto: string | null | undefined) =>
  soDigitos(texto).replace(/^(55)?0(?=[1-9]{2}\d{8,9}$)/, '$1');

/** Without the country's 55: after a "+", or before a whole number. Fewer digits may begin with the area code 55. */
export const telefoneLocal = (texto: string | null | undefined) =>
  digitosDoTelefone(texto?.replace(/^\s*\+\s*55/, '')).replace(/^55(?=\d{10})/, '');

export function maskPhone(texto: string) {
  const numero = telefoneLocal(texto);
  return mascarar(numero, numero.length > 10 ? '(99) 99999-9999' : '(99) 9999-9999');
}

export type TipoPessoa = 'pf' | 'pj';

export const mascaraDocumento = (valor: string | number | null | undefined, tipo: TipoPessoa) =>
  tipo === 'pj' ? maskCNPJ(soDigitos(valor)) : maskCPF(soDigitos(valor));

/** The weights count down to 2 at the last digit; after the largest weight they start again at 2. */
function digitoVerificador(digitos: string, maiorPeso: number) {
  let soma = 0;
  for (let i = 0; i < digitos.length; i++) soma += Number(digitos.at(-1 - i)) * (2 + (i % (maiorPeso - 1)));
  const resto = soma % 11;
  return resto < 2 ? 0 : 11 - resto;
}

function validar(texto: string, tamanho: number, maiorPeso: number) {
  const digitos = soDigitos(texto);
  if (digitos.length !== tamanho || /^(\d)\1*$/.test(digitos)) return false;
  const corpo = digitos.slice(0, -2);
  const primeiro = digitoVerificador(corpo, maiorPeso);
  return digitos === `${corpo}${primeiro}${digitoVerificador(`${corpo}${primeiro}`, maiorPeso)}`;
}

export const validateCPF = (texto: string) => validar(texto, 11, 11);
export const validateCNPJ = (texto: string) => validar(texto, 14, 9);

/** An absent document is valid; a form that needs one asks for it first. */
export const documentoValido = (texto: string, cnpj: boolean) =>
  soDigitos(texto) === '' || (cnpj ? validateCNPJ(texto) : validateCPF(texto));

/** Whether DD/MM/YYYY is a day of the calendar between 1900 and 2100. */
export function validateDate(texto: string) {
  const [, dia = 0, mes = 0, ano = 0] = /^(\d\d)\/(\d\d)\/(\d{4})$/.exec(texto)?.map(Number) ?? [];
  if (ano < 1900 || ano > 2100) return false;
  const data = new Date(ano, mes - 1, dia);
  return data.getMonth() === mes - 1 && data.getDate() === dia;
}

/** Whether a date is still half typed, or no day of the calendar. */
export const dataPendente = (texto: string) => /^[\d/]+$/.test(texto) && !validateDate(texto);

/** YYYY-MM-DD… to DD/MM/YYYY; anything else becomes an empty text. */
export const isoToDateDisplay = (texto: string | null | undefined) =>
  texto
    ?.match(/^\d{4}-\d\d-\d\d/)?.[0]
    .split('-')
    .reverse()
    .join('/') ?? '';

/** A stored day as people read it; any other text stays as it is. */
export const diaOuTexto = (texto: string | null | undefined) => isoToDateDisplay(texto) || texto || '';

/** DD/MM/YYYY to YYYY-MM-DD; anything else becomes an empty text. */
export const dateDisplayToISO = (texto: string) =>
  /^\d\d\/\d\d\/\d{4}$/.test(texto) ? texto.split('/').reverse().join('-') : '';
