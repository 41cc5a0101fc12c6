import { expect, test } from 'vitest';
import { centsToDisplay, centsToFloat, digitarQuantidade, emCentavos } from './centavos';

// "<" is the key that deletes.
test.each([
  ['2,5', '2.5'],
  ['250', '2.5'],
  ['120,', '120'],
  [',5', '0.5'],
  ['2,,567', '2.56'],
  ['2,<50', '2.5'],
])('the keys %s give the quantity %s', (teclas, quantidade) => {
  const digitado = [...teclas].reduce((antes, tecla) => {
    const visto = antes.includes(',') ? antes : centsToDisplay(antes);
    return digitarQuantidade(antes, tecla === '<' ? visto.slice(0, -1) : visto + tecla);
  }, '');
  expect(centsToFloat(emCentavos(digitado))).toBe(quantidade);
});
