import { expect, test } from 'vitest';
import { passou } from './regras';

test.each([
  ['2026-10-04', true],
  ['2026-10-05', false],
  ['2026-10-05T00:00:00Z', false],
])('on 5 October a warranty until %s is over: %s', (dia, fim) => expect(passou(dia, '2026-10-05')).toBe(fim));
