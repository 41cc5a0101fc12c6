import { expect, test } from 'vitest';
import { horasEntre } from './apontamentos';

test('hours are rounded to hundredths and never negative', () => {
  const depoisDe = (segundos: number) => horasEntre('2025-03-04 10:00:00', Date.UTC(2025, 2, 4, 10, 0, segundos));
  expect([5400, 20, -3600].map(depoisDe)).toEqual([1.5, 0.01, 0]);
  expect(horasEntre('ontem', Date.now())).toBe(0);
});
