import type { Page } from '@playwright/test';
import { entrar, expect, renomearCliente, test } from './apoio';

async function sincronizar(page: Page) {
  await page.getByRole('button', { name: 'Sincronizar' }).click();
  await expect(page.getByRole('status')).not.toBeEmpty();
}

test('an edit made offline survives a reload and reaches the service once online', async ({
  page,
  context,
  servico,
}) => {
  await entrar(page);
  await sincronizar(page);
  await context.setOffline(true);
  await renomearCliente(page, 'Ana Beatriz Moura', 'Ana Beatriz Moura Sales');
  await sincronizar(page);
  await context.setOffline(false);
  await page.reload();
  await expect(page.getByText('Ana Beatriz Moura Sales')).toBeVisible();
  await sincronizar(page);
  await expect(page.getByRole('status')).toHaveText('Tudo em dia');
  expect(servico.armazem.ler(1, 'clientes', 1)?.nome).toBe('Ana Beatriz Moura Sales');
});

test('two users see each other’s changes after synchronising', async ({ page, browser, baseURL }) => {
  const outro = await (await browser.newContext({ baseURL })).newPage();
  await entrar(page);
  await entrar(outro, 'rafael@demo.com.br');
  await sincronizar(page);
  await sincronizar(outro);
  await renomearCliente(page, 'Bruna Tavares', 'Bruna Tavares Lima');
  await renomearCliente(outro, 'Caio Lacerda', 'Caio Lacerda Filho');
  await sincronizar(page);
  await sincronizar(outro);
  await expect(outro.getByText('Bruna Tavares Lima')).toBeVisible();
  await sincronizar(page);
  await expect(page.getByText('Caio Lacerda Filho')).toBeVisible();
});
