import { expect, it } from 'vitest';
import { lerDigitado, lerMilhares } from './digitado';

it.each([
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
  ['abc', null],
])('reads "%s" as %s', (texto, numero) => expect(lerDigitado(texto)).toBe(numero));

it.each([
  ['7.500', 7500],
  ['1.234.567', 1234567],
  ['7.50', 7.5],
  ['0.500', 0.5],
  ['2000', 2000],
])('reads the large amount "%s" as %s', (texto, numero) => expect(lerMilhares(texto)).toBe(numero));
