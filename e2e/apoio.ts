import { test as base, type Locator, type Page } from '@playwright/test';
import { semearDemo } from '@service/demo';
import { criarServico, type Servico } from '@service/servidor';

/** Every test has a demo company of its own, on a free port. */
export const test = base.extend<{ servico: Servico; outroAparelho: () => Promise<Page> }>({
  // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the fixtures' names from this pattern.
  servico: async ({}, usar) => {
    const servico = await criarServico({ semear: semearDemo, web: process.env.PASTA_WEB });
    // The network takes the agenda's tab: its own journeys release it.
    servico.armazem.gravarAjuste(0, 'brovelabook_liberado', false);
    await usar(servico);
    await servico.fechar();
  },
  baseURL: async ({ servico }, usar) => usar(servico.endereco),
  page: async ({ page, browser }, usar) => {
    const erros: Error[] = [];
    page.on('pageerror', (erro) => erros.push(erro));
    await usar(page);
    // A second person's browser would go on running beside the worker's later journeys.
    for (const outro of browser.contexts()) if (outro !== page.context()) await outro.close();
    if (erros.length > 0) throw new Error(`The page reported an error: ${erros[0]?.stack}`);
  },
  /** Gives another person's phone: a browser that shares nothing with the first. */
  outroAparelho: async ({ browser, baseURL }, usar) => {
    const erros: Error[] = [];
    await usar(async () => {
      const page = await (await browser.newContext({ baseURL })).newPage();
      return page.on('pageerror', (erro) => erros.push(erro));
    });
    if (erros.length > 0) throw new Error(`Another phone reported an error: ${erros[0]?.stack}`);
  },
});

/** A button by its whole name, or by what a pattern finds in it. */
export const botao = (page: Page, nome: string | RegExp) =>
  page.getByRole('button', { name: nome, exact: typeof nome === 'string' });

/** A text field by its whole name. */
export const campo = (page: Page, nome: string) => page.getByRole('textbox', { name: nome, exact: true });

/** Types into a field, found by its whole label or by a pattern, in place of what it held. */
export const digitar = (onde: Page | Locator, rotulo: string | RegExp, texto: string) =>
  onde
    .getByLabel(rotulo, { exact: typeof rotulo === 'string' })
    .and(('page' in onde ? onde.page() : onde).locator('input, textarea'))
    .filter({ visible: true }) // the same form may stand on a screen beneath
    .fill(texto);

/** Types key by key into an empty field or over what it holds, as a person does. */
export async function teclar(onde: Locator, texto: string) {
  await onde.focus();
  // The browser selects the field's text an instant after the focus.
  await onde.evaluate(() => new Promise((seguir) => setTimeout(seguir)));
  await onde.pressSequentially(texto);
}

/** One of several choices, by its whole name or by a pattern. */
export const opcao = (page: Page, nome: string | RegExp) => page.getByRole('radio', { name: nome, exact: true });

export const abrirAba = (page: Page, nome: string) => page.getByRole('tab', { name: nome }).click();

export const voltar = (page: Page) => botao(page, 'Voltar').last().click();

/** A text of the screen in front: those beneath it are still in the page. */
export const texto = (page: Page, trecho: string | RegExp) => page.getByText(trecho).filter({ visible: true });

export { entrar, entrarPelaTela, preencherEntrada } from './sessao';

/** The greeting that heads the home page. */
export const saudacao = (page: Page) => page.getByRole('heading', { name: /^(Bom dia|Boa tarde|Boa noite), / });

/** Goes home and pulls the page down, which synchronises; waits until that has ended. */
export async function sincronizar(page: Page) {
  await page.getByRole('tab', { name: 'Início' }).click();
  const roda = page.getByRole('progressbar', { name: 'Atualizando' });
  await saudacao(page).hover({ position: { x: 40, y: 10 } });
  await roda.waitFor({ state: 'hidden' });
  await page.mouse.down();
  await page.mouse.move(60, 300, { steps: 3 });
  await roda.waitFor();
  await page.mouse.up();
  await roda.waitFor({ state: 'hidden' });
}

/** Answers a question of the app. */
export const responder = (page: Page, pergunta: string, resposta: string) =>
  page.getByRole('alertdialog', { name: pergunta }).getByRole('button', { name: resposta }).click();

/** Draws a stroke on the pad for signatures. */
export async function assinarNoQuadro(page: Page) {
  const quadro = page.frameLocator('iframe').locator('canvas');
  await quadro.dragTo(quadro, { sourcePosition: { x: 40, y: 40 }, targetPosition: { x: 200, y: 90 } });
}

/** Opens an entry of the menu, from a screen with the tabs. */
export async function abrirDoMenu(page: Page, entrada: string | RegExp) {
  await page.getByRole('tab', { name: 'Menu' }).click();
  await botao(page, entrada).last().click();
}

/** Opens an entry of the account's menu. */
export async function abrirDaConta(page: Page, entrada: string) {
  await abrirDoMenu(page, /^Conta de/);
  await page.getByRole('menuitem', { name: entrada }).click();
}

/** Asks to sign out, which happens unless something is still unsent. */
export async function sair(page: Page) {
  await abrirDaConta(page, 'Sair da conta');
  await botao(page, 'Sair').click();
}

/** Opens a screen to which no control leads, as a screen itself would. */
export const abrirRota = (page: Page, rota: string) =>
  page
    .getByRole('heading')
    .first()
    .evaluate((elemento, nome) => {
      type Fibra = { memoizedProps?: { navigation?: { navigate(rota: string): void } }; return?: Fibra };
      const chave = Object.keys(elemento).find((propriedade) => propriedade.startsWith('__reactFiber$')) ?? '';
      let fibra: Fibra | undefined = Reflect.get(elemento, chave);
      while (fibra && !fibra.memoizedProps?.navigation) fibra = fibra.return;
      fibra?.memoizedProps?.navigation?.navigate(nome);
    }, rota);

export { expect } from '@playwright/test';

/** The browser's "back", which is the phone's back key; waits until the app can take the next one. */
export async function voltarSemSair(page: Page) {
  await page.goBack();
  await page.waitForFunction(() => history.state);
}
