import { novoBanco } from '@tests/node/bancoDeTeste';
import { beforeEach, expect, test } from 'vitest';
import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { enqueueSync } from '@/core/db/fila';
import { PRIMEIRO_ID_DAQUI } from '@/core/db/ids';
import { inserir } from '@/core/db/linhas';
import { descartarFalhaPermanente } from './descartar';

let bd: Banco;
beforeEach(async () => {
  bd = await novoBanco();
});

async function descartarAPrimeira() {
  const entrada = await bd.getFirstAsync<{ id: number }>('SELECT min(id) AS id FROM sync_queue');
  await descartarFalhaPermanente(bd, entrada?.id ?? 0);
}

test('a discarded edit gives the record its values back, but for those of a later edit', async () => {
  await inserir(bd, 'os', { id: 7, server_id: 70, titulo: 'Alarme', valor: 25, _dirty: 1 });
  await enqueueSync(bd, 'os', 7, 'update', { id: 70, titulo: 'Alarme', _os_base: { titulo: 'Câmeras', valor: 10 } });
  await enqueueSync(bd, 'os', 7, 'update', { id: 70, valor: 25 });
  await descartarAPrimeira();
  expect(await bd.getAllAsync('SELECT titulo, valor, _dirty FROM os')).toEqual([
    { titulo: 'Câmeras', valor: 25, _dirty: 1 },
  ]);
  expect(await configGet(bd, 'last_sync')).toBe('1970-01-01T00:00:00Z');
});

test('a discarded creation stays on the phone alone, and what belongs to it says why it cannot be sent', async () => {
  await inserir(bd, 'os', { id: 8, titulo: 'Só aqui', _dirty: 1 });
  await inserir(bd, 'os_fotos', { os_id: 8 });
  await enqueueSync(bd, 'os', 8, 'create', { titulo: 'Só aqui' });
  await enqueueSync(bd, 'os', 8, 'update', { id: 8, titulo: 'Ainda' });
  await enqueueSync(bd, 'os_notas', 9, 'create', { os_id: 8, texto: 'Levar escada' });
  await descartarAPrimeira();
  const [os, ...outras] = await bd.getAllAsync<{ id: number }>('SELECT id, _dirty FROM os');
  expect([os, outras]).toEqual([{ id: expect.any(Number), _dirty: 0 }, []]);
  expect(os?.id).toBeGreaterThanOrEqual(PRIMEIRO_ID_DAQUI); // the service never gives such an id
  const ligados =
    "SELECT os_id AS os, '' AS motivo FROM os_fotos UNION ALL SELECT payload ->> 'os_id', erro_msg FROM sync_queue";
  expect(await bd.getAllAsync(ligados)).toEqual([
    { os: os?.id, motivo: '' },
    { os: os?.id, motivo: expect.stringContaining('só existe neste aparelho') },
  ]);
});

test.each(['orcamentos', 'os', 'recibos'])(
  '%s go without the client whose creation was discarded, under the name that they have',
  async (tabela) => {
    await inserir(bd, 'clientes', { id: -3, nome: 'Padaria Pão & Mel', _dirty: 1 });
    await inserir(bd, tabela, { id: -4, cliente_id: -3, cliente_nome: 'Padaria Pão & Mel', _dirty: 1 });
    await enqueueSync(bd, 'clientes', -3, 'create', { nome: 'Padaria Pão & Mel' });
    await enqueueSync(bd, tabela, -4, 'create', { cliente_id: -3, cliente_nome: 'Padaria Pão & Mel' });
    await descartarAPrimeira();
    const semCliente = { cliente_id: null, cliente_nome: 'Padaria Pão & Mel' };
    const [criacao] = await bd.getAllAsync<{ payload: string }>('SELECT payload, falha_permanente FROM sync_queue');
    expect(criacao).toMatchObject({ falha_permanente: 0 });
    expect(JSON.parse(criacao?.payload ?? '')).toMatchObject(semCliente);
    expect(await bd.getAllAsync(`SELECT cliente_id, cliente_nome FROM ${tabela}`)).toEqual([semCliente]);
  },
);

test('after a discarded change of its item, a quote comes whole again', async () => {
  await inserir(bd, 'orcamentos', { id: -9, server_id: 90, _dirty: 1, _deleted: 1 });
  await enqueueSync(bd, 'orcamento_itens', -1, 'update', { id: 5, orcamento_id: 90 });
  await descartarAPrimeira();
  expect(await configGet(bd, 'orc_reconciliar')).toBe('90');
  expect(await bd.getAllAsync('SELECT _dirty, _deleted FROM orcamentos')).toEqual([{ _dirty: 0, _deleted: 0 }]);
});
