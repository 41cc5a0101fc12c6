import type { Page } from '@playwright/test';
import { SENHA_DEMO } from '../service/demo';
import { expect, test } from './apoio';

async function entrar(page: Page, email: string) {
  await page.goto('/');
  await page.getByLabel('E-mail').fill(email);
  await page.getByLabel('Senha').fill(SENHA_DEMO);
  await page.getByRole('button', { name: 'Entrar' }).click();
  await expect(page.getByText('Ana Beatriz Moura')).toBeVisible();
}

async function renomear(page: Page, de: string, para: string) {
  await page.getByText(de).click();
  await page.getByLabel('Nome').fill(para);
  await page.getByRole('button', { name: 'Salvar' }).click();
  await expect(page.getByText(para)).toBeVisible();
}

const sincronizar = (page: Page) => page.getByRole('button', { name: 'Sincronizar' }).click();

test('an edit made offline survives a reload and reaches the service once online', async ({
  page,
  context,
  servico,
}) => {
  await entrar(page, 'marina@demo.com.br');
  await context.setOffline(true);
  await renomear(page, 'Ana Beatriz Moura', 'Ana Beatriz Moura Sales');
  await sincronizar(page);
  await expect(page.getByRole('status')).not.toBeEmpty();
  await context.setOffline(false);
  await page.reload();
  await expect(page.getByText('Ana Beatriz Moura Sales')).toBeVisible();
  await sincronizar(page);
  await expect(page.getByRole('status')).toHaveText('Tudo em dia');
  expect(servico.armazem.ler(1, 'clientes', 1)?.nome).toBe('Ana Beatriz Moura Sales');
});

test('two users see each other’s changes after synchronising', async ({ page, browser, baseURL }) => {
  const outro = await (await browser.newContext({ baseURL })).newPage();
  await entrar(page, 'marina@demo.com.br');
  await entrar(outro, 'rafael@demo.com.br');
  await renomear(page, 'Bruna Tavares', 'Bruna Tavares Lima');
  await renomear(outro, 'Caio Lacerda', 'Caio Lacerda Filho');
  await sincronizar(page);
  await sincronizar(outro);
  await expect(outro.getByText('Bruna Tavares Lima')).toBeVisible();
  await sincronizar(page);
  await expect(page.getByText('Caio Lacerda Filho')).toBeVisible();
});
