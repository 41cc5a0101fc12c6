import { expect, test } from 'vitest';
import { destinoDoGesto } from './gestoDasAbas';

test.each([
  ['Home', true, -80, -200, 'Orcamentos'],
  ['Orcamentos', true, -30, -600, 'Feed'],
  ['Orcamentos', true, 80, 0, 'Home'],
  ['Feed', true, -80, 0, 'Menu'],
  ['Feed', true, 30, 600, 'Orcamentos'],
  ['Orcamentos', false, -80, 0, 'Menu'],
  ['Home', true, 80, 0, undefined],
  ['Home', true, -60, -300, undefined],
  ['Orcamentos', true, 80, -600, 'Feed'],
  ['Feed', false, -80, 0, undefined],
] as const)(
  'from %s (network released: %s), %i points at %i per second',
  (atual, liberado, dx, velocidade, destino) => {
    expect(destinoDoGesto(atual, liberado, dx, velocidade)).toBe(destino);
  },
);
