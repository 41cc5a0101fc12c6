import { novoBanco } from '@tests/node/bancoDeTeste';
import { expect, onTestFinished, test, vi } from 'vitest';
import { inserir } from './linhas';

const AGORA = Date.UTC(2030, 2, 4);

test.each([
  ['downwards', 'clientes', { nome: 'Ana' }, -1, -2],
  ['upwards', 'os_notas', { os_id: 1 }, 1e12, 1e12 + 1],
  ['by the time', 'orcamento_itens', { orcamento_id: 1 }, -AGORA, -AGORA - 1],
])('where ids go %s, a new row never takes that of a deleted one', async (_sentido, tabela, registro, ...ids) => {
  vi.useFakeTimers({ toFake: ['Date'], now: AGORA });
  onTestFinished(() => void vi.useRealTimers());
  const bd = await novoBanco();
  const primeiro = await inserir(bd, tabela, registro);
  await bd.runAsync(`DELETE FROM ${tabela}`);
  expect([primeiro, await inserir(bd, tabela, registro)]).toEqual(ids);
});
