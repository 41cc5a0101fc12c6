/*
 * Pins when a dot groups thousands and when it marks decimals, as in "0.500".
 */
import { expect, it } from 'vitest';
import { lerMilhares } from './digitado';

it.each([
  ['7.500', 7500],
  ['1.234.567', 1234567],
  ['7.50', 7.5],
  ['0.500', 0.5],
  ['2000', 2000],
])('reads the large amount "%s" as %s', (texto, numero) => expect(lerMilhares(texto)).toBe(numero));
