import { novoBanco } from '@tests/node/bancoDeTeste';
import { beforeEach, expect, test } from 'vitest';
import type { Banco } from '@/core/db/banco';
import { inserir, type Registro } from '@/core/db/linhas';
import { aplicarFotosOsPull, capturarContextoFotosPull } from './pull';
import type { FotoOs } from './registros';

let bd: Banco;
beforeEach(async () => {
  bd = await novoBanco();
  await inserir(bd, 'os', { id: 7, server_id: 90 });
});

const CHAVE = '0d9f3a52-6b1c-4e0f-9d1e-1234567890ab';
const LOCAL = 'file:///documentos/atendimentos/1/1/fotos/foto-local.jpg';
const COPIA = 'file:///documentos/atendimentos/1/1/fotos/remota-500-copia.jpg';
const daqui = (mais: Registro = {}) => ({ os_id: 7, uri: LOCAL, _dirty: 1, ...mais });
const sincronizada = (mais: Registro = {}) => ({
  os_id: 7,
  server_id: 500,
  enviada: 1,
  _dirty: 0,
  uri: 'https://s/storage/a.jpg',
  uri_remota: 'https://s/storage/a.jpg',
  ...mais,
});
const entrada = (mais: Registro = {}) => ({ id: 500, os_id: 90, uri: '/storage/a.jpg', categoria: 'antes', ...mais });

async function puxar(fotos: unknown, completas = [90], durante?: () => Promise<unknown>) {
  const contexto = await capturarContextoFotosPull(bd);
  await durante?.();
  const soltas = await aplicarFotosOsPull(bd, fotos, completas, new Map([[90, 7]]), (c) => `https://s${c}`, contexto);
  return { soltas, fotos: await bd.getAllAsync<FotoOs>('SELECT * FROM os_fotos ORDER BY id') };
}

test.each<[string, Registro | null, unknown[], Registro | null]>([
  ['a new photo', null, [entrada({ categoria: 'outra' })], { uri: 'https://s/storage/a.jpg', categoria: 'durante' }],
  ['one that waits to be sent stays', daqui(), [], { enviada: 0, _dirty: 1 }],
  [
    'one whose upload arrived and whose answer was lost',
    daqui({ upload_uuid: CHAVE, legenda: 'minha' }),
    [entrada({ client_uuid: CHAVE })],
    { server_id: 500, enviada: 1, _dirty: 1, uri: LOCAL, legenda: 'minha' },
  ],
  ['one that the service has no more goes', sincronizada(), [], null],
  ['one that the service never named stays', sincronizada({ server_id: null, uri: LOCAL }), [], { uri: LOCAL }],
  ['an edited caption stays', sincronizada({ legenda: 'nova', _dirty: 1 }), [entrada()], { legenda: 'nova' }],
  [
    'a deletion is not undone by an answer from before it',
    sincronizada({ _deleted: 1, exclusao_confirmada: 1 }),
    [entrada()],
    { _deleted: 1 },
  ],
  [
    'and leaves no trace once the service lists it no more',
    sincronizada({ _deleted: 1, exclusao_confirmada: 1 }),
    [],
    null,
  ],
  [
    'nothing goes when an entry is unreadable',
    sincronizada(),
    [entrada({ id: 501, uri: 'a.jpg' })],
    { server_id: 500 },
  ],
  [
    'a file made here stays at any address',
    sincronizada({ uri: LOCAL }),
    [entrada({ uri: '/storage/b.jpg' })],
    { uri: LOCAL },
  ],
])('pull: %s', async (_caso, antes, recebidas, depois) => {
  if (antes) await inserir(bd, 'os_fotos', antes);
  const { fotos } = await puxar(recebidas);
  expect(fotos).toEqual(depois ? [expect.objectContaining(depois)] : []);
});

test('a copy is given up when the photo has a new address', async () => {
  await inserir(bd, 'os_fotos', sincronizada({ uri: COPIA, cache_bytes: 9 }));
  const { soltas, fotos } = await puxar([entrada({ uri: '/storage/b.jpg' })]);
  expect(soltas).toEqual([COPIA]);
  expect(fotos).toEqual([expect.objectContaining({ uri: 'https://s/storage/b.jpg', cache_bytes: 0 })]);
});

test('a photo sent while the answer was on its way is not taken for a deleted one', async () => {
  await inserir(bd, 'os_fotos', daqui({ id: 3 }));
  const { fotos } = await puxar([], [90], () =>
    bd.runAsync('UPDATE os_fotos SET server_id = 501, enviada = 1, _dirty = 0 WHERE id = 3'),
  );
  expect(fotos).toHaveLength(1);
});
