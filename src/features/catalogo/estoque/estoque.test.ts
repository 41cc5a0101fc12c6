import { novoBanco } from '@tests/node/bancoDeTeste';
import { beforeEach, expect, test } from 'vitest';
import type { Banco } from '@/core/db/banco';
import { inserir } from '@/core/db/linhas';
import { lerQuantidade, movimentarCatalogoLocal, saldoPrevisto, stockStatus } from './estoque';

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

test('stock: its state, what counts as a quantity, and the announced balance', () => {
  const estado = (estoque_atual: number, estoque_minimo: number) =>
    stockStatus({ tipo: 'produto', estoque_atual, estoque_minimo });
  expect([estado(5, 5), estado(6, 5), estado(1, 0), estado(-2, 0)]).toEqual(['low', 'ok', 'ok', 'empty']);
  expect(['2,5', '1.000', '3 un', '0', '-1', 'abc'].map((texto) => lerQuantidade('saida', texto))).toEqual([
    2.5,
    1,
    3,
    null,
    null,
    null,
  ]);
  expect(['0', '-2', ''].map((texto) => lerQuantidade('ajuste', texto))).toEqual([0, -2, null]);
  expect((['entrada', 'saida', 'ajuste'] as const).map((tipo) => saldoPrevisto(tipo, 10, '15'))).toEqual([25, 0, 15]);
});
