import { casaDeExemplo } from '@editor/casaDeExemplo';
import { novoAndar } from '@editor/modelo/documento';
import { cercar } from '@editor/modelo/editarParedes';
import { test as base, expect, type Page } from '@playwright/test';
import { botao, digitar } from './apoio';
import { abrirEditor, type Guardado, test } from './gestos/editor';

test.use({ viewport: { width: 360, height: 700 }, hasTouch: true });

async function digitarESair(page: Page, rotulo: string | RegExp, texto: string) {
  await digitar(page, rotulo, texto);
  await page.getByLabel(rotulo).blur();
}

test('a room of 4 × 3 m with door and window, by the hints alone, comes back as it was saved', async ({ page }) => {
  const guardado: Guardado = {};
  let editor = await abrirEditor(page, guardado);
  await botao(page, 'Desenhar cômodo').tap();
  await digitarESair(page, 'Largura (m)', '4');
  await digitarESair(page, 'Compr. (m)', '3,00');
  await botao(page, 'Criar').dblclick();
  expect((await editor.desenho()).andares[0]?.comodos, 'a double tap').toHaveLength(1);
  const { x1: x = 0, y1: y = 0 } = (await editor.desenho()).andares[0]?.paredes[0] ?? {};
  await botao(page, 'Pôr porta').tap();
  await editor.tocar(x + 100, y + 315);
  await botao(page, 'Pôr janela').tap();
  await editor.tocar(x + 200, y);
  await botao(page, 'Desfazer').tap();
  expect((await editor.desenho()).andares[0]).toMatchObject({ portas: [{ largura: 80 }], janelas: [] });
  await botao(page, 'Refazer').tap();
  await botao(page, 'Salvar').tap();
  await expect(page.locator('#save-st')).toHaveText('Salvo 10:30');
  await expect.poll(() => editor.ultima('snapshot')?.img).toMatch(/^data:image\/jpeg/);
  const salvo = await editor.desenho();

  editor = await abrirEditor(page, { ...guardado, bloqueado: true });
  expect(await editor.desenho()).toEqual(salvo);
  expect(salvo.andares[0]?.janelas).toHaveLength(1);
  await botao(page, 'Térreo ▾').tap();
  await expect(botao(page, /12,00 m²/)).toBeVisible();
});

test('read-only changes nothing; unsaved work is offered after a crash', async ({ page }) => {
  const guardado: Guardado = { desenho: casaDeExemplo(), bloqueado: true };
  let editor = await abrirEditor(page, guardado);
  const original = await editor.desenho();
  await editor.tocar(230, 600);
  await editor.arrastar([230, 600], [300, 650]);
  await page.keyboard.press('Delete');
  await botao(page, 'Detalhes').tap();
  await expect(page.getByLabel('Altura do piso (cm)')).toBeDisabled();
  await botao(page, 'Lista de materiais').tap();
  await digitarESair(page, /^Folga de cabo:/, '40');
  await expect(page.getByLabel('Folga de cabo:')).toHaveValue('15');
  expect([await editor.desenho(), editor.ultima('estado')]).toEqual([original, undefined]);

  await botao(page, 'Editar projeto').tap();
  await digitarESair(page, /^Folga de cabo:/, '');
  await digitarESair(page, /^Dias de retenção/, '0.5');
  await expect.poll(() => guardado.copia?.dados).toContain('diasRetencao');
  editor = await abrirEditor(page, guardado);
  await botao(page, 'Recuperar').tap();
  expect(await editor.desenho()).toEqual({ ...original, folga: 0, diasRetencao: 1 });
});

test('a camera changes coverage and materials, and its product reaches the quote', async ({ page }) => {
  const guardado: Guardado = { desenho: casaDeExemplo() };
  let editor = await abrirEditor(page, guardado);
  await page.locator('#b-cov').tap();
  await expect(page.locator('#cov-chip.warn')).toContainText('Cômodos 55% cobertos');
  await editor.usar('Equipar');
  await digitar(page, 'Buscar equipamento', 'lâmpada');
  await expect(botao(page, 'Ponto de luz no teto')).toBeVisible();
  await digitar(page, 'Buscar equipamento', 'camera bullet');
  await botao(page, 'Câmera bullet').tap();
  await page.locator('#sh-lib').waitFor({ state: 'hidden' });
  await editor.tocar(720, 12);
  await expect(page.locator('#cov-chip.warn')).toContainText('Cômodos 71% cobertos');
  await botao(page, 'Concluir').tap();
  await editor.tocar(720, 12);
  await botao(page, 'Editar').tap();
  await digitar(page, 'Buscar no catálogo', 'ip');
  await botao(page, /Câmera IP 2 MP bullet/).tap();
  await botao(page, 'Salvar').tap();
  await expect(page.locator('#save-st.ok')).toBeVisible();

  editor = await abrirEditor(page, guardado);
  await botao(page, 'Lista de materiais').tap();
  await expect(page.locator('#bom-alertas')).toContainText('Sem cabo: CAM 1, CAM 3.');
  await botao(page, 'Vincular Cabo de rede UTP Cat5e').tap();
  await page.getByLabel(/Usar sempre este produto/).check();
  await botao(page, /Cabo Cat5e azul/).tap();
  await page.getByRole('checkbox', { name: 'Gravador NVR' }).uncheck();
  await botao(page, 'Gerar orçamento com estes itens').tap();
  await expect
    .poll(() => editor.ultima('gerarOrcamento')?.itens)
    .toEqual(
      expect.arrayContaining([
        { nome: 'Câmera IP 2 MP bullet', qtd: 1, un: 'un', id_item: 71 },
        { nome: 'Cabo Cat5e azul', qtd: 6, un: 'm', id_item_local: -4 },
      ]),
    );
  expect(editor.ultima('gerarOrcamento')?.itens.map(({ nome }) => nome)).not.toContain('Gravador NVR');
  expect(editor.ultima('salvarPadraoMaterial')).toMatchObject({
    chave: 'cabo:utp',
    catalogoId: 0,
    catalogoIdLocal: -4,
  });
});

test('a dragged wall stretches its neighbours in one step; a second finger ends a drag and zooms', async ({ page }) => {
  const editor = await abrirEditor(page, { desenho: casaDeExemplo() });
  const original = await editor.desenho();
  await editor.tocar(730, 620);
  await editor.arrastar([730, 620], [680, 650]);
  const paredes = (await editor.desenho()).andares[0]?.paredes ?? [];
  expect(paredes.filter(({ x1, x2 }) => x1 === 680 || x2 === 680).map(({ uid }) => uid)).toEqual([
    'norte',
    'leste',
    'sul',
    'quarto',
    'banho',
  ]);
  await botao(page, 'Desfazer').tap();
  expect(await editor.desenho()).toEqual(original);

  const cdp = await page.context().newCDPSession(page);
  const luz = await editor.naTela(230, 600);
  const dedos = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...desvios: number[]) =>
    cdp.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: desvios.map((dx, id) => ({ id, x: luz.x + dx, y: luz.y })),
    });
  const largura = async () => (await editor.naTela(100, 0)).x - (await editor.naTela(0, 0)).x;
  const antes = await largura();
  await dedos('touchStart', 0);
  await dedos('touchMove', 30);
  await expect.poll(editor.desenho).not.toEqual(original);
  await dedos('touchStart', 30, 80);
  await dedos('touchMove', 5, 105);
  await dedos('touchEnd');
  expect(await editor.desenho()).toEqual(original);
  expect((await largura()) / antes).toBeCloseTo(2, 1);
});

test('walls by typed lengths close a room; a cable follows its equipment and outlives it', async ({ page }) => {
  const editor = await abrirEditor(page, { desenho: casaDeExemplo() });
  await editor.usar('Cabo', 'Cabo');
  await editor.tocar(230, 600);
  await editor.tocar(680, 260);
  await botao(page, 'Concluir').tap();
  await editor.arrastar([230, 600], [300, 700]);
  await botao(page, 'Excluir').tap();
  const [, cabo] = (await editor.desenho()).andares[0]?.cabos ?? [];
  expect(cabo).toMatchObject({ ancA: null, ancB: 'nvr', extra: 1.3, pontos: [{ x: 300, y: 700 }, {}] });

  await botao(page, 'Térreo ▾').tap();
  await botao(page, 'Novo andar').tap();
  await botao(page, 'Fechar').tap();
  await editor.usar('Planta', 'Parede');
  for (const [seta, metros] of Object.entries({ '→': '2,15', '↓': '1,65', '←': '2,15', '↑': '1,65' })) {
    await botao(page, seta).tap();
    await digitarESair(page, 'Medida (m)', metros);
    await botao(page, 'Traçar').tap();
  }
  await botao(page, 'Concluir').tap();
  await botao(page, '1º andar ▾').tap();
  await expect(botao(page, /^1º andar 3,00 m²/)).toBeVisible();
});

test('a measure typed key by key holds on the plan, the button and the sheet, and no other room changes', async ({
  page,
}) => {
  const andar = novoAndar('Térreo');
  for (const [x0, x1] of [
    [0, 515],
    [515, 830],
  ] as const)
    for (const y0 of [0, 315]) cercar(andar, { x0, y0, x1, y1: y0 + 315 }, 15);
  const editor = await abrirEditor(page, { desenho: { v: 1, andares: [andar] } });
  await editor.tocar(200, 0);
  await botao(page, '5,00 m').tap();
  await page.keyboard.type('5,2');
  await page.keyboard.press('Enter');
  await expect(botao(page, '5,20 m')).toBeVisible();
  await botao(page, 'Editar').tap();
  await expect(page.getByLabel('Medida interna (m)')).toHaveValue('5,2');
  const escritos = (await editor.escritos()).map(({ texto }) => texto);
  expect(escritos).toEqual(expect.arrayContaining(['5,20 m', '2,80 m', '5,00 m', '3,00 m']));
  const [{ paredes = [] } = {}] = (await editor.desenho()).andares;
  expect(paredes.filter(({ x1, y1, x2, y2 }) => x1 !== x2 && y1 !== y2)).toEqual([]);
});

test('a lamp in the middle of a room hides neither its name nor its area, nor does a row of them', async ({ page }) => {
  const { andares: [andar] = [] } = casaDeExemplo();
  const lampadas = andar?.comodos?.map(({ uid, x, y }) => ({
    uid: `luz-${uid}`,
    tipo: 'lampada',
    circuito: '1',
    x,
    y,
  }));
  const fileira = [40, 90, 140, 240, 290].map((y) => ({ uid: `luz${y}`, tipo: 'lampada', x: 207, y }));
  const equipamentos = [...(lampadas ?? []), ...fileira];
  const editor = await abrirEditor(page, { desenho: { v: 1, andares: [{ ...andar, equipamentos }] } });
  const centros = await Promise.all(equipamentos.map(({ x, y }) => editor.naTela(x, y)));
  const letreiros = (await editor.escritos()).filter(({ texto }) => /m²$|^[A-Z]/.test(texto));
  expect(letreiros).toHaveLength(10);
  for (const { x, y } of letreiros)
    expect(Math.min(...centros.map((luz) => Math.hypot(luz.x - x, luz.y - y)))).toBeGreaterThan(14);
});

test('a tap that adds to the selection turns nothing, also where the handles were', async ({ page }) => {
  const { andares: [andar] = [] } = casaDeExemplo();
  const luz = (uid: string, x: number, y: number) => ({ uid, tipo: 'lampada', x, y });
  const editor = await abrirEditor(page, {
    desenho: { v: 1, andares: [{ ...andar, equipamentos: [luz('a', 200, 200)] }] },
  });
  await editor.tocar(200, 200);
  const { x, y, width, height } = (await botao(page, 'Girar').boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
  const [origem, metro] = [await editor.naTela(0, 0), await editor.naTela(100, 0)];
  const emCm = (px: number) => (px * 100) / (metro.x - origem.x);
  const vizinha = luz('b', emCm(x + width / 2 - origem.x), emCm(y + height / 2 - origem.y));
  await page.evaluate(`ST.andares[0].equipamentos.push(${JSON.stringify(vizinha)})`);
  await botao(page, 'Selecionar vários').click();
  await editor.tocar(vizinha.x, vizinha.y);
  await expect(page.getByRole('toolbar', { name: 'Seleção' })).toContainText('2');
  expect((await editor.desenho()).andares[0]?.equipamentos).toEqual([luz('a', 200, 200), vizinha]);
  await botao(page, 'Selecionar vários').click();
  await expect(botao(page, 'Girar')).toBeVisible();
});

test('a tap between walls that do not close draws no room, and says why', async ({ page }) => {
  const paredes = [
    [0, 0, 500, 0],
    [500, 0, 500, 400],
    [500, 400, 0, 400],
    [0, 400, 0, 60],
  ].map(([x1, y1, x2, y2], i) => ({ uid: `p${i}`, x1, y1, x2, y2, esp: 15 }));
  const editor = await abrirEditor(page, { desenho: { v: 1, andares: [{ paredes }] } });
  await editor.usar('Planta', 'Cômodo');
  await digitarESair(page, 'Largura (m)', '5');
  await digitarESair(page, 'Compr. (m)', '3');
  await editor.tocar(250, 200);
  await expect(page.getByText('As paredes daqui não fecham um cômodo.')).toBeVisible();
  expect((await editor.desenho()).andares[0]).toMatchObject({ paredes, comodos: [] });
});

base('an error in the drawing loop is told once', async ({ page }) => {
  const editor = await abrirEditor(page, { desenho: casaDeExemplo() });
  await page.evaluate(`void (CanvasRenderingContext2D.prototype.fillRect = () => { throw new Error('sem tinta'); })`);
  for (let quadro = 0; quadro < 3; quadro++) {
    await editor.chamar('draw');
    await editor.naTela(0, 0);
  }
  expect(editor.mensagens.filter(({ tipo }) => tipo === 'jserror')).toMatchObject([
    { msg: expect.stringContaining('sem tinta') },
  ]);
});

test('until its first frame is ready, the plan is light paper', async ({ page }) => {
  await page.addInitScript('requestAnimationFrame = () => 1');
  await abrirEditor(page, { desenho: casaDeExemplo() });
  const ponto = "cv.getContext('2d').getImageData(9, 9, 1, 1)";
  expect(await page.evaluate(`Array.from(${ponto}.data)`)).toEqual([247, 250, 252, 255]);
});

test('the drawing stays in sight when the window turns', async ({ page }) => {
  const editor = await abrirEditor(page, { desenho: casaDeExemplo() });
  await editor.naTela(0, 0);
  await page.setViewportSize({ width: 700, height: 360 });
  const meioDaCasa = await editor.naTela(365, 415);
  expect(Math.hypot(meioDaCasa.x - 350, meioDaCasa.y - 180)).toBeLessThan(50);
});
