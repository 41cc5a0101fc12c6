import { novoBanco } from '@tests/node/bancoDeTeste';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useAppStore } from '@/core/session/estado';
import { marcarEncerrando } from '@/core/session/sessao';
import type { Banco } from './banco';
import { aoEnviarAutomaticamente, enqueueSync, resolveServerId } from './fila';

const enviar = vi.fn(async () => undefined);
let bd: Banco;

beforeEach(async () => {
  bd = await novoBanco();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  enviar.mockClear();
  aoEnviarAutomaticamente(enviar);
});
afterEach(() => vi.useRealTimers());

const enfileirar = () => enqueueSync(bd, 'os', 1, 'update', { id: 1 });
const fila = async () =>
  (
    await bd.getAllAsync<{ operacao: string; payload: string }>('SELECT operacao, payload FROM sync_queue ORDER BY id')
  ).map(({ operacao, payload }) => [operacao, JSON.parse(payload)]);

test('a burst of changes is sent once, 2.5 s after the last one', async () => {
  for (let i = 0; i < 3; i++) {
    await enfileirar();
    vi.advanceTimersByTime(1000);
  }
  vi.advanceTimersByTime(1499);
  expect(enviar).not.toHaveBeenCalled();
  vi.advanceTimersByTime(60_000);
  expect(enviar).toHaveBeenCalledOnce();
});

test('nothing is sent by itself while a session ends or a company is simulated', async () => {
  marcarEncerrando(true);
  await enfileirar();
  marcarEncerrando(false);
  vi.advanceTimersByTime(60_000);
  await enfileirar();
  useAppStore.setState({ simulandoEmpresa: 'Outra' });
  vi.advanceTimersByTime(60_000);
  useAppStore.setState({ simulandoEmpresa: null });
  expect(enviar).not.toHaveBeenCalled();
  expect(await fila()).toHaveLength(2);
});

test.each([
  [{ id: 7 }, 7],
  [{ id: 7, server_id: null }, null],
  [{ id: -3 }, null],
  [{ id: -3, server_id: 40 }, 40],
  [null, null],
])('the service knows %j as %s', (linha, id) => {
  expect(resolveServerId(linha)).toBe(id);
});
