import { abrirDoMenu, abrirRota, digitar, entrar, expect, test } from './apoio';
import { clienteNaLista, verCliente } from './gestos/clientes';

test('the phone’s results show while the service still searches; its own follow', async ({
  page,
  context,
  servico,
}) => {
  await entrar(page);
  await verCliente(page, 'Ana Beatriz Moura');
  servico.armazem.gravar(1, 'clientes', { nome: 'Anaís Prates', celular: '(31) 99100-2200' });
  servico.falhas.preparar({ caminho: '/busca', tipo: 'demorar', ms: 1500 });
  await abrirDoMenu(page, 'Buscar em todos os modulos');
  const campo = page.getByLabel('Buscar em todos os módulos', { exact: true });
  const resultado = (nome: string | RegExp) => page.getByRole('button', { name: nome });
  await expect(campo).toBeFocused();

  await campo.pressSequentially('ANA');
  await expect(resultado(/^Ana Beatriz Moura Cliente/)).toBeVisible();
  expect(await resultado(/^Anaís Prates/).isVisible()).toBe(false);
  await expect(resultado('Anaís Prates Cliente · (31) 99100-2200')).toBeVisible();
  await expect(resultado(/^Ana Beatriz Moura Cliente/)).toHaveCount(1);

  await context.setOffline(true);
  await campo.fill('girafa');
  await expect(page.getByText('Sem conexão: mostrando só o que já está no aparelho.')).toBeVisible();
  await expect(page.getByText('Nada encontrado para “girafa”.')).toBeVisible();
  await campo.fill('camera');
  await expect(resultado(/^Câmera/).first()).toBeVisible();
  await resultado('Limpar busca').click();
  await expect(page.getByText(/^Procure por cliente/)).toBeVisible();
  await expect(page.getByText(/^Sem conexão/)).toBeHidden();
});

test('a result opens the list of its kind, not the record that was left open there', async ({ page }) => {
  await entrar(page);
  await verCliente(page, 'Caio Lacerda');
  await clienteNaLista(page, 'Caio Lacerda').click();
  await page.getByRole('button', { name: 'Editar cliente' }).waitFor();
  await abrirRota(page, 'Busca');
  await digitar(page, 'Buscar em todos os módulos', 'ana beatriz');
  await page.getByRole('button', { name: /^Ana Beatriz Moura Cliente/ }).click();
  await expect(page.getByRole('heading', { name: 'Clientes', exact: true })).toBeVisible();
  await expect(page.getByText('Editar\ncliente')).toHaveCount(0);
});
