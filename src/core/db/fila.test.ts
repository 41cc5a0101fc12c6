import { novoBanco } from '@tests/node/bancoDeTeste';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { useAppStore } from '@/core/session/estado';
import { marcarEncerrando } from '@/core/session/sessao';
import type { Banco } from './banco';
import {
  aoEnviarAutomaticamente,
  enqueueClienteDelete,
  enqueueClienteUpdate,
  enqueuePdfLayout,
  enqueueSync,
  pdfLayoutPendente,
  resolveServerId,
} from './fila';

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

test('edits of a client carry the changed fields, their former values and who the client is', async () => {
  await bd.execAsync("INSERT INTO clientes (id, server_id, nome) VALUES (4, 70, 'Ana'), (-1, NULL, 'Bia')");
  const base = { id: 4, nome: 'Ana', telefone: '1', celular: '2' };
  await enqueueClienteUpdate(bd, 4, base, base);
  await enqueueClienteUpdate(bd, 4, { ...base, telefone: '3' }, base);
  await enqueueClienteUpdate(bd, -1, { id: -1, nome: 'Bia B.' });
  await enqueueClienteDelete(bd, 4);
  await enqueueClienteDelete(bd, -1);
  expect(await fila()).toEqual([
    ['update', { telefone: '3', celular: '2', _base: { telefone: '1', celular: '2' }, id: 70, server_id: 70 }],
    ['update', { id: -1, nome: 'Bia B.', id_local: true }],
    ['delete', { id: 70, server_id: 70 }],
    ['delete', { id_local: true }],
  ]);
  await expect(enqueueClienteDelete(bd, 99)).rejects.toThrow('Cliente local não encontrado.');
});

test('the queue holds the newest layout of each kind', async () => {
  await enqueueSync(bd, 'pdf_layout_config', 0, 'update', {});
  await bd.execAsync("UPDATE sync_queue SET payload = 'x'");
  await enqueuePdfLayout(bd, null, { cor: 1, salvar_como_modelo: true });
  await enqueuePdfLayout(bd, null, { cor: 2 });
  await enqueuePdfLayout(bd, null, { cor: 3, salvar_como_modelo: 1 });
  expect(await fila()).toEqual([
    ['update', { cor: 2 }],
    ['update', { cor: 3, salvar_como_modelo: 1 }],
  ]);
  expect([await pdfLayoutPendente(bd, null), await pdfLayoutPendente(bd, 8)]).toEqual([true, false]);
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
