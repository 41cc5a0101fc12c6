import { expect, test } from 'vitest';
import { progressoGarantia, somarMeses, statusCor } from './regras';

test.each([
  [new Date(2026, 0, 31), 1, '2026-03-03'],
  [new Date(2028, 0, 31), 1, '2028-03-02'],
  [new Date(2026, 9, 5), 12, '2027-10-05'],
])('%s and %i months end on %s', (inicio, meses, fim) => expect(somarMeses(inicio, meses)).toBe(fim));

test('a remaining time is more urgent below 90, 30 and 0 days', () => {
  const cores = [null, -1, 0, 29, 30, 89, 90].map((dias) => statusCor(dias).cor);
  expect(cores).toEqual(['#00B7C2', '#DC2626', '#F97316', '#F97316', '#F59E0B', '#F59E0B', '#22C55E']);
});

test.each([
  ['2026-01-01', '2026-01-11', new Date(2026, 0, 6), 50],
  ['2026-01-01', '2026-01-11', new Date(2025, 11, 1), 0],
  ['2026-01-01', '2026-01-11', new Date(2026, 0, 11), 100],
  ['2026-01-01', null, new Date(2026, 0, 11), 0],
])('of %s to %s, on %s %i %% are over', (inicio, fim, agora, parte) => {
  expect(progressoGarantia(inicio, fim, agora.getTime())).toBe(parte);
});
