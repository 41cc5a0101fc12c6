import { expect, test } from 'vitest';
import { lerCompleto, lerLista, lerRegistro } from './json';

type Faixa = { proximo: number; fim: number };

test.each([
  ['{"proximo":0,"fim":9}', { proximo: 0, fim: 9 }, { proximo: 0, fim: 9 }, []],
  ['{"proximo":1,"fim":null}', { proximo: 1, fim: null }, null, []],
  ['[{"proximo":1}]', {}, null, [{ proximo: 1 }]],
  ['{"proximo":1,', {}, null, []],
  ['null', {}, null, []],
  ['', {}, null, []],
  [null, {}, null, []],
])('stored as %s', (texto, registro, completo, lista) => {
  expect(lerRegistro<Faixa>(texto)).toEqual(registro);
  expect(lerCompleto<Faixa>(texto, 'proximo', 'fim')).toEqual(completo);
  expect(lerLista(texto)).toEqual(lista);
});
