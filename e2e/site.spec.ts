import { lerSite } from '@service/features/site/site';
import { abrirDoMenu, abrirRota, botao, digitar, entrar, expect, responder, sair, test } from './apoio';

test('an owner takes the site down, publishes it, and edits it', async ({ page, servico }) => {
  await entrar(page);
  await abrirDoMenu(page, 'Meu Site');
  await botao(page, 'Tirar do ar').click();
  await responder(page, 'Confirmar', 'Confirmar');
  await expect(page.getByText('Seu site está offline')).toBeVisible();
  await botao(page, 'Publicar site').click();
  await expect(page.getByText('Seu site está no ar')).toBeVisible();

  await digitar(page, 'Endereço do site', 'Sã!o');
  await botao(page, 'Salvar Endereço do site').click();
  await expect(page.getByText('O endereço precisa ter pelo menos 3 letras.')).toBeVisible();
  await responder(page, 'Não foi possível', 'OK');

  await botao(page, 'Editar site').click();
  await page.frameLocator('iframe').getByLabel('Modo manutenção').click();
  await expect.poll(() => lerSite(servico.armazem, 1).manutencao).toBe(true);
  await botao(page, 'Voltar ao Meu Site').click();

  await botao(page, /^Páginas/).click();
  await botao(page, /^Termos de uso/).click();
  await expect(page.getByText('Texto de modelo, ainda não revisado.')).toBeVisible();
  await botao(page, 'Publicar').click();
  await expect(botao(page, /Termos de uso.*não revisada.*\/p\/2/)).toBeVisible();
});

test('an order becomes a draft quote, and no customer outlasts the account', async ({ page }) => {
  const guardado = () => page.evaluate(() => JSON.stringify(localStorage));
  await entrar(page);
  await abrirDoMenu(page, 'Meu Site');
  await botao(page, /Ver o que o cliente pediu/).click();
  await botao(page, /^Denise/).click();
  await botao(page, 'Criar orçamento').click();
  await responder(page, 'Criar orçamento', 'Criar');
  await responder(page, 'Orçamento criado', 'OK');
  await botao(page, /^Denise/).click();
  await botao(page, /^Abrir orçamento ORC-/).click();
  await expect(page.getByRole('heading', { name: /^Orçamento n\. ORC-/ })).toBeVisible();
  await expect(botao(page, /^Materiais \/ Produtos \([1-9]/)).toBeVisible();
  await botao(page, 'Voltar').click();
  await expect(botao(page, /^Denise/)).toBeVisible();

  expect(await guardado()).toContain('Mercearia Boa Vista');
  await abrirRota(page, 'Home');
  await sair(page);
  await expect.poll(guardado).not.toContain('Mercearia Boa Vista');
});
