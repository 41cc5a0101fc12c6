import { readFileSync } from 'node:fs';
import type { Page, Route } from '@playwright/test';
import { abrirDoMenu, botao, digitar, entrar, expect, responder, sair, saudacao, test, voltarSemSair } from './apoio';

// Tall enough for whole pages: a press that comes while the page still scrolls to its button is taken for a swipe.
test.use({ viewport: { width: 412, height: 1800 } });

async function abrirLista(page: Page) {
  await abrirDoMenu(page, 'Garantias');
  await botao(page, 'Lista local e certificados').click();
  await expect(page.getByRole('heading', { name: 'Garantias', exact: true })).toBeVisible();
}

test('a warranty registered without signal reaches the service once; then it has a certificate and can be claimed', async ({
  page,
  context,
  servico,
}) => {
  const noServico = (tabela: string) => servico.armazem.listar(1, tabela);
  const antes = noServico('garantias').length;
  await entrar(page);
  await abrirLista(page);
  await expect(page.getByText('5 garantias')).toBeVisible();

  await context.setOffline(true);
  await botao(page, 'Registrar garantia').click();
  await botao(page, /ORC-0022/).click();
  await page.getByRole('switch').first().click();
  await page
    .getByLabel(/^Meses de garantia/)
    .first()
    .fill('24');
  await botao(page, /^Arquivar/).click();
  await voltarSemSair(page);
  await responder(page, 'Descartar alterações?', 'Continuar editando');
  await botao(page, 'Confirmar').click();
  await expect(page.getByText('Garantia registrada!')).toBeVisible();
  await botao(page, 'OK').click();
  await botao(page, /^Laticínios/).click();
  await expect(botao(page, 'Certificado')).toBeDisabled();
  await expect(botao(page, 'Acionar')).toBeDisabled();

  await context.setOffline(false);
  // The open page notices that the warranty has arrived.
  const [arquivo] = await Promise.all([page.waitForEvent('download'), botao(page, 'Certificado').click()]);
  expect(arquivo.suggestedFilename()).toMatch(/^Garantia_Latic_nios_Vale_Verde_S_A__\d+/);
  expect(noServico('garantias')).toHaveLength(antes + 1);
  const nova = noServico('garantias').at(-1);
  expect(readFileSync(await arquivo.path(), 'utf8')).toContain(`Nº 00000${nova?.id}`);
  const itens = noServico('garantia_itens').filter(({ garantia_id }) => garantia_id === nova?.id);
  expect(itens.map(({ tem_garantia }) => tem_garantia)).toEqual([false, true, true, true]);
  expect(Number.parseInt(String(nova?.data_fim), 10)).toBe(Number.parseInt(String(nova?.data_inicio), 10) + 2);

  const ordens = noServico('os').length;
  await botao(page, 'Acionar').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Confirmar' }).click();
  await expect(page.getByText(/^OS .* criada com sucesso\.$/)).toBeVisible();
  await botao(page, 'OK').click();
  await page.getByRole('radio', { name: 'Acionadas' }).click();
  await expect(page.getByText('2 garantias')).toBeVisible();
  expect(noServico('os')).toHaveLength(ordens + 1);
  expect(noServico('garantias').at(-1)).toMatchObject({ status: 'acionada', id_os: noServico('os').at(-1)?.id });
});

test('a refused registration says why and stays open', async ({ page, servico }) => {
  await entrar(page);
  await abrirLista(page);
  servico.falhas.preparar({
    caminho: '/garantias',
    tipo: 'recusar',
    status: 422,
    corpo: { message: 'O orçamento foi excluído por outra pessoa.' },
  });
  await botao(page, 'Registrar garantia').click();
  await botao(page, /ORC-0027/).click();
  await botao(page, 'Confirmar').click();
  await expect(page.getByText('Informe a data prevista para a OS.')).toBeVisible();
  await botao(page, 'OK').click();
  await digitar(page, 'Data prevista da OS *', '15/03/2031');
  await botao(page, 'Confirmar').click();
  await expect(page.getByText('O orçamento foi excluído por outra pessoa.')).toBeVisible();
  await botao(page, 'OK').click();
  await botao(page, 'Confirmar').click();
  await expect(page.getByText(/^Garantia registrada e OS .* criada com sucesso!$/)).toBeVisible();
  expect(servico.armazem.listar(1, 'os').at(-1)).toMatchObject({
    status: 'agendada',
    data_prevista: '2031-03-15',
    orcamento_id: 4,
  });

  // The next job has a date of its own.
  await botao(page, 'OK').click();
  await botao(page, 'Registrar garantia').click();
  await botao(page, /ORC-0022/).click();
  await expect(page.getByLabel('Data prevista da OS *')).toHaveValue('');
});

test('the central narrows the warranties down and remembers who was reminded', async ({ page, context }) => {
  await context.route('https://wa.me/**', (rota) => rota.fulfill({ body: 'WhatsApp' }));
  await entrar(page);
  await abrirDoMenu(page, 'Garantias');
  await botao(page, /^Vencidas: 3/).click();
  await page.getByRole('radio', { name: /^Equipamento/ }).click();
  await expect(page.getByText(/^Venceu há \d+ dias$/)).toBeVisible();
  await expect(page.getByText('Gilberto Amorim')).toBeHidden();
  const [conversa] = await Promise.all([page.waitForEvent('popup'), botao(page, /^Avisar Ana Beatriz/).click()]);
  expect(conversa.url()).toMatch(/^https:\/\/wa\.me\/5531\d{9}\?text=Ol%C3%A1%2C%20Ana/);
  await expect(page.getByText(/^Avisado em \d\d\/\d\d$/)).toBeVisible();
  await page.getByRole('checkbox', { name: '✓ Ocultar já avisados 1' }).click();
  await expect(page.getByText('Nenhuma garantia nesses filtros')).toBeVisible();

  await botao(page, 'Lista local e certificados').click();
  await sair(page);
  await botao(page, 'Entrar na plataforma').waitFor();
  await entrar(page);
  await abrirDoMenu(page, 'Garantias');
  await expect(page.getByText(/^Avisado em/)).toBeVisible();

  await botao(page, 'Lista local e certificados').click();
  await context.setOffline(true);
  await abrirDoMenu(page, 'Garantias');
  await expect(page.getByText('Não foi possível carregar a Central agora. Verifique a conexão.')).toBeVisible();
  await botao(page, 'Abrir lista local (offline)').click();
  await expect(page.getByText('5 garantias')).toBeVisible();
});

test('whoever may not see the central is led to the list of the phone', async ({ page, servico }) => {
  await entrar(page);
  servico.falhas.preparar({ caminho: '/garantias/central', tipo: 'recusar', status: 403, vezes: 9 });
  await abrirDoMenu(page, 'Garantias');
  await expect(page.getByText('Indisponível')).toBeVisible();
  await expect(botao(page, 'Tentar de novo')).toBeHidden();
  await botao(page, 'Abrir lista local').click();
  await expect(page.getByText('5 garantias')).toBeVisible();
});

test('equipment is registered at a client, changed as a whole and removed', async ({ page, servico }) => {
  const ultimo = () => servico.armazem.listar(1, 'equipamentos_instalados').at(-1);
  await entrar(page);
  await abrirDoMenu(page, 'Clientes');
  await botao(page, /Antônio Carlos/)
    .first()
    .click();
  await botao(page, '+ Adicionar').click();
  await botao(page, '+ Registrar equipamento').click();
  await expect(page.getByText('Informe o modelo do equipamento.')).toBeVisible();
  await botao(page, 'OK').click();
  await digitar(page, 'Modelo *', ' Central de alarme ');
  await page.getByRole('radio', { name: 'Alarme' }).click();
  await digitar(page, 'Fabricante', 'Sentinela');
  await digitar(page, 'Garantia até', '31/12/90');
  await botao(page, '+ Registrar equipamento').click();
  await expect(page.getByText('Confira a data da garantia.')).toBeVisible();
  await botao(page, 'OK').click();
  await digitar(page, 'Garantia até', '31/12/2090');
  for (const errada of ['31/02/2025', '2024-05-10']) {
    await digitar(page, 'Data de Instalação', errada);
    await expect(page.getByText('Data inválida')).toBeVisible();
    await botao(page, '+ Registrar equipamento').click();
    await expect(page.getByText('Confira a data de instalação.')).toBeVisible();
    await botao(page, 'OK').click();
  }
  await digitar(page, 'Data de Instalação', '');
  await digitar(page, 'ID da OS', '999');
  await botao(page, '+ Registrar equipamento').click();
  await expect(page.getByText('Esta OS não existe.')).toBeVisible();
  await botao(page, 'OK').click();
  await digitar(page, 'ID da OS', '');
  // Whoever does not wait for the answer finds the record on the client's page all the same.
  const retido = new Promise<Route>((reter) => page.route('**/equipamentos', reter, { times: 1 }));
  await botao(page, '+ Registrar equipamento').click();
  const envio = await retido;
  await botao(page, 'Voltar').last().click();
  await envio.continue();
  await expect(page.getByText('Garantia até 31/12/2090')).toBeVisible();
  expect(ultimo()).toMatchObject({ id_cliente: 2, modelo: 'Central de alarme', tipo: 'alarme', id_os: null });

  await botao(page, /^Central de alarme/).click();
  await digitar(page, 'Fabricante', '');
  await botao(page, 'Salvar alterações').click();
  // Until the page has read again it shows the maker, and a click on a line that goes away is lost.
  await expect(botao(page, 'Central de alarme, Ativo')).toBeVisible();
  await expect(page.getByText('1 equipamento ativo')).toBeVisible();
  expect(ultimo()).toMatchObject({ fabricante: null, garantia_ate: '2090-12-31' });

  await botao(page, /^Central de alarme/).click();
  await botao(page, 'Remover').click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Remover' }).click();
  await expect(page.getByText('Sem equipamentos cadastrados')).toBeVisible();
  expect(ultimo()?.status).toBe('removido');
});

test('the browser’s back closes what lies over a page first, then leads to the page before', async ({ page }) => {
  await entrar(page);
  await abrirLista(page);
  await botao(page, /^Dalva Rezende/).click();
  await page.getByRole('dialog').waitFor();
  await voltarSemSair(page);
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(page.getByText('5 garantias')).toBeVisible();
  await voltarSemSair(page);
  await expect(page.getByRole('heading', { name: 'Central de garantias' })).toBeVisible();
  await voltarSemSair(page);
  await expect(saudacao(page)).toBeVisible();
});
