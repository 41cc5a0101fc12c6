import { casaDeExemplo } from '@editor/casaDeExemplo';
import { calcularInstalacao } from '@editor/eletrica/calculo';
import { casaEmDxf } from '@editor/importar/casaEmDxf';
import { expect, type Page } from '@playwright/test';
import { PdfProjeto } from '@/engenharia/documentos/pdfProjeto';
import { botao, digitar } from './apoio';
import { abrirEditor, test } from './gestos/editor';

test.use({ viewport: { width: 360, height: 700 }, hasTouch: true });

async function acao(page: Page, nome: string) {
  await page.evaluate('openMais()');
  await page.locator('#sh-mais').getByRole('button', { name: nome }).first().tap();
}

test('a shower, a board and a conduit give a sized circuit, in the load table, the memorial and the PDF', async ({
  page,
}) => {
  const editor = await abrirEditor(page, { desenho: casaDeExemplo() });
  await editor.usar('Cabos', 'Eletroduto');
  await editor.tocar(406.5, 740);
  await editor.tocar(721.5, 370);
  await editor.usar('Selecionar');
  await editor.tocar(721.5, 370);
  await botao(page, 'Editar').tap();
  await digitar(page, 'Potência (W)', '5.400');
  await page.getByLabel('Potência (W)').blur();
  await botao(page, 'Novo circuito').tap();
  await acao(page, 'Quadro de cargas');
  await expect(page.getByText('3 pontos sem circuito.')).toBeVisible();
  const chuveiro = page.locator('.qc-tab tr', { hasText: '5.400 W' });
  await expect(chuveiro).toContainText(/4 mm²2P C25.*F\+F\+T 220 V.*6,8 m\d/);

  await acao(page, 'Memoriais');
  const fornecimento = page.getByRole('textbox', { name: 'Fornecimento' });
  await fornecimento.fill('Padrão existente.');
  await fornecimento.blur();
  await expect(page.getByText('Desatualizada')).toBeHidden();
  await acao(page, 'Quadro de cargas');
  await page.getByLabel('Tensão da rede').selectOption('220/380');
  await acao(page, 'Memoriais');
  await expect(page.getByRole('group', { name: 'Fornecimento' })).toContainText('Desatualizada');

  await acao(page, 'Exportar PDF');
  await page.locator('#pdf-memoriais').check();
  await page.locator('#pdf-lista-materiais').uncheck();
  await botao(page, 'Gerar PDF').tap();
  await expect.poll(() => editor.ultima('pdf')).toMatchObject({ pageW: 595, rows: [] });
  // The first camera has no cable, and the sofa and the lamp are no network.
  const naRede = editor.ultima('pdf')?.diagramaUnifilar?.nodes?.map(({ nome }) => nome);
  expect(naRede).toEqual(['CAM 1', 'CAM 2', 'Gravador NVR']);
  const html = PdfProjeto.montarPdfProjetoHtml(editor.ultima('pdf') ?? {});
  for (const trecho of ['Legenda de fiação', '5400', 'Padrão existente.', 'do projeto Casa.', 'revise esta seção'])
    expect(html).toContain(trecho);

  await acao(page, 'Exportar PDF');
  await page.locator('#pdf-folha').check();
  await expect(page.locator('#pdf-fotos-equip')).toBeDisabled();
  for (const [papel, escala, recusa] of [
    ['a4', '0', 'O quadro de cargas precisa de A3'],
    ['a3', '25', 'A vista Térreo não cabe na folha em 1:25'],
  ] as const) {
    await page.locator('#pdf-tamanho').selectOption(papel);
    await page.locator('#pdf-escala').selectOption(escala);
    await botao(page, 'Gerar PDF').tap();
    await expect(page.getByRole('alertdialog')).toContainText(recusa);
    await botao(page, 'OK').tap();
  }
  await page.locator('#pdf-escala').selectOption('100');
  await botao(page, 'Gerar PDF').tap();
  await expect.poll(() => editor.mensagens.filter(({ tipo }) => tipo === 'pdf').length).toBe(2);
  expect(editor.ultima('pdf')).toMatchObject({ pageW: 1191, folha: { paginas: [{ nome: 'Térreo', escala: 100 }] } });
});

test('new sockets bring the load that their room asks for, and an air conditioner its two poles', async ({ page }) => {
  const editor = await abrirEditor(page, { desenho: casaDeExemplo() });
  const carga = (texto: string) => page.locator('#pr-bd dd span', { hasText: texto });
  const abrirCozinha = async () => {
    await editor.tocar(207, 190);
    await botao(page, 'Editar').tap();
  };
  await abrirCozinha();
  await expect(carga('100 de 1.900 VA')).toHaveClass('nok');
  await page.locator('#sh-props').getByRole('button', { name: 'Fechar' }).tap();
  await page.locator('#sh-props').waitFor({ state: 'hidden' }); // it has an "Excluir" of its own
  await editor.tocar(8.5, 160);
  await botao(page, 'Excluir').tap();

  const por = async (nome: string, ...lugares: [number, number][]) => {
    await editor.usar('Equipar');
    await digitar(page, 'Buscar equipamento', nome);
    await botao(page, nome).first().tap();
    await page.locator('#sh-lib').waitFor({ state: 'hidden' });
    for (const lugar of lugares) await editor.tocar(...lugar);
  };
  await por('Tomada baixa', [9, 100], [9, 250], [60, 306], [130, 306]);
  await por('Ar-condicionado', [721, 620]);
  await botao(page, 'Concluir').tap();
  await abrirCozinha();
  await expect(carga('1.900 de 1.900 VA')).toHaveClass('ok');

  const desenho = await editor.desenho();
  const novos = desenho.andares[0]?.equipamentos.slice(-5) ?? [];
  for (const e of novos) e.circuito = e.tipo === 'tomada' ? '1' : '2';
  expect(novos.map(({ potencia, tensaoV }) => potencia ?? tensaoV)).toEqual([600, 600, 600, undefined, 220]);
  expect(calcularInstalacao(desenho).linhas).toMatchObject([
    { P: 1900, In: 20, polos: 1 },
    { V: 220, polos: 2 },
  ]);
  await acao(page, 'Quadro de cargas');
  await page.getByLabel('Tensão da rede').selectOption('120/240');
  expect((await editor.desenho()).andares[0]?.equipamentos.at(-1)).toMatchObject({ sub: 'ar', tensaoV: 240 });
});

test('in the report, a router with a single cable belongs to the network of the switch behind it', async ({ page }) => {
  const equipamentos = ['nvr', 'switch', 'roteador', 'camera'].map((tipo, i) => ({
    uid: tipo,
    tipo,
    x: i * 100,
    y: 0,
  }));
  const cabos = ['nvr', 'roteador', 'camera'].map((de) => ({
    uid: `cabo-${de}`,
    tipo: 'utp',
    ancA: de,
    ancB: 'switch',
    pontos: [de, 'switch'].map((uid) => ({ x: equipamentos.find((e) => e.uid === uid)?.x, y: 0 })),
  }));
  const editor = await abrirEditor(page, { desenho: { v: 1, andares: [{ equipamentos, cabos }] } });
  await acao(page, 'Exportar PDF');
  await botao(page, 'Gerar PDF').tap();
  await expect.poll(() => editor.ultima('pdf')?.diagramaUnifilar?.nodes).toHaveLength(4);
  const html = PdfProjeto.montarPdfProjetoHtml(editor.ultima('pdf') ?? {});
  expect([html.includes('Diagrama Unifilar'), /sem rede associada/i.test(html)]).toEqual([true, false]);
});

test('a DXF becomes walls in one step, and leaves again as DXF and SVG', async ({ page }) => {
  const editor = await abrirEditor(page);
  await acao(page, 'Importar DXF');
  const arquivo = { name: 'casa.dxf', mimeType: 'application/dxf', buffer: Buffer.from(casaEmDxf(10, 4)) };
  await page.getByLabel('Escolher o arquivo DXF').setInputFiles(arquivo);
  await expect(page.getByText('5 paredes, 1 porta, 1 janela em 7,30 m × 3,15 m')).toBeVisible();
  await botao(page, 'Importar para este andar').tap();
  for (const ext of ['dxf', 'svg']) {
    await acao(page, `Planta em ${ext}`);
    await expect.poll(() => editor.ultima('dxf')).toMatchObject({ ext, conteudo: expect.stringContaining('12,00 m') });
  }
  await botao(page, 'Desfazer').tap();
  expect((await editor.desenho()).andares[0]).toMatchObject({ paredes: [], portas: [], janelas: [] });
});

test('of the assistant’s answers, nothing malformed enters the drawing, and nothing at all while it is read-only', async ({
  page,
}) => {
  const parede = { x1: 0, y1: 900, x2: 300, y2: 900 };
  const ops = [
    { op: 'criar', lista: 'paredes', uid: 'norte', dados: parede },
    { op: 'criar', lista: 'portas', dados: { parede: 'norte', pos: 0.5, largura: 80 } },
    { op: 'criar', lista: 'janelas', dados: { parede: 'nenhuma', pos: 0.5, largura: 80 } },
    { op: 'alterar', lista: 'equipamentos', uid: 'cam1', dados: { x: 'longe' } },
    { op: 'remover', lista: 'altura', uid: 'x' },
    null,
  ];
  const editor = await abrirEditor(page, { desenho: casaDeExemplo(), bloqueado: true });
  const antes = await editor.desenho();
  await editor.chamar('applyPlantaIA', [parede], [], [], []);
  await editor.chamar('aplicarOpsIvrena', ops, '');
  await botao(page, 'OK').tap();
  await botao(page, /Editar projeto/).tap();
  await editor.chamar('applyPlantaIA', [{ a: [0, 0] }], [], [], []);
  expect(await editor.desenho()).toEqual(antes);

  await editor.chamar('aplicarOpsIvrena', ops, 'Feito.');
  await expect(page.getByText('Feito. Ficou de fora: 4 alterações.')).toBeVisible();
  const [andar] = (await editor.desenho()).andares;
  expect(andar?.paredes.filter(({ uid }) => uid === andar.portas.at(-1)?.parede)).toMatchObject([parede]);
});
