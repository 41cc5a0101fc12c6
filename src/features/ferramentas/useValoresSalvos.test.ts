import { expect, it } from 'vitest';
import { restaurar } from './useValoresSalvos';

const atuais = { area: '', pessoas: 2, cargas: [1], vals: { v: '' } };

it.each<[string, string | null, object]>([
  ['nothing', null, {}],
  ['broken text', '{"area":', {}],
  ['one input', '{"area":"20"}', { area: '20' }],
  ['inputs of another kind', '{"area":20,"pessoas":"3","cargas":{},"vals":[]}', {}],
  ['null in place of a record', '{"vals":null,"cargas":[2,3]}', { cargas: [2, 3] }],
  ['an input that is gone', '{"antiga":1,"pessoas":4}', { pessoas: 4 }],
])('restores from %s', (_nome, texto, mudados) => {
  expect(restaurar(atuais, texto)).toEqual({ ...atuais, ...mudados });
});
