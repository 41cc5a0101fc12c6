import { expect, it } from 'vitest';
import { quando } from './quando';

const agora = Date.parse('2026-03-10T15:00:00Z');
it.each([
  [null, '—'],
  ['ontem', '—'],
  ['2026-03-10T15:05:00Z', 'agora'],
  ['2026-03-10 14:01:00', 'há 59 min'],
  ['2026-03-10T14:00:00Z', 'há 1 h'],
  ['2026-03-09T15:00:01Z', 'há 23 h'],
  ['2026-03-09T14:00:00Z', expect.stringMatching(/^\d\d\/03\/2026 \d\d:00$/)],
])('%s reads %s', (valor, texto) => {
  expect(quando(valor, agora)).toEqual(texto);
});
