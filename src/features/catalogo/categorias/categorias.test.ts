import { novoBanco } from '@tests/node/bancoDeTeste';
import { ligarNoCatalogo } from '@tests/node/catalogo';
import { abrirServico } from '@tests/node/servico';
import { expect, test } from 'vitest';
import {
  abrirCategoria,
  adicionarCategoria,
  arvoreDeCategorias,
  moverCategoria,
  removerCategoria,
  salvarCategoria,
} from './categorias';

test('a moved category changes places with its neighbour only; orphans rise to the top', async () => {
  const bd = await novoBanco();
  const arvore = async () =>
    (await arvoreDeCategorias(bd)).map(({ nome, nivel }) => '-'.repeat(nivel) + nome).join(' ');
  for (const nome of 'ABCD') await adicionarCategoria(bd, nome, null);
  await adicionarCategoria(bd, 'E', -2);
  await moverCategoria(bd, -1, -1);
  await moverCategoria(bd, -3, -1);
  expect(await arvore()).toBe('A C B -E D');
  expect(await bd.getAllAsync("SELECT 1 FROM sync_queue WHERE operacao = 'update'")).toHaveLength(3);

  await removerCategoria(bd, -2);
  expect(await arvore()).toBe('A E C D');
  expect(await adicionarCategoria(bd, 'A', null)).toBe(false);
  await expect(adicionarCategoria(bd, 'B', null)).rejects.toThrow('removida há pouco');
});

test('a category with sub-categories is saved as a top-level one, whatever parent it had', async () => {
  const bd = await novoBanco();
  for (const [i, nome] of [...'ABC'].entries()) await adicionarCategoria(bd, nome, i ? -i : null);
  const { dados } = (await abrirCategoria(bd, -2)) ?? {};
  if (dados) await salvarCategoria(bd, -2, { ...dados, descricao: 'Nova' }, dados);
  expect((await abrirCategoria(bd, -2))?.dados).toMatchObject({ id_pai: null, descricao: 'Nova' });
});

test('categories made without signal hang together on the service, and their edits touch no other', async () => {
  const servico = await abrirServico();
  const t = await ligarNoCatalogo(servico);
  servico.armazem.gravar(1, 'catalogo_categorias', { nome: 'De um colega', ativo: 1 });
  const antes = servico.armazem.listar(1, 'catalogo_categorias');
  const abrir = async (id: number) => {
    const { dados } = (await t.abrirCategoria(t.bd, id)) ?? {};
    return (descricao: string) => dados && t.salvarCategoria(t.bd, id, { ...dados, descricao }, dados);
  };
  await t.adicionarCategoria(t.bd, 'Alarmes', null);
  await t.adicionarCategoria(t.bd, 'Sensores', -1);
  await (await abrir(-1))('Centrais e sirenes');
  const salvarFilha = await abrir(-2);
  const item = await t.abrir(1);
  await t.enviarSemResposta('perder');
  await t.sincronizarTudo();
  // These forms were opened before the service named the two.
  await salvarFilha('De presença');
  await item.salvar({}, { secoes: [-2] });
  await t.sincronizarTudo();

  const depois = servico.armazem.listar(1, 'catalogo_categorias');
  const [mae, filha] = depois.splice(antes.length);
  expect(depois).toEqual(antes);
  expect(mae).toMatchObject({ nome: 'Alarmes', descricao: 'Centrais e sirenes', seo_slug: 'alarmes' });
  expect(filha).toMatchObject({ nome: 'Sensores', descricao: 'De presença', id_pai: mae?.id });
  expect(servico.armazem.filhos(1, 'catalogo_item_categoria', [1])).toMatchObject([{ categoria_id: filha?.id }]);
  expect(await t.fila()).toEqual([]);
});

test('ticking an area whose category was removed brings it back, for good', async () => {
  const servico = await abrirServico();
  const t = await ligarNoCatalogo(servico);
  const fibra = (await t.arvoreDeCategorias(t.bd)).find(({ nome }) => nome === 'Fibra óptica');
  await t.removerCategoria(t.bd, Number(fibra?.id));
  expect(await t.areasCadastradas(t.bd)).not.toContain('fibra óptica');
  await t.salvarAreas(t.bd, ['Fibra óptica', 'Telefonia']);
  expect(await t.areasCadastradas(t.bd)).toContain('fibra óptica');
  await t.sincronizarTudo();
  expect([...(await t.areasCadastradas(t.bd))]).toEqual(expect.arrayContaining(['fibra óptica', 'telefonia']));
  expect(servico.armazem.listar(1, 'catalogo_categorias').slice(-2)).toMatchObject([
    { tipo: 'redes' },
    { tipo: 'redes' },
  ]);
});
