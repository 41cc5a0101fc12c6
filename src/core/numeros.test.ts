import fc from 'fast-check';
import { expect, test } from 'vitest';
import { arredondar, comoQuantidade, lerNumero, lerReais, numOuNull, quantidadeDigitada } from './numeros';

test.each([
  ['1.234,56', 1234.56],
  ['R$ 1.234.567,8', 1234567.8],
  ['1.234.567', 1234567],
  ['2,5', 2.5],
  ['2.5', 2.5],
  ['1.234', 1.234],
  [' -0,5 ', -0.5],
  [',5', 0.5],
  ['10', 10],
  [7, 7],
  ['', null],
  [null, null],
  ['12abc', null],
  ['1,2,3', null],
  ['1.23,4', null],
  [Number.POSITIVE_INFINITY, null],
])('%j is read as %s', (valor, numero) => {
  expect(lerNumero(valor)).toBe(numero);
});

test.each([
  ['1.500', 1500],
  ['R$ 1.234.567 ', 1234567],
  ['1.000.500', 1000500],
  ['1.500,50', 1500.5],
  ['12.5', 12.5],
  ['0.125', 0.125],
  ['1500', 1500],
  ['1500,,', 1500],
  ['R$ 1.500,50 PIX', 1500.5],
  ['', null],
  ['-5', null],
])('as an amount of money, %j is %s', (texto, reais) => {
  expect(lerReais(texto)).toBe(reais);
});

test('a quantity shows what was typed, not what sums leave behind', () => {
  expect([5 - 4.9, 1234.5, 3, 1 / 3, -0.0001, null].map(comoQuantidade)).toEqual([
    '0,1',
    '1234,5',
    '3',
    '0,333',
    '0',
    '0',
  ]);
});

test('half a cent always goes away from zero, whatever the binary number is', () => {
  expect([1.005, 8.345, 1.255, -1.005, 2.3449, -0.001].map((valor) => arredondar(valor))).toEqual([
    1.01, 8.35, 1.26, -1.01, 2.34, 0,
  ]);
  fc.assert(
    fc.property(fc.integer({ min: 0, max: 1e10 }), (centavos) => {
      expect(arredondar(Number(`${centavos}.5`) / 100)).toBe((centavos + 1) / 100);
      expect(arredondar(Number(`${centavos}.49`) / 100)).toBe(centavos / 100);
    }),
  );
});

test.each([
  ['12,5', 12.5],
  ['0,90', 0.9],
  [' 10.5 A', 10.5],
  ['12V', 12],
  ['1e1', 10],
  [',5', 0.5],
  ['1.234,56', 1234.56],
  ['1.234', 1.234],
  ['-3', -3],
  ['', null],
  [null, null],
  ['abc', null],
])('%j begins with the number %s', (texto, numero) => expect(numOuNull(texto)).toBe(numero));

test.each([
  ['1.500', 1500],
  [' 1.500 m', 1500],
  ['-1.500.000', -1_500_000],
  ['1.234,5', 1234.5],
  ['1,5', 1.5],
  ['1.5', 1.5],
  ['0.500', 0.5],
  ['1.5000', 1.5],
  ['abc', null],
])('the typed quantity %j is %s', (texto, numero) => expect(quantidadeDigitada(texto)).toBe(numero));
