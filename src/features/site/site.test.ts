import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, expect, test } from 'vitest';

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});

async function ligar(email?: string) {
  const t = await ligarTelefone(servico.endereco, email);
  const [banners, pedidos, paginas, entrada] = await Promise.all([
    import('./banners/banners'),
    import('./pedidos/pedidos'),
    import('./paginas/paginas'),
    import('./editor/entrada'),
  ]);
  return { ...t, ...banners, ...pedidos, ...paginas, ...entrada };
}

const perder = (caminho: string, vezes = 1) => servico.falhas.preparar({ caminho, tipo: 'perder', vezes });
const noServico = (tabela: string) => servico.armazem.listar(1, tabela);
const ARTE = { nome: ' Natal ', imagem: '/storage/a.jpg', imagem_mobile: '', link: ' ' };

async function novoBanner(t: Awaited<ReturnType<typeof ligar>>) {
  await t.criarBanner(t.bd, ARTE);
  return Number((await t.listarBanners(t.bd))[0]?.id);
}

test('a banner is changed only once the service knows it', async () => {
  const t = await ligar();
  const id = await novoBanner(t);
  expect([
    await t.editarBanner(t.bd, id, { ...ARTE, nome: 'Ano novo' }, ARTE),
    await t.ligarBanner(t.bd, id, false),
  ]).toEqual([false, false]);
  await t.push();
  await t.editarBanner(t.bd, id, { ...ARTE, nome: 'Ano novo' }, ARTE);
  await t.ligarBanner(t.bd, id, false);
  await t.push();
  expect(noServico('site_banners').at(-1)).toMatchObject({
    nome: 'Ano novo',
    ativo: false,
    link: null,
    imagem_mobile: null,
  });
});

test.each([0, 2])('a banner deleted after %i lost answers is gone everywhere', async (perdidas) => {
  const t = await ligar();
  const id = await novoBanner(t);
  perder('/push', perdidas);
  if (perdidas) await t.push();
  await t.excluirBanner(t.bd, id);
  expect(await t.ler('SELECT id FROM sync_queue')).toHaveLength(perdidas);
  await t.fullSync();
  for (const lista of [noServico('site_banners'), await t.listarBanners(t.bd)])
    expect(lista.map(({ nome }) => nome)).toEqual(['Energia solar']);
});

test('the last orders show without signal, but not to who is refused', async () => {
  const t = await ligar();
  perder('/site-pedidos');
  expect(await t.listarPedidos()).toBeNull();
  const lista = await t.listarPedidos();
  perder('/site-pedidos');
  expect(await t.listarPedidos()).toEqual({ ...lista, offline: true });
  servico.falhas.preparar({ caminho: '/site-pedidos', tipo: 'recusar', status: 403, corpo: {} });
  await expect(t.listarPedidos()).rejects.toThrow('403');
  perder('/site-pedidos');
  expect(await t.listarPedidos()).toBeNull();
});

test('an order becomes one draft quote, though the first answer is lost', async () => {
  const t = await ligar();
  perder('/orcamento');
  await expect(t.pedirOrcamento(2)).rejects.toThrow('Sem conexão');
  const { id_orcamento, numero } = await t.pedirOrcamento(2);
  await t.pull(true);
  const local = await t.orcamentoLocal(t.bd, Number(id_orcamento));
  expect(await t.ler("SELECT id, numero, status FROM orcamentos WHERE referencia = 'Pedido do site'")).toEqual([
    { ...local, numero, status: 'rascunho' },
  ]);
  expect(await t.buscarPedido(2)).toMatchObject({ itens: 3, itens_lista: { length: 3 }, novo: false });
});

test('a page is made once, though the first answer is lost', async () => {
  const t = await ligar();
  const { paginas } = await t.buscarPaginas();
  perder('/paginas');
  await expect(t.criarPagina(paginas, 'termos')).rejects.toThrow('Sem conexão');
  expect((await t.criarPagina(paginas, 'termos')).nova).toMatchObject({ titulo: 'Termos de uso', revisada: false });
  expect(noServico('site_paginas')).toHaveLength(paginas.length + 1);
});

test.each([
  [200, { ok: true, caminho: '/e' }, 'pronto'],
  [200, { ok: true, caminho: '@outro.example/e' }, 'offline'],
  [403, {}, 'não tem acesso'],
  [500, {}, 'Tente de novo'],
])('the editor’s link answered with %i %o: %s', async (status, corpo, esperado) => {
  const t = await ligar();
  servico.falhas.preparar({ caminho: '/editor-link', tipo: 'recusar', status, corpo });
  expect(JSON.stringify(await t.pedirEntrada())).toContain(esperado);
});

test('the editor stays on the service, and signs in again at most every 20 seconds', async () => {
  const { destinoDe, pedeNovaEntrada } = await ligar();
  for (const [endereco, alvo, destino] of [
    [`${servico.endereco}/editor`, 'pagina', 'aqui'],
    [servico.endereco.replace(/\d+$/, '1'), 'pagina', 'navegador'],
    ['https://video.example', 'quadro', 'aqui'],
    ['https://video.example', 'incerto', 'aqui'],
    ['tel:3199', 'incerto', 'nenhum'],
  ] as const)
    expect(destinoDe(endereco, alvo), endereco).toBe(destino);
  const login = `${servico.endereco}/login`;
  expect([20_000, 20_001].map((agora) => pedeNovaEntrada(login, 0, agora))).toEqual([false, true]);
});
