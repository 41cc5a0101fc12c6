import { readFile } from 'node:fs/promises';
import type { Page, Response, Route } from '@playwright/test';
import type { Desenho } from '@/engenharia/desenho';
import { abrirDoMenu, botao, digitar, entrar, expect, responder, test } from './apoio';

const CASA = /^Residência Moura/;
const PONTO = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk2H7oPwAE4gJ5rJ6HEAAAAABJRU5ErkJggg==',
  'base64',
);

const editorDe = (page: Page) => page.frameLocator('iframe');
const noEditor = (page: Page, nome: string | RegExp) =>
  editorDe(page).getByRole('button', { name: nome, exact: typeof nome === 'string' });
const daPagina = <T>(page: Page, expressao: string) =>
  editorDe(page)
    .locator('body')
    .evaluate((_, texto) => new Function(`return ${texto}`)() as T, expressao);

async function abrirProjetos(page: Page) {
  await entrar(page);
  await botao(page, /^Clientes, \d/).waitFor();
  await abrirDoMenu(page, /^Projetos/);
  await botao(page, CASA).waitFor();
}

test('a start neither brings nor asks for the editor, which is read from the phone when a project opens', async ({
  page,
  context,
}) => {
  await abrirProjetos(page);
  const respostas: Response[] = [];
  page.on('response', (resposta) => respostas.push(resposta));
  await page.reload();
  await botao(page, CASA).waitFor();
  const arquivos = respostas.filter((resposta) => /\.(js|txt)$/.test(resposta.url()));
  const recebido = (await Promise.all(arquivos.map((resposta) => resposta.text()))).join();
  expect(recebido).toContain('Criar e abrir editor');
  // One of the editor's buttons, and a text of the size of the 3D library.
  expect(recebido.includes('Desenhar c')).toBe(false);
  expect(recebido.split(/[^\w+/]+/).some((texto) => texto.length > 100_000)).toBe(false);

  await context.setOffline(true);
  await botao(page, '+ Novo').click();
  await digitar(page, 'Nome do projeto *', 'Galpão');
  await botao(page, 'Criar e abrir editor →').click();
  await expect(noEditor(page, 'Desenhar cômodo')).toBeVisible();
});

test('drawn without signal and left unsaved, a project comes back, reaches the service, and returns from the trash', async ({
  page,
  context,
  servico,
}) => {
  const nome = 'Casa </script> $& __EDITOR_ST__';
  const noServico = () => servico.armazem.listar(1, 'projetos_2d').filter((projeto) => projeto.nome === nome);
  await abrirProjetos(page);
  await context.setOffline(true);
  await botao(page, '+ Novo').click();
  await botao(page, 'Criar e abrir editor →').click();
  await responder(page, 'Nome obrigatório', 'OK');
  await digitar(page, 'Nome do projeto *', nome);
  await digitar(page, 'Buscar cliente', 'dalva');
  await botao(page, 'Dalva Rezende').click();
  await botao(page, 'Criar e abrir editor →').click();

  await noEditor(page, 'Desenhar cômodo').click();
  await editorDe(page).getByLabel('Largura (m)').fill('4');
  await editorDe(page).getByLabel('Compr. (m)').fill('3');
  await editorDe(page).getByLabel('Compr. (m)').blur();
  await noEditor(page, 'Criar').click();
  await noEditor(page, 'Pôr porta').waitFor();
  await botao(page, 'Voltar').click();

  await botao(page, /^Casa .*Dalva Rezende.*Aguardando sync/).click();
  await expect(noEditor(page, /Editar projeto/)).toBeVisible();
  expect(await daPagina(page, '[PARTIDA.nome, ST.andares[0].paredes.length]')).toEqual([nome, 4]);
  // The signal comes back while an attempt without it still fails.
  const retida = new Promise<Route>((reter) => page.route('**/app/projetos', reter, { times: 1 }));
  await botao(page, 'Voltar').click();
  await botao(page, 'Lixeira de projetos').click();
  await expect(page.getByText('Sem conexão: a lixeira fica no servidor.')).toBeVisible();
  await botao(page, 'Fechar').last().click();

  await page.evaluate(() => {
    // Behind another page, what waits for a pause is sent at once.
    for (const visivel of ['hidden', 'visible']) {
      Object.defineProperty(document, 'visibilityState', { value: visivel, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }
  });
  const tentativa = await retida;
  await context.setOffline(false);
  await page.waitForFunction(() => navigator.onLine);
  await tentativa.abort();
  await expect(page.getByText('Aguardando sync')).toBeHidden({ timeout: 30_000 });
  expect(noServico().map(({ dados }) => (dados as Desenho).andares[0]?.paredes.length)).toEqual([4]);
  const aCaminho = page.getByText('O projeto excluído está a caminho da lixeira…').waitFor();
  await page.route('**/delete', (rota) => aCaminho.then(() => rota.continue()));
  await botao(page, `Excluir ${nome}`).click();
  await responder(page, 'Excluir projeto?', 'Excluir');
  await botao(page, 'Lixeira de projetos').click();
  await expect(page.getByText('Dalva Rezende · restam 30 dias')).toBeVisible();
  expect(noServico()).toEqual([]);
  await botao(page, /^Restaurar/).click();
  await expect(page.getByText('A lixeira está vazia.')).toBeVisible();
  await botao(page, 'Fechar').last().click();
  await expect(botao(page, /^Casa .*Dalva Rezende/)).toBeVisible();
});

test('a photo taken without signal waits and then uploads; the materials become a quote that leads back', async ({
  page,
  context,
  servico,
}) => {
  await abrirProjetos(page);
  await botao(page, CASA).click();
  await noEditor(page, /Editar projeto/).waitFor();
  await context.setOffline(true);
  const camera = await daPagina<{ x: number; y: number }>(
    page,
    "paraTela(ST.andares[0].equipamentos.find((e) => e.nome === 'CAM 1'))",
  );
  const quadro = await page.locator('iframe').boundingBox();
  await page.mouse.click((quadro?.x ?? 0) + camera.x, (quadro?.y ?? 0) + camera.y);
  await noEditor(page, 'Detalhes').click();
  await noEditor(page, 'Fotos').click();
  await expect(page.getByText('Nenhuma foto ainda.')).toBeVisible();
  await page.getByRole('radio', { name: 'Antes' }).click();
  const escolha = page.waitForEvent('filechooser');
  await botao(page, 'Galeria').click();
  await (await escolha).setFiles({ name: 'poste.png', mimeType: 'image/png', buffer: PONTO });
  await expect(page.getByText('⏳ Enviando')).toBeVisible();
  await context.setOffline(false);
  await expect(page.getByText('⏳ Enviando')).toBeHidden({ timeout: 30_000 });
  expect(servico.armazem.listar(1, 'projeto_equip_fotos')).toMatchObject([{ tipo: 'antes' }]);
  expect(await daPagina(page, 'Object.keys(EQUIP_COM_FOTO).length')).toBe(1);
  await botao(page, 'Fechar').last().click();

  await noEditor(page, 'Lista de materiais').click();
  await noEditor(page, 'Gerar orçamento com estes itens').click();
  await responder(page, 'Gerar orçamento?', 'Gerar');
  await expect(page.getByText(/^Câmera bullet 2 MP/).last()).toBeVisible();
  await botao(page, /^Salvar/)
    .first()
    .click();
  await botao(page, /Orçamento do projeto Residência Moura/).click();
  await expect(page.getByRole('heading', { name: CASA })).toBeVisible();
  await botao(page, 'Voltar').click();
  await expect(botao(page, /Orçamento do projeto/)).toBeVisible();
  await botao(page, 'Voltar').click();
  await expect(page.getByRole('heading', { name: 'Orçamentos' })).toBeVisible();
  await abrirDoMenu(page, /^Projetos/);
  await expect(page.getByRole('heading', { name: 'Projetos 2D' })).toBeVisible();
});

async function editarCasa(page: Page) {
  await abrirProjetos(page);
  await botao(page, CASA).click();
  await noEditor(page, /Editar projeto/).click();
  return async (acao: string) => {
    await noEditor(page, 'Mais ações').click();
    await noEditor(page, new RegExp(`^${acao}`)).click();
  };
}

test('without signal, the list opens the 3D view, and the report and the plan leave as files', async ({
  page,
  context,
}) => {
  await abrirProjetos(page);
  await context.setOffline(true);
  await botao(page, /^Visão 3D de Residência Moura/).click();
  await expect(editorDe(page).locator('#d-vista')).toHaveValue('iso', { timeout: 60_000 });
  await expect(editorDe(page).locator('#td-loading')).toBeHidden();
  expect(await page.locator('iframe').boundingBox()).toMatchObject({ x: 0 });
  // The plan was never seen yet: an object's properties show it, and leave it whole.
  for (const nome of ['Modelo', 'CFTV', 'Propriedades de CAM 1']) await noEditor(page, nome).click();
  await editorDe(page).locator('#sh-props .sh-x').click();
  const larguraDaCasa = () => daPagina<number>(page, 'paraTela({ x: 1100, y: 0 }).x - paraTela({ x: 0, y: 0 }).x');
  await expect.poll(larguraDaCasa).toBeGreaterThan(250);
  for (const [toques, trecho] of [
    [[/^Exportar PDF/, 'Gerar PDF'], /Ana Beatriz Moura.*data:image\/png.*Chuveiro social/s],
    [[/^Planta em DXF/], /PAREDES.*Cozinha.*EOF/s],
  ] as const) {
    const arquivo = page.waitForEvent('download');
    for (const nome of ['Mais ações', ...toques]) await noEditor(page, nome).click();
    expect(await readFile(await (await arquivo).path(), 'utf8')).toMatch(trecho);
  }
});

test("what was typed into an equipment's record outlives its sheet, and is saved once", async ({ page, servico }) => {
  const acao = await editarCasa(page);
  await acao('Fichas dos equipamentos');
  const serie = editorDe(page).getByLabel('Número de série');
  const fechar = editorDe(page).locator('#sh-ficha').getByRole('button', { name: 'Fechar' });
  await noEditor(page, /^CAM 1/).click();
  await serie.fill('SN-77');
  await fechar.click();
  await noEditor(page, /^CAM 1/).click();
  await expect(serie).toHaveValue('SN-77');
  await noEditor(page, 'Salvar ficha').dblclick();
  await expect(noEditor(page, /^CAM 1.*SN-77/)).toBeVisible();
  const gravadas = () => servico.armazem.listar(1, 'equipamentos_instalados').filter((e) => e.numero_serie === 'SN-77');
  await expect.poll(() => gravadas().length, { timeout: 30_000 }).toBe(1);

  // A colleague's correction arrives while a note still waits in the closed sheet.
  await noEditor(page, /^CAM 1/).click();
  await editorDe(page).getByLabel('Observações').fill('Trocar o conector');
  await fechar.click();
  for (const ficha of gravadas())
    servico.armazem.gravar(1, 'equipamentos_instalados', { ...ficha, numero_serie: 'SN-78' });
  const chegou = page.waitForResponse(/\/sync\?/);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await chegou;
  await expect(async () => {
    await noEditor(page, /^CAM 1/).click();
    const digitada = await editorDe(page).getByLabel('Observações').inputValue();
    const corrigida = await serie.inputValue();
    await fechar.click();
    expect([digitada, corrigida]).toEqual(['Trocar o conector', 'SN-78']);
  }).toPass({ timeout: 20_000 });
});

test('a technical version freezes plan and memorials, once for each revision', async ({ page, servico }) => {
  const acao = await editarCasa(page);
  await acao('Versões técnicas');
  await noEditor(page, 'Emitir versão').click();
  await noEditor(page, 'PDF da versão 1').waitFor();
  expect(servico.armazem.listar(1, 'projeto_versoes')).toMatchObject([
    { html: expect.stringMatching(/data:image\/png.*Memorial de cálculo/s) },
  ]);
  await noEditor(page, 'Emitir versão').click();
  await expect(editorDe(page).getByText('Este desenho já foi emitido como versão 1.')).toBeVisible();

  // An evening here is the next day in Greenwich.
  const [versao] = servico.armazem.listar(1, 'projeto_versoes');
  servico.armazem.gravar(1, 'projeto_versoes', { ...versao, criado_em: '2026-03-02T01:30:00.000Z' });
  await acao('Versões técnicas');
  await expect(editorDe(page).getByText('Marina Duarte · 01/03/2026')).toBeVisible();
});

test('the assistant suggests, draws from a request and from a photo, and says when there is no signal', async ({
  page,
  context,
}) => {
  const acao = await editarCasa(page);
  const quantos = (lista: string) => daPagina<number>(page, `ST.andares[0].${lista}.length`);
  const equipamentos = await quantos('equipamentos');
  await acao('Otimizar as câmeras');
  await botao(page, /^Aplicar/)
    .first()
    .click();
  await expect.poll(() => quantos('equipamentos')).toBe(equipamentos + 1);
  await botao(page, 'Fechar').last().click();

  await acao('Desenhar por pedido');
  await editorDe(page).getByLabel('O que desenhar').fill('garagem 4x3 com porta');
  await context.setOffline(true);
  await noEditor(page, 'Desenhar').click();
  await expect(editorDe(page).getByText('Sem conexão: a Ivrena precisa de internet.')).toBeVisible();
  await context.setOffline(false);
  await editorDe(page).getByLabel('O que desenhar').click(); // without it, the next click may count as a double tap
  await noEditor(page, 'Desenhar').click();
  await expect.poll(() => quantos('paredes')).toBe(13);

  await acao('Importar planta por foto');
  const escolha = page.waitForEvent('filechooser');
  await responder(page, 'Importar Planta por Foto', 'Galeria');
  await (await escolha).setFiles({ name: 'planta.png', mimeType: 'image/png', buffer: PONTO });
  await expect.poll(() => quantos('paredes')).toBe(8);
  for (const paredes of [13, 9]) {
    await noEditor(page, 'Desfazer').click();
    expect(await quantos('paredes')).toBe(paredes);
  }
});
