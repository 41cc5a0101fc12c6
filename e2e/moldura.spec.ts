import { SENHA_DEMO, semearDemo, USUARIOS_DEMO } from '@service/demo';
import { criarServico } from '@service/servidor';
import { expect, test } from './apoio';

test.use({ viewport: { width: 1440, height: 900 } });

test('a wide window shows a phone: one click signs in, and the wheel, "back" and a reload work', async ({ page }) => {
  const moldura = { senha: SENHA_DEMO, usuarios: USUARIOS_DEMO };
  const servico = await criarServico({ semear: semearDemo, web: process.env.PASTA_WEB, moldura });
  try {
    await page.goto(servico.endereco);
    const app = page.frameLocator('iframe');
    await app.getByRole('button', { name: 'Entrar na plataforma' }).waitFor();
    await page.getByRole('button', { name: /Marina Duarte/ }).click();
    await app.getByRole('tab', { name: 'Menu' }).click();
    await app.getByRole('button', { name: 'Clientes', exact: true }).last().click();
    const lista = app.getByRole('heading', { name: 'Clientes', exact: true });
    await expect(lista).toBeVisible();
    await page.reload();
    await expect(lista).toBeVisible();

    const ordem = app.getByRole('button', { name: 'Nome A→Z' });
    await expect(ordem).not.toBeInViewport({ ratio: 1 });
    await app.getByText(/^\d+ Total$/).hover();
    await page.mouse.wheel(0, 400);
    await expect(ordem).toBeInViewport({ ratio: 1 });

    await ordem.click();
    await expect(app.getByRole('dialog')).toBeVisible();
    await page.evaluate(() => history.back());
    await expect(app.getByRole('dialog')).toBeHidden();
    await expect(lista).toBeVisible();
    await page.evaluate(() => history.back());
    await expect(lista).toBeHidden();
    await expect(app.getByRole('tab', { name: 'Início' })).toBeVisible();
  } finally {
    await servico.fechar();
  }
});
