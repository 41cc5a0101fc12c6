import { novoBanco } from '@tests/node/bancoDeTeste';
import { expect, test } from 'vitest';
import { inserir } from '@/core/db/linhas';
import { salvarSecoesCatalogo, salvarSpecsCatalogo } from './partes';

test('specifications and sections become what is given', async () => {
  const bd = await novoBanco();
  const item = await inserir(bd, 'catalogo', { descricao: 'Câmera' });
  const velha = await inserir(bd, 'catalogo_specs', { catalogo_id: item, chave: 'Cor', valor: 'Azul' });
  const fica = await inserir(bd, 'catalogo_specs', { catalogo_id: item, chave: 'Peso', valor: '1 kg' });
  const dois = { chave: ' Lente ', valor: ' 3 mm ' };
  await salvarSpecsCatalogo(bd, item, [{ id: fica, chave: 'Peso', valor: '2 kg' }, { chave: ' ', valor: '' }, dois], 1);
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
