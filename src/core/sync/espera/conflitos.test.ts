import { novoBanco } from '@tests/node/bancoDeTeste';
import { beforeEach, expect, test } from 'vitest';
import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { enqueueSync } from '@/core/db/fila';
import { inserir, type Registro } from '@/core/db/linhas';
import { salvarEdicaoOs } from '@/negocio/ordens/edicao';
import {
  type ConflitoDeEdicao,
  copiasDeEdicao,
  type Escolha,
  lerConflitoOs,
  prepararResolucaoEdicao,
} from './conflitos';

let bd: Banco;
beforeEach(async () => {
  bd = await novoBanco();
  await inserir(bd, 'clientes', { id: -3, server_id: 30, nome: 'Ana' });
  await inserir(bd, 'clientes', { id: -4, server_id: 40, nome: 'Bia' });
  await inserir(bd, 'os', { id: 7, server_id: 70, titulo: 'Câmeras', valor: 10, cliente_id: -3 });
});

const os = () => bd.getFirstAsync<Registro>('SELECT * FROM os WHERE id = 7');
const fila = async () =>
  (await bd.getAllAsync<{ payload: string }>('SELECT payload FROM sync_queue ORDER BY id')).map(({ payload }) =>
    JSON.parse(payload),
  );

async function editar(novos: Registro) {
  await salvarEdicaoOs(bd, 7, (await os()) ?? {}, novos);
}

/** The service refuses the oldest edit: these fields have other values there. */
async function recusar(atuais: Registro, entidade = 'os'): Promise<[number, ConflitoDeEdicao]> {
  const conflito: ConflitoDeEdicao = {
    codigo: entidade === 'os' ? 'os_conflito' : 'edicao_conflito',
    entidade,
    message: 'Outra pessoa alterou.',
    campos: Object.fromEntries(
      Object.entries(atuais).map(([campo, atual]) => [campo, { nome: campo, base: null, local: null, atual }]),
    ),
  };
  const linha = await bd.getFirstAsync<{ id: number }>('SELECT min(id) AS id FROM sync_queue');
  const id = linha?.id ?? 0;
  await bd.runAsync('UPDATE sync_queue SET falha_permanente = 1, tentativas = 3, erro_msg = ? WHERE id = ?', [
    JSON.stringify(conflito),
    id,
  ]);
  return [id, conflito];
}

test('an edit keeps what the user chose and takes the rest from the service', async () => {
  await editar({ titulo: 'Câmeras e alarme', valor: 20, cliente_id: -4 });
  const [id, conflito] = await recusar({ titulo: 'Alarme', valor: 30, cliente_id: 30 });
  await expect(editar({ titulo: 'x' })).rejects.toThrow('aguardando revisão em Alterações pendentes');
  await prepararResolucaoEdicao(bd, id, conflito, { titulo: 'local', valor: 'servidor', cliente_id: 'local' });
  expect(await fila()).toEqual([
    {
      id: 70,
      titulo: 'Câmeras e alarme',
      cliente_id: -4,
      _os_base: { titulo: 'Alarme', cliente_id: 30 },
      _os_base_cliente_oficial: true,
    },
  ]);
  expect(await os()).toMatchObject({ titulo: 'Câmeras e alarme', valor: 30, cliente_id: -4, _dirty: 1 });
  await expect(prepararResolucaoEdicao(bd, id, conflito, {})).rejects.toThrow('A alteração mudou.');
  expect(await copiasDeEdicao(bd)).toMatchObject([{ entidade: 'os', payload: { valor: 20 } }]);
});

test('a field whose former value the phone did not know can be settled too', async () => {
  await enqueueSync(bd, 'clientes', -3, 'update', { id: 30, numero: '5', cep: '30110', _base: { numero: '4' } });
  const [id, conflito] = await recusar({ cep: '30120' }, 'clientes');
  await prepararResolucaoEdicao(bd, id, conflito, { cep: 'servidor' });
  expect(await fila()).toEqual([{ id: 30, numero: '5', _base: { numero: '4' } }]);
  expect(await bd.getAllAsync('SELECT cep FROM clientes WHERE id = -3')).toEqual([{ cep: '30120' }]);
});

test('a title that a colleague has emptied can be taken from the service', async () => {
  await inserir(bd, 'agenda_compromissos', { id: 5, server_id: 5, titulo: 'Reunião', data: '2030-01-02' });
  await enqueueSync(bd, 'agenda_compromissos', 5, 'update', { id: 5, titulo: 'Reunião', _base: { titulo: 'Visita' } });
  const [id, conflito] = await recusar({ titulo: null }, 'agenda_compromissos');
  await prepararResolucaoEdicao(bd, id, conflito, { titulo: 'servidor' });
  expect(await bd.getAllAsync('SELECT titulo FROM agenda_compromissos')).toEqual([{ titulo: '' }]);
});

test('an edit of which nothing remains leaves the queue, and the next pull brings what it held up', async () => {
  await editar({ valor: 20, cliente_id: -3, titulo: 'Alarme' });
  const [id, conflito] = await recusar({ valor: 30, titulo: 'Portão' });
  await prepararResolucaoEdicao(bd, id, conflito, { valor: 'servidor', titulo: 'servidor' });
  expect(await fila()).toEqual([]);
  expect(await os()).toMatchObject({ valor: 30, titulo: 'Portão', _dirty: 0 });
  expect(await configGet(bd, 'last_sync')).toBe('1970-01-01T00:00:00Z');
});

test('what a later edit changed again stays on the phone', async () => {
  await editar({ valor: 20, titulo: 'Alarme' });
  await editar({ valor: 25 });
  const [id, conflito] = await recusar({ valor: 30, titulo: 'Portão' });
  await prepararResolucaoEdicao(bd, id, conflito, { valor: 'servidor', titulo: 'servidor' });
  expect(await os()).toMatchObject({ valor: 25, titulo: 'Portão', _dirty: 1 });
});

test.each<[string, Registro, Record<string, Escolha>, string]>([
  ['a missing choice', { titulo: 'Alarme' }, {}, 'Escolha uma versão para cada campo.'],
  ['a field that the edit did not touch', { _deleted: 1 }, { _deleted: 'servidor' }, 'Escolha uma versão'],
  ['a client who is not on this phone', { cliente_id: 99 }, { cliente_id: 'servidor' }, 'Atualize os cadastros'],
])('nothing changes with %s', async (_caso, atuais, escolhas, erro) => {
  await editar({ titulo: 'Câmeras e alarme', cliente_id: -4 });
  const [id, conflito] = await recusar(atuais);
  const antes = [await os(), await fila()];
  await expect(prepararResolucaoEdicao(bd, id, conflito, escolhas)).rejects.toThrow(erro);
  expect([await os(), await fila(), await copiasDeEdicao(bd)]).toEqual([...antes, []]);
});

test('a saved edit does not write over what changed meanwhile on this phone', async () => {
  const antes = (await os()) ?? {};
  await bd.runAsync("UPDATE os SET titulo = 'Outro', valor = 20");
  await expect(salvarEdicaoOs(bd, 7, antes, { titulo: 'Meu' })).rejects.toThrow('mudou no aparelho');
  await salvarEdicaoOs(bd, 7, antes, { titulo: 'Câmeras', valor: '20.00' });
  expect(await fila()).toEqual([{ id: 70, valor: '20.00', _os_base: { valor: 10 } }]);
});

test('the twenty newest copies are kept in sight, in the order of their first choice', async () => {
  for (let i = 1; i <= 21; i++)
    await bd.runAsync('INSERT INTO app_config VALUES (?, ?)', [`edicao_backup:${i}`, '{"entidade":"clientes"}']);
  expect((await copiasDeEdicao(bd)).map(({ id }) => id)).toEqual([...Array(20)].map((_, i) => 21 - i));
  await bd.runAsync("INSERT INTO app_config VALUES ('os_edicao_backup:22', '{}')");
  expect((await copiasDeEdicao(bd))[0]).toEqual({ id: 22, entidade: 'os' });
});

test.each([
  ['', null],
  ['{"codigo":"outro","campos":{}}', null],
  ['null', null],
  ['{"codigo":"os_conflito","campos":{}}', { codigo: 'os_conflito', campos: {} }],
])('reason %j', (motivo, conflito) => expect(lerConflitoOs(motivo)).toEqual(conflito));
