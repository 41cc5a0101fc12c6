import { readFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import { abrirDoMenu, botao, digitar, entrar, expect, teclar, test } from './apoio';

// Tall enough for whole pages: a press that comes while the page still scrolls to its button is taken for a swipe.
test.use({ viewport: { width: 412, height: 1800 } });

const voltar = (page: Page) => botao(page, 'Voltar').click();

test.beforeEach(async ({ page }) => {
  await entrar(page);
  await abrirDoMenu(page, 'Ferramentas Técnicas');
});

test('a circuit checked on site reaches the client as text, and its data return after a restart', async ({
  page,
  context,
}) => {
  await context.setOffline(true);
  await botao(page, /^Elétrica/).click();
  await botao(page, /^Queda de Tensão/).click();
  await teclar(page.getByLabel('POTÊNCIA TOTAL (W)'), '2000');
  await teclar(page.getByLabel('COMPRIMENTO DO CABO (m)'), '30');
  const resultado = page.getByRole('region', { name: 'Queda de tensão' });
  await expect(resultado).toContainText('4.84');

  const mensagem = page.waitForEvent('download');
  await botao(page, 'Enviar o resultado de Queda de tensão').click();
  const linhas = (await readFile(await (await mensagem).path(), 'utf8')).split('\n');
  expect(linhas).toHaveLength(9);
  expect(linhas.slice(0, 2)).toEqual(['*Queda de tensão*', '4.84 V']);

  const guardados = () => page.evaluate(() => localStorage.getItem('ferr:eletrica-queda'));
  await expect.poll(guardados).toContain('"comprimento":"30"');
  await context.setOffline(false);
  await page.reload();
  await expect(page.getByLabel('POTÊNCIA TOTAL (W)')).toHaveValue('2000');
  await expect(resultado).toContainText('4.84');
});

test('every calculator opens from its category and answers while it is filled in', async ({ page }) => {
  const visitas: [categoria: string, calculadora: string, campos: Record<string, string>, resposta: string][] = [
    ['CFTV / Câmeras', 'Armazenamento em HD', {}, '94'],
    ['CFTV / Câmeras', 'Largura de Banda', {}, '2.5'],
    ['Elétrica', 'Lei de Ohm', { TENSÃO: '12', CORRENTE: '2' }, '24.000'],
    ['Elétrica', 'Dimensionamento de Fio', { 'Corrente de projeto (A)': '20' }, '2,5'],
    ['Elétrica', 'Demanda de Carga', { 'Potência (W)': '6000' }, '720'],
    ['Energia Solar', 'Dimensionamento Solar', { 'Consumo mensal (kWh)': '500' }, '10 un.'],
    [
      'Energia Solar',
      'Cálculo de Payback',
      { 'CUSTO DO SISTEMA (R$)': '25000', 'GERAÇÃO MENSAL ESTIMADA (kWh)': '400' },
      '5',
    ],
    ['Ar Condicionado', 'Cálculo de BTU', { 'Área do ambiente (m²)': '40' }, '7.000'],
    ['Fibra Óptica', 'Orçamento de Perda Óptica', { 'COMPRIMENTO DA FIBRA (km)': '10' }, '4.50'],
    ['Fibra Óptica', 'Distância Máxima do Enlace', {}, '68.57'],
  ];
  for (const [categoria, calculadora, campos, resposta] of visitas) {
    await botao(page, new RegExp(`^${categoria}`)).click();
    await botao(page, new RegExp(`^${calculadora}`)).click();
    for (const [campo, texto] of Object.entries(campos)) await digitar(page, campo, texto);
    await expect(page.getByRole('region').getByText(resposta, { exact: true })).toBeVisible();
    await voltar(page);
    await voltar(page);
  }
});

test('12 kW can be typed in the converter, and is written in full once its field is left', async ({ page }) => {
  await botao(page, /^Ar Condicionado/).click();
  await botao(page, /^Conversor/).click();
  const kw = page.getByLabel('QUILOWATTS');
  const btu = page.getByLabel('BRITISH THERMAL UNIT');
  await teclar(kw, '12');
  await expect(btu).toHaveValue('40944');
  await expect(kw).toHaveValue('12');
  await kw.blur();
  await expect(kw).toHaveValue('12.000');
  await teclar(btu, '9000');
  await expect(kw).toHaveValue('2.638');
});
