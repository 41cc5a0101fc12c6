import { novoBanco } from '@tests/node/bancoDeTeste';
import { beforeEach, expect, test } from 'vitest';
import type { Banco } from '@/core/db/banco';
import { inserir } from '@/core/db/linhas';
import { movimentarCatalogoLocal, salvarSecoesCatalogo, salvarSpecsCatalogo } from './gravar';

let bd: Banco;
let item: number;
beforeEach(async () => {
  bd = await novoBanco();
  item = await inserir(bd, 'catalogo', { descricao: 'Câmera', estoque_atual: 5, controla_estoque: 1 });
});

const fila = async () =>
  (
    await bd.getAllAsync<{ operacao: string; payload: string }>('SELECT operacao, payload FROM sync_queue ORDER BY id')
  ).map(({ operacao, payload }) => [operacao, JSON.parse(payload)]);

test.each([
  ['entrada', 2.5, 7.5, 2.5],
  ['saida', 8, -3, 8],
  ['saida', 4.9, 0.1, 4.9],
  ['ajuste', 0, 0, 0],
  ['ajuste', -4, -4, 4],
] as const)('stock after "%s" of %d', async (tipo, quantidade, depois, guardada) => {
  await movimentarCatalogoLocal(bd, item, tipo, quantidade, 'Contagem');
  expect(await bd.getAllAsync('SELECT estoque_atual, _dirty FROM catalogo')).toEqual([
    { estoque_atual: depois, _dirty: 1 },
  ]);
  const movimento = 'SELECT quantidade, estoque_antes, estoque_depois FROM catalogo_movimentacoes';
  expect(await bd.getAllAsync(movimento)).toEqual([{ quantidade: guardada, estoque_antes: 5, estoque_depois: depois }]);
  expect(await fila()).toMatchObject([['create', { catalogo_id: item, tipo, quantidade, motivo: 'Contagem' }]]);
});

test('refused movements leave nothing behind', async () => {
  const servico = await inserir(bd, 'catalogo', { descricao: 'Visita', controla_estoque: 0 });
  for (const quantidade of [0, -1, Number.NaN])
    await expect(movimentarCatalogoLocal(bd, item, 'entrada', quantidade, null)).rejects.toThrow('Movimentação inv');
  await expect(movimentarCatalogoLocal(bd, servico, 'saida', 1, null)).rejects.toThrow('não disponível');
  expect(await fila()).toEqual([]);
});

test('specifications and sections become what is given', async () => {
  const velha = await inserir(bd, 'catalogo_specs', { catalogo_id: item, chave: 'Cor', valor: 'Azul' });
  const fica = await inserir(bd, 'catalogo_specs', { catalogo_id: item, chave: 'Peso', valor: '1 kg' });
  const dois = { chave: ' Lente ', valor: ' 3 mm ' };
  await salvarSpecsCatalogo(bd, item, [{ id: fica, chave: 'Peso', valor: '2 kg' }, { chave: ' ' }, dois], 1);
  await inserir(bd, 'catalogo_item_categoria', { catalogo_id: item, categoria_id: 1 });
  await inserir(bd, 'catalogo_item_categoria', { catalogo_id: item, categoria_id: 2 });
  await salvarSecoesCatalogo(bd, item, [2, 3], 1);
  expect(await bd.getAllAsync('SELECT chave, valor, ordem, _deleted FROM catalogo_specs ORDER BY id')).toEqual([
    { chave: 'Cor', valor: 'Azul', ordem: 0, _deleted: 1 },
    { chave: 'Peso', valor: '2 kg', ordem: 0, _deleted: 0 },
    { chave: 'Lente', valor: '3 mm', ordem: 1, _deleted: 0 },
  ]);
  const vivas = 'SELECT categoria_id AS id FROM catalogo_item_categoria WHERE _deleted = 0';
  expect(await bd.getAllAsync(vivas)).toEqual([{ id: 2 }, { id: 3 }]);
  expect(await bd.getAllAsync('SELECT entidade_id AS id, operacao FROM sync_queue')).toMatchObject([
    { id: fica, operacao: 'update' },
    { operacao: 'create' },
    { id: velha, operacao: 'delete' },
    { operacao: 'create' },
    { operacao: 'delete' },
  ]);
});
