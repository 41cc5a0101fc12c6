import { novoBanco } from '@tests/node/bancoDeTeste';
import { expect, test } from 'vitest';
import { inserir } from './linhas';

test.each([
  ['downwards', 'orcamento_itens', { orcamento_id: 1 }],
  ['upwards', 'os_notas', { os_id: 1 }],
])('where ids count %s, a new row never takes that of a deleted one', async (_sentido, tabela, registro) => {
  const bd = await novoBanco();
  const primeiro = await inserir(bd, tabela, registro);
  await bd.runAsync(`DELETE FROM ${tabela}`);
  expect(await inserir(bd, tabela, registro)).not.toBe(primeiro);
});
