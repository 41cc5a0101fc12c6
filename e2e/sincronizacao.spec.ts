import type { Page } from '@playwright/test';
import { entrar, expect, sincronizar, test } from './apoio';
import { abrirClientes, clienteNaLista, renomearCliente } from './gestos/clientes';

/** The service has heard of it without anybody asking for a synchronisation. */
const SOZINHO = { timeout: 15_000 };

async function sincronizarClientes(page: Page) {
  await sincronizar(page);
  await abrirClientes(page);
}

test('an edit made offline survives a reload and reaches the service once online', async ({
  page,
  context,
  servico,
}) => {
  await entrar(page);
  await abrirClientes(page);
  await clienteNaLista(page, 'Ana Beatriz Moura').waitFor();
  await context.setOffline(true);
  await renomearCliente(page, 'Ana Beatriz Moura', 'Ana Beatriz Moura Sales');
  await context.setOffline(false);
  await page.reload();
  await expect(clienteNaLista(page, 'Ana Beatriz Moura Sales')).toBeVisible();
  await expect.poll(() => servico.armazem.ler(1, 'clientes', 1)?.nome, SOZINHO).toBe('Ana Beatriz Moura Sales');
});

test('two users see each other’s changes after synchronising', async ({ page, browser, baseURL, servico }) => {
  const rafael = await (await browser.newContext({ baseURL })).newPage();
  await entrar(page);
  await entrar(rafael, 'rafael@demo.com.br');
  await renomearCliente(page, 'Bruna Tavares', 'Bruna Tavares Lima');
  await renomearCliente(rafael, 'Caio Lacerda', 'Caio Lacerda Filho');
  const nomes = () => servico.armazem.listar(1, 'clientes').map(({ nome }) => nome);
  await expect.poll(nomes, SOZINHO).toEqual(expect.arrayContaining(['Bruna Tavares Lima', 'Caio Lacerda Filho']));
  await sincronizarClientes(rafael);
  await expect(clienteNaLista(rafael, 'Bruna Tavares Lima')).toBeVisible();
  await sincronizarClientes(page);
  await expect(clienteNaLista(page, 'Caio Lacerda Filho')).toBeVisible();
});
