/*
 * Pins down how stored dates are read, compared and counted, with tables of values and their
 * expected results. The zone is fixed away from UTC, so that a mix-up of local and UTC midnight
 * shows. The last test runs the SQL condition in a test database.
 */
import { novoBanco } from '@tests/node/bancoDeTeste';
import { expect, test, vi } from 'vitest';
import { desdeODia, diaCivilISO, diasRestantes, paraData, paraDiaCivil, paraMs, segundosDesde } from './datas';

vi.stubEnv('TZ', 'America/Sao_Paulo'); // three hours behind UTC

// A day alone is local midnight, 03:00 UTC, and a time without a zone is UTC. Fractions are cut,
// not rounded: .1239999 gives .123. With +0530, 14:30 becomes 09:00.
test.each([
  ['2024-03-05', '2024-03-05T03:00:00.000Z'],
  ['2024-03-05 14:30', '2024-03-05T14:30:00.000Z'],
  [' 2024-03-05T14:30:00.1239999 ', '2024-03-05T14:30:00.123Z'],
  ['2024-03-05T14:30:00-03', '2024-03-05T17:30:00.000Z'],
  ['2024-03-05 14:30:00+0530', '2024-03-05T09:00:00.000Z'],
  ['2024-03-05T14:30:00.5Z', '2024-03-05T14:30:00.500Z'],
  [0, '1970-01-01T00:00:00.000Z'],
  ['2024-03-05T25:00', undefined],
  ['amanhã', undefined],
  ['', undefined],
  [null, undefined],
  [Number.NaN, undefined],
])('%j is the instant %s', (valor, instante) => {
  expect(paraData(valor)?.toISOString()).toBe(instante);
});

// Midnight in UTC names a day and moves to 03:00; one second later it is an ordinary instant and
// stays.
test.each([
  ['2024-03-05T00:00:00Z', '2024-03-05T03:00:00.000Z'],
  ['2024-03-05 00:00:00.000+00:00', '2024-03-05T03:00:00.000Z'],
  ['2024-03-05 00:00', '2024-03-05T03:00:00.000Z'],
  ['2024-03-05T03:00:00Z', '2024-03-05T03:00:00.000Z'],
  ['2024-03-05T00:00:00-03', '2024-03-05T03:00:00.000Z'],
  ['2024-03-05T00:00:01Z', '2024-03-05T00:00:01.000Z'],
])('%s stands for the day that begins at %s', (valor, instante) => {
  expect(paraDiaCivil(valor)?.toISOString()).toBe(instante);
});

test('the local day changes at local midnight', () => {
  expect(diaCivilISO(new Date('2024-03-05T02:59:59Z'))).toBe('2024-03-04');
  expect(diaCivilISO(new Date('2024-03-05T03:00:00Z'))).toBe('2024-03-05');
});

// From 14:30:00 to 14:31:01.9 are 61.9 seconds, cut to 61.
test.each([
  ['2024-03-05T14:30:00Z', 61],
  ['2024-03-05T14:40:00Z', 0],
  ['ontem', 0],
])('since %s %i whole seconds have passed', (valor, segundos) => {
  expect(segundosDesde(valor, paraMs('2024-03-05T14:31:01.900Z') ?? 0)).toBe(segundos);
});

// At 23:59 the next day is a minute away and still counts as 1, because days are counted, not
// hours.
test.each([
  ['2025-03-10', 0],
  ['2025-03-10T00:00:00.000Z', 0],
  ['2025-03-11', 1],
  ['2025-03-09', -1],
  ['2025-04-09', 30],
  ['sem data', null],
  ['', null],
])('late on 10 March, %j is %j days away', (dia, dias) => {
  expect(diasRestantes(dia, new Date(2025, 2, 10, 23, 59))).toBe(dias);
});

// The day starts at 03:00 UTC, so the first moment just misses it. The bare "2024-03-01" would be
// 00:00 UTC to SQLite and gets in through the comparison of texts.
test('in SQL, too, a day begins at local midnight', async () => {
  const bd = await novoBanco();
  const momentos = [
    '2024-03-01T02:59:59.999Z',
    '2024-03-01 03:00:00',
    '2024-03-01T00:00:00-03:00',
    '2024-02-29',
    '2024-03-01',
  ];
  const linhas = await bd.getAllAsync<{ value: string }>(
    `SELECT value FROM json_each(?) WHERE ${desdeODia('value', '2024-03-01')}`,
    [JSON.stringify(momentos)],
  );
  expect(linhas.map(({ value }) => value)).toEqual([momentos[1], momentos[2], momentos[4]]);
});
