import AsyncStorage from '@react-native-async-storage/async-storage';
import { beforeEach, expect, test, vi } from 'vitest';
import { guardarNavegacao, lerNavegacao, osAbertaNoEstado, VALIDADE_MS } from './navegacaoSalva';

const AGORA = new Date('2026-03-10T12:00:00Z').getTime();
const CHAVE = 'nav_estado';

beforeEach(async () => {
  vi.useFakeTimers({ now: AGORA });
  await AsyncStorage.clear();
});

const estado = { routes: [{ name: 'Main' }] };

test.each([
  ['half an hour old', { em: AGORA - VALIDADE_MS, estado }, true, true],
  ['older', { em: AGORA - VALIDADE_MS - 1, estado }, false, false],
  ['from the future', { em: AGORA + 1, estado }, false, false],
  ['without a time', { em: 0, estado }, false, false],
  ['with a text for its time', { em: String(AGORA), estado }, false, true],
  ['without a state', { em: AGORA }, false, true],
])('a saved state %s', async (_, registro, serve, fica) => {
  await AsyncStorage.setItem(CHAVE, JSON.stringify(registro));
  expect(await lerNavegacao()).toEqual(serve ? estado : undefined);
  expect((await AsyncStorage.getItem(CHAVE)) !== null).toBe(fica);
});

test('the last service order in the tree is the one on show', () => {
  const os = (id: unknown) => ({ name: 'OSDetail', params: { id } });
  const casos: [unknown, number | null][] = [
    [
      {
        routes: [
          { name: 'OS', state: { routes: [os(5)] } },
          { name: 'Home', state: { routes: [os(7)] } },
        ],
      },
      7,
    ],
    [{ routes: [os(5), os('x')] }, null],
    [{ routes: [os(5), os(0), { name: 'OSDetail' }, null] }, 5],
    [{ routes: [{ name: 'Clientes', params: { id: 3 } }] }, null],
    [undefined, null],
  ];
  for (const [arvore, id] of casos) expect(osAbertaNoEstado(arvore)).toBe(id);
});

test('screens that cannot come back are left out, with what stood on them', async () => {
  const pilha = (rotas: object[]) => ({ type: 'stack', index: rotas.length - 1, routes: rotas });
  const gaveta = (index: number, rotas: object[]) => ({ type: 'drawer', index, routes: rotas });
  const lista = { name: 'ClientesList' };
  const ficha = { name: 'ClienteDetail', params: { id: 3 } };
  const comRegistro = { name: 'ClienteEdit', params: { cliente: { id: 3, nome: 'Ana' } } };
  const comFuncao = { name: 'Escolher', params: { aoEscolher: () => undefined } };
  const casos: [object, object][] = [
    [pilha([lista, ficha]), pilha([lista, ficha])],
    [pilha([lista, comRegistro, ficha]), pilha([lista])],
    [gaveta(1, [lista, comFuncao, ficha]), gaveta(0, [lista, ficha])],
    [gaveta(2, [lista, comFuncao, ficha]), gaveta(1, [lista, ficha])],
    [
      // What the route was once asked to open no longer counts.
      gaveta(0, [{ name: 'Clientes', params: { screen: 'ClienteDetail', params: { id: 3 } }, state: pilha([lista]) }]),
      gaveta(0, [{ name: 'Clientes', state: pilha([lista]) }]),
    ],
  ];
  for (const [antes, depois] of casos) {
    await guardarNavegacao(antes as Parameters<typeof guardarNavegacao>[0]);
    expect(await lerNavegacao()).toEqual(depois);
  }
});
