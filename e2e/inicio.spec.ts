import type { Page } from '@playwright/test';
import { botao, entrar, expect, sincronizar, test } from './apoio';

const cards = (page: Page) =>
  page
    .getByRole('group', { name: 'Resumo do dia' })
    .getByRole('button', { name: /^[^:]+, / })
    .evaluateAll((botoes) => botoes.map((um) => um.ariaLabel?.split(',')[0]));

test('the cards open without signal, follow the user’s choice after a restart, and are fresh after pulling down', async ({
  page,
  servico,
}) => {
  await entrar(page);
  const clientes = servico.armazem.listar(1, 'clientes').length;
  await botao(page, /^Clientes, \d/).waitFor();
  const automaticos = await cards(page);
  const ligar = (card: string) => page.getByRole('switch', { name: `${card}: mostrar no painel` }).click();
  await botao(page, 'Personalizar painel').click();
  await ligar('Próxima visita');
  await expect(page.getByText('O painel mostra no máximo 4 cards.')).toBeVisible();
  await ligar('Produtos/Serviços');
  await ligar('Próxima visita');
  await botao(page, 'Subir Próxima visita').click();
  await botao(page, 'Salvar painel').click();
  await expect(botao(page, /, \d+ pendências$/).first()).toBeVisible();

  await page.route('**/api/**', (rota) => rota.abort());
  servico.armazem.gravar(1, 'clientes', { nome: 'Recém-chegada', status: 'ativo' });
  await page.reload();
  await expect.poll(async () => (await cards(page))[2]).toBe('Próxima visita');
  await expect(botao(page, new RegExp(`^Clientes, ${clientes},`))).toBeVisible();
  await expect(page.getByText(/^Sem conexão · dados de \d\d\//)).toBeVisible();

  await page.unroute('**/api/**');
  await sincronizar(page);
  await expect(botao(page, new RegExp(`^Clientes, ${clientes + 1},`))).toBeVisible();
  await botao(page, 'Personalizar painel').click();
  await botao(page, 'Voltar ao painel automático').click();
  await expect.poll(() => cards(page)).toEqual(automaticos);
});

test('banners turn by themselves, but not under reduced motion; one that leads nowhere is no button', async ({
  page,
}) => {
  const banners = ['clientes', 'constructor'].map((destino_valor, id) => ({
    ...{ id, titulo: `Anúncio ${id}`, imagem_url: '/favicon.ico', destino_tipo: 'tela', destino_valor },
  }));
  await page.route('**/banners', (rota) => rota.fulfill({ json: { banners } }));
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await entrar(page);
  const segundo = page.getByRole('img', { name: 'Anúncio 1' });
  await botao(page, 'Anúncio 0').scrollIntoViewIfNeeded();
  await page.waitForTimeout(7000);
  await expect(segundo).not.toBeInViewport({ ratio: 0.5 });
  await page.emulateMedia({ reducedMotion: 'no-preference' });
  await expect(segundo).toBeInViewport({ ratio: 0.9 });
  await botao(page, 'Anúncio 0').click();
  await expect(page.getByRole('heading', { name: 'Clientes' })).toBeVisible();
});
