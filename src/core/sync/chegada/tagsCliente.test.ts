import { expect, test } from 'vitest';
import { tagsCliente } from './tagsCliente';

test.each([
  [' vip, obra ,,vip', ['vip', 'obra']],
  ['["x"," x ",null,3]', ['x', '3']],
  ['{"a":1,"b":2}', ['{"a":1', '"b":2}']],
  [
    ['b', 'a', 'b'],
    ['b', 'a'],
  ],
  [42, []],
  [null, []],
])('tags of %j', (valor, tags) => expect(tagsCliente(valor)).toEqual(tags));
