import type { Page } from '@playwright/test';
import type { Servico } from '@service/servidor';
import { abrirRota, entrar, expect, responder, sair, test, texto, voltar } from './apoio';
import { renomearCliente, verCliente } from './gestos/clientes';

const BRUNA = 'Bruna Tavares';

/** The way that people find it: the app warns them when they sign out. */
async function verPendencias(page: Page) {
  await sair(page);
  await page.getByRole('button', { name: 'Ver alterações' }).click();
  await expect(page.getByRole('heading', { name: 'Alterações pendentes' })).toBeVisible();
}

/** What the service calls the client whom these people rename. */
function nomeNoServico({ armazem }: Servico) {
  const { id = 0 } = armazem.listar(1, 'clientes').find((cliente) => cliente.nome === BRUNA) ?? {};
  return () => armazem.ler(1, 'clientes', id)?.nome;
}

test('two people rename one client, and the second one decides which name stays', async ({
  page,
  context,
  browser,
  baseURL,
  servico,
}) => {
  const nome = nomeNoServico(servico);
  const rafael = await (await browser.newContext({ baseURL })).newPage();
  await entrar(page);
  await entrar(rafael, 'rafael@demo.com.br');
  await verCliente(page, BRUNA);
  await context.setOffline(true);
  await renomearCliente(page, BRUNA, 'Bruna Tavares Souza');
  await renomearCliente(rafael, BRUNA, 'Bruna T. Lima');
  await expect.poll(nome, { timeout: 15_000 }).toBe('Bruna T. Lima');

  await context.setOffline(false);
  await page.getByRole('button', { name: '1 alteração espera sua decisão' }).click();
  await page.getByRole('button', { name: 'Comparar alterações do cliente' }).click();
  const confirmar = page.getByRole('button', { name: 'Confirmar escolhas e preparar envio' });
  await expect(confirmar).toBeDisabled();
  const escolha = page.getByRole('radiogroup', { name: 'Nome' });
  await expect(escolha.getByRole('radio', { name: 'Usar servidor' })).toContainText('Bruna T. Lima');
  await escolha.getByRole('radio', { name: 'Manter minha alteração' }).click();
  await confirmar.click();
  await expect.poll(nome, { timeout: 15_000 }).toBe('Bruna Tavares Souza');
  await expect(page.getByText('Nada pendente')).toBeVisible();
  await page.getByRole('button', { name: 'Consultar cópia 1' }).click();
  await expect(page.getByText('Nome: Bruna Tavares Souza')).toBeVisible();
  await voltar(page);
  await expect(page.getByText(/sua decisão$/)).toBeHidden();
});

test('a change that should not go yet waits until it is sent again', async ({ page, context, servico }) => {
  const nome = nomeNoServico(servico);
  await entrar(page);
  await verCliente(page, BRUNA);
  await context.setOffline(true);
  await renomearCliente(page, BRUNA, 'Bruna Tavares Souza');
  await verPendencias(page);
  await page.getByRole('button', { name: 'Não enviar a alteração de Cliente' }).click();
  await responder(page, 'Não enviar esta alteração?', 'Não enviar');
  await expect(page.getByText('Falhas de sincronização (1)')).toBeVisible();

  await context.setOffline(false);
  await page.getByRole('button', { name: 'Tentar atualizar' }).click();
  await responder(page, 'Atualização pendente', 'OK');
  expect(nome()).toBe(BRUNA);

  await page.getByRole('button', { name: 'Tentar enviar de novo Cliente' }).click();
  await responder(page, 'Mandar de novo?', 'Mandar de novo');
  await responder(page, 'Na fila de novo', 'Enviar agora');
  await responder(page, 'Sucesso', 'OK');
  expect(nome()).toBe('Bruna Tavares Souza');
  await expect(page.getByText('Nada pendente')).toBeVisible();
});

test('an answer that the phone cannot store does not pass for a synchronisation', async ({ page }) => {
  await entrar(page);
  await abrirRota(page, 'Sync');
  await expect(page.getByText('Dados sincronizados')).toBeVisible();
  // No row can have this id.
  await page.route('**/api/app/sync?*', (pedido) => pedido.fulfill({ json: { notificacoes: [{ id: -1.5 }] } }));
  await page.getByRole('button', { name: 'Tentar atualizar' }).click();
  await expect(texto(page, 'Não foi possível guardar os dados recebidos.')).toBeVisible();
  await expect(page.getByText('Dados sincronizados')).toBeHidden();
});
