import { expect, test } from 'vitest';
import { centavosDoCampo, centsToFloat, digitarQuantidade, textoDoCampo } from './centavos';

const quantidade = (digitado: string) => centsToFloat(centavosDoCampo(digitado));

// "<" is the key that deletes. Some phones have only a point, and keys can come faster than the field is drawn.
test.each([
  ['2,5', '2.5'],
  ['250', '2.5'],
  ['120,', '120'],
  [',5', '0.5'],
  ['2,,567', '2.56'],
  ['2,<50', '2.5'],
  ['1234,56', '1234.56'],
  ['1.234,56', '1234.56'],
  ['12.345.678,9', '12345678.9'],
  ['0,333,', '0.33'],
])('the keys %s give the quantity %s', (teclas, esperada) => {
  for (const virgula of [',', '.'])
    for (const aCada of [1, 2, 3, 9]) {
      let digitado = '';
      let noCampo = '';
      let relatado = '';
      [...teclas.replaceAll(',', virgula)].forEach((tecla, i) => {
        noCampo = tecla === '<' ? noCampo.slice(0, -1) : noCampo + tecla;
        digitado = digitarQuantidade(digitado, noCampo, relatado);
        relatado = noCampo;
        if ((i + 1) % aCada === 0) noCampo = textoDoCampo(digitado);
      });
      expect(quantidade(digitado), `with "${virgula}", drawn after ${aCada} keys`).toBe(esperada);
    }
});

test.each([
  ['2,5', '2.5'],
  ['2.5', '2.5'],
  ['1.234,56', '1234.56'],
  [',', '0'],
  ['3', '0.03'],
])('%s takes the place of a selected quantity, at once', (texto, esperada) => {
  for (const antes of ['', '1200', '7,5']) expect(quantidade(digitarQuantidade(antes, texto))).toBe(esperada);
});

test('deleting takes the last digit that is seen, not one that the field only remembers', () => {
  expect(textoDoCampo('1,234')).toBe('1,23');
  expect(quantidade(digitarQuantidade('1,234', '1,2'))).toBe('1.2');
});
