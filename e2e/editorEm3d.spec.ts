import { casaDeExemplo } from '@editor/casaDeExemplo';
import { expect, type Page } from '@playwright/test';
import { botao } from './apoio';
import { abrirEditor, test } from './gestos/editor';

test.use({ viewport: { width: 360, height: 700 }, hasTouch: true, actionTimeout: 30_000 });
// Without a graphics card each frame takes its time.
test.slow();

const desfazer = (page: Page) => page.locator('#td-views').getByRole('button', { name: 'Desfazer' }).tap();
const pronta = (page: Page) => expect(page.locator('#td-loading')).toBeHidden({ timeout: 40_000 });

async function escolherNoModelo(page: Page, grupo: string, nome: string) {
  await botao(page, 'Modelo').tap();
  await botao(page, grupo).tap();
  await botao(page, nome).tap();
  await page.locator('#sh-objetos .sh-x').tap();
  await expect(page.locator('#sh-objetos')).toBeHidden();
}

/** With the view focused on an object, the middle of the free screen lies on it. */
async function centroDaCena(page: Page) {
  const controles = await page.locator('#td-views').boundingBox();
  return { x: 180, y: 350 + ((controles?.height ?? 0) - 50) / 2 };
}

async function arrastar(page: Page, { x, y }: { x: number; y: number }, dx: number, dy: number) {
  await page.mouse.move(x, y);
  await page.mouse.down();
  await page.mouse.move(x + dx, y + dy, { steps: 3 });
  await page.mouse.up();
}

test('a wall of 3 m measures 3 m in the scene, and its picture goes to the host', async ({ page }) => {
  const paredes = [{ uid: 'p', x1: 0, y1: 0, x2: 300, y2: 0, esp: 15 }];
  const editor = await abrirEditor(page, { desenho: { v: 1, andares: [{ paredes }] }, bloqueado: true });
  await editor.chamar('pedirVisao3D');
  await pronta(page);
  await page.locator('#d-vista').selectOption('frente');
  await page.locator('#d-ferramenta').selectOption('distancia');
  const { x, y } = await centroDaCena(page);
  // Just inside the wall's two lower corners.
  for (const lado of [-1, 1]) await page.touchscreen.tap(x + lado * 166, y + 154);
  await expect(page.locator('#d-resultado')).toHaveText('Distância: 3,00 m');
  await page.locator('#d-ferramenta').selectOption('area');
  await page.touchscreen.tap(x, y);
  await expect(page.locator('#d-resultado')).toHaveText('Área da face: 8,40 m²');

  await arrastar(page, { x, y }, 60, 20);
  await expect(page.locator('#d-vista')).toHaveValue('livre');
  await desfazer(page);
  await expect(page.locator('#d-vista')).toHaveValue('frente');
  const tela = await page.context().newCDPSession(page);
  for (const [type, dedos] of [
    ['touchStart', [-30, 30]],
    ['touchMove', [-60, 60]],
    ['touchEnd', []],
  ] as const)
    await tela.send('Input.dispatchTouchEvent', { type, touchPoints: dedos.map((dx, id) => ({ x: x + dx, y, id })) });
  await expect(page.locator('#d-vista')).toHaveValue('livre');
  await botao(page, 'Imagem').tap();
  await expect.poll(() => editor.ultima('imagem3d')?.img).toMatch(/^data:image\/jpeg;base64,.{5000}/);
  await botao(page, 'Fechar a visão 3D').tap();
  await expect(page.locator('#td-cv')).toBeHidden();
});

test('the handle moves a camera in one step, but not while read-only; the walk moves the eye', async ({ page }) => {
  const editor = await abrirEditor(page, { desenho: casaDeExemplo(), bloqueado: true });
  const camera = async () => (await editor.desenho()).andares[0]?.equipamentos[0];
  const antes = await camera();
  await editor.usar('3D');
  await pronta(page);
  await escolherNoModelo(page, 'CFTV', 'CAM 1');
  await botao(page, '⌖ Foco').tap();
  const centro = await centroDaCena(page);
  await arrastar(page, centro, 0, 40);
  expect(await camera()).toEqual(antes);
  await botao(page, '◉ Ver como câmera').tap();
  await botao(page, '✕ Sair').tap();

  await editor.chamar('destravarEdicao');
  await page.locator('#d-vista').selectOption('frente');
  await botao(page, '⌖ Foco').tap();
  // The upright arrow stands a little to the left of the camera's body.
  await arrastar(page, { x: centro.x - 14, y: centro.y - 60 }, 0, 60);
  expect((await camera())?.z).toBeLessThan(245);
  await desfazer(page);
  expect(await camera()).toEqual(antes);

  await botao(page, 'Passeio').tap();
  const foto = async () => {
    const quantas = editor.mensagens.length;
    await botao(page, 'Imagem').tap();
    await expect.poll(() => editor.mensagens.slice(quantas).some(({ tipo }) => tipo === 'imagem3d')).toBe(true);
    return editor.ultima('imagem3d')?.img;
  };
  const parado = await foto();
  await page.locator('#td-joystick').click({ position: { x: 56, y: 12 }, delay: 900 });
  const adiante = await foto();
  expect(adiante === parado).toBe(false);
  expect((await foto()) === adiante).toBe(true);
});

test('a section at 1:50 goes to an A3 sheet at its true size, and A4 is refused beforehand', async ({ page }) => {
  const editor = await abrirEditor(page, { desenho: casaDeExemplo() });
  await editor.usar('Construir', 'Telhado');
  await editor.tocar(200, 500);
  await editor.usar('Vistas', 'Corte');
  await editor.tocar(-30, 650);
  await editor.tocar(770, 650);
  const painel = page.locator('#h-documento');
  await expect(painel.getByRole('status')).toContainText('Cabe em A3 em 1:50 (188 ×');
  await painel.getByRole('button', { name: 'A4' }).tap();
  await expect(painel.getByRole('status')).toContainText('Não cabe em A4');

  await botao(page, 'Mais ações').tap();
  await botao(page, /^Exportar PDF/).tap();
  await page.locator('#pdf-folha').check();
  await page.locator('#pdf-eletrica').uncheck();
  await botao(page, 'Gerar PDF').tap();
  await expect(page.getByText('A vista AA não cabe na folha em 1:50.')).toBeVisible();
  expect(editor.ultima('pdf')).toBeUndefined();
  await botao(page, 'OK').tap();
  await page.locator('#pdf-tamanho').selectOption('a3');
  await botao(page, 'Gerar PDF').tap();
  await expect
    .poll(() => editor.ultima('pdf')?.folha?.paginas?.at(-1))
    .toMatchObject({ nome: 'AA', escala: 50, larguraCm: 940 });
});
