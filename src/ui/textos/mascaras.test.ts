import { expect, test } from 'vitest';
import {
  dateDisplayToISO,
  decimalDigitado,
  documentoValido,
  isoToDateDisplay,
  maskCEP,
  maskCNPJ,
  maskCPF,
  maskDate,
  maskDecimal,
  maskPhone,
  validateCNPJ,
  validateCPF,
  validateDate,
} from './mascaras';

test.each([
  [maskCPF, '123', '123'],
  [maskCPF, '12345', '123.45'],
  [maskCPF, '123.456.789-0', '123.456.789-0'],
  [maskCPF, '12345678909999', '123.456.789-09'],
  [maskCNPJ, '12', '12'],
  [maskCNPJ, '123456789', '12.345.678/9'],
  [maskCNPJ, '112223330001819', '11.222.333/0001-81'],
  [maskCEP, '12345-', '12345'],
  [maskCEP, '123456', '12345-6'],
  [maskDate, '1', '1'],
  [maskDate, '311', '31/1'],
  [maskDate, '311220259', '31/12/2025'],
  [maskDate, '2/9.02.20245', '29/02/2024'],
  [maskPhone, '', ''],
  [maskPhone, '31', '(31'],
  [maskPhone, '319', '(31) 9'],
  [maskPhone, '3133334444', '(31) 3333-4444'],
  [maskPhone, '(31) 99999-8888', '(31) 99999-8888'],
  [maskPhone, '+55 31 99999-8888', '(31) 99999-8888'],
  [maskPhone, '55 99999-8888', '(55) 99999-8888'],
  [maskPhone, '5531999998888', '(31) 99999-8888'],
  [maskPhone, '031 99999-8888', '(31) 99999-8888'],
  [maskPhone, '+55 (55) 3333-4444', '(55) 3333-4444'],
])('%o of "%s" is "%s"', (mascara, digitado, esperado) => {
  expect(mascara(digitado)).toBe(esperado);
  expect(
    [...digitado].reduce((texto, tecla) => mascara(texto + tecla), ''),
    'key by key',
  ).toBe(esperado);
});

test.each([
  [validateCPF, '123.456.789-09', true],
  [validateCPF, 'CPF 52998224725', true],
  [validateCPF, '123.456.789-00', false],
  [validateCPF, '12345678', false],
  [validateCPF, '123456789091', false],
  [validateCPF, '000.000.000-00', false],
  [validateCNPJ, '11.222.333/0001-81', true],
  [validateCNPJ, '11222333000180', false],
  [validateCNPJ, '00.000.000/0000-00', false],
  [validateCNPJ, '12.ABC.345/01DE-35', false],
  [validateDate, '29/02/2024', true],
  [validateDate, '29/02/2023', false],
  [validateDate, '31/04/2025', false],
  [validateDate, '00/01/2025', false],
  [validateDate, '01/13/2025', false],
  [validateDate, '31/12/1899', false],
  [validateDate, '01/01/2101', false],
  [validateDate, '1/1/2025', false],
])('%o of "%s" is %s', (validar, texto, esperado) => {
  expect(validar(texto)).toBe(esperado);
});

test('an absent document is valid, one digit is not', () => {
  expect([' ', './-', '1'].map((texto) => documentoValido(texto, true))).toEqual([true, true, false]);
  expect(documentoValido('123.456.789-09', false)).toBe(true);
  expect(documentoValido('123.456.789-09', true)).toBe(false);
});

test('days change between the typed form and the stored one', () => {
  expect(isoToDateDisplay('2025-03-05T10:00:00Z')).toBe('05/03/2025');
  expect([null, '', '05/03/2025'].map(isoToDateDisplay)).toEqual(['', '', '']);
  expect(dateDisplayToISO('05/03/2025')).toBe('2025-03-05');
  expect(dateDisplayToISO('5/3/2025')).toBe('');
});

// "<" is the key that deletes. Some phones have but one of comma and point, and keys can come faster than the field is drawn.
test.each([
  ['2', '2'],
  ['2,5', '2.5'],
  [',5', '.5'],
  ['0,05', '0.05'],
  ['2,,567', '2.567'],
  ['2,<50', '250'],
  ['1.234,56', '1234.56'],
  ['1234,56', '1234.56'],
  ['0,333,', '0.333'],
  ['-12 m', '12'],
])('the keys %s give the decimal %s', (teclas, esperado) => {
  for (const so of [undefined, ',', '.'])
    for (const aCada of [1, 2, 9]) {
      let noCampo = '';
      [...(so ? teclas.replace(/[.,]/g, so) : teclas)].forEach((tecla, i) => {
        noCampo = tecla === '<' ? noCampo.slice(0, -1) : noCampo + tecla;
        if ((i + 1) % aCada === 0) noCampo = maskDecimal(noCampo);
      });
      expect(decimalDigitado(noCampo), `with "${so}", drawn after ${aCada} keys`).toBe(esperado);
    }
});

test.each([
  ['1.500', '1500'],
  ['1,500', '1.500'],
  ['0.500', '0.500'],
  ['1.500.000', '1500000'],
])('with both keys at hand, %s is %s', (teclas, esperado) => {
  const noCampo = [...teclas].reduce((texto, tecla) => maskDecimal(texto + tecla), '');
  expect([noCampo, decimalDigitado(noCampo)]).toEqual([teclas, esperado]);
});
