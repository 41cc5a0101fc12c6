import { diaCivilISO, somarDias } from '@/core/datas';
import { abrirDoMenu, botao, digitar, entrar, expect, opcao, responder, test } from './apoio';

test('a double tap without signal issues one receipt; an edit survives the quote editor and reaches the service', async ({
  page,
  context,
  servico,
}) => {
  const emitidos = () => servico.armazem.listar(1, 'recibos').filter(({ valor }) => valor === 123.45);
  await entrar(page);
  await botao(page, /^Clientes, \d/).waitFor();
  await abrirDoMenu(page, 'Recibos');
  await botao(page, /#REC-/).first().waitFor();
  await context.setOffline(true);
  await botao(page, 'Novo recibo').click();
  await botao(page, 'Emitir Recibo').click();
  await responder(page, 'Orçamento obrigatório', 'OK');
  await page.getByLabel('Buscar orçamento').click();
  await botao(page, /^#(?!REC)/)
    .first()
    .click();
  await expect(page.getByText('Total do orçamento')).toBeVisible();
  await digitar(page, 'Valor do pagamento 1', '12345');
  await botao(page, 'Emitir Recibo').dblclick();
  await expect(page.getByRole('heading', { name: /^Recibo #REC-/ })).toBeVisible();

  await botao(page, 'Visualizar PDF').click();
  const documento = page.frameLocator('iframe');
  await expect(documento.getByText('Declaração de Quitação')).toBeVisible();
  await page.getByRole('radio', { name: /Compacto/ }).dblclick();
  await expect(documento.getByText('R E C I B O')).toBeVisible();
  await expect(page.getByText('Gerando documento…')).toBeHidden();
  await botao(page, 'Cancelar').click();

  await botao(page, 'Editar').click();
  await digitar(page, 'Observações', 'Pago na porta');
  await botao(page, 'Voltar').click();
  await responder(page, 'Descartar alterações?', 'Continuar editando');
  await botao(page, 'Editar orçamento').click();
  // The arrow of the screen that still loads gives way to the editor's: a tap between them would be lost.
  await page.getByRole('heading', { name: /^Orçamento n\./ }).waitFor();
  await botao(page, 'Voltar').click();
  await botao(page, 'Remover orçamento').click();
  await botao(page, 'Salvar alterações').click();
  await botao(page, 'WhatsApp').click();
  await responder(page, 'Sincronize primeiro', 'OK');

  await context.setOffline(false);
  await expect.poll(emitidos).toMatchObject([{ observacoes: 'Pago na porta', id_orcamento: null }]);
});

test('a filter that is tapped and taken back at once leaves the list as it was', async ({ page }) => {
  await entrar(page);
  await botao(page, /^Clientes, \d/).waitFor();
  await abrirDoMenu(page, 'Recibos');
  const recibos = botao(page, /#REC-/);
  await recibos.first().waitFor();
  // Faster than the list is read.
  await opcao(page, 'Todos').evaluate(async (todos) => {
    const tocar = (filtro: Element | null) => filtro instanceof HTMLElement && filtro.click();
    tocar(todos.nextElementSibling);
    await new Promise((seguir) => setTimeout(seguir));
    tocar(todos);
  });
  await page.waitForTimeout(500); // until the late answer has come
  await expect(recibos.first()).toBeVisible();
});

test('an expense lowers the balance, and quick changes of period end on the last one', async ({ page, servico }) => {
  servico.armazem.gravar(1, 'lancamentos', {
    tipo: 'receita',
    descricao: 'Antiga',
    valor: 9e6,
    data: somarDias(diaCivilISO(), -130),
  });
  await entrar(page);
  await botao(page, /^Clientes, \d/).waitFor();
  await botao(page, /^Criar/).click();
  await botao(page, 'Novo lançamento').click();
  await digitar(page, 'Valor (R$)', '100000000');
  await digitar(page, 'Descrição', 'Caminhão');
  await botao(page, 'Salvar').click();
  await expect(page.getByText('Caminhão')).toBeVisible();
  await page.getByRole('tab', { name: 'Painel' }).click();
  const saldo = page.getByText('SALDO DO PERÍODO').locator('..');
  await expect(saldo).toContainText('PERÍODO-R$');
  for (const name of ['3M', 'Mês', '6M']) await page.getByRole('radio', { name }).click();
  await expect(saldo).toContainText(/PERÍODOR\$\s8\./);
});
