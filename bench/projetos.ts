/** On a cheap phone a project's plan and its 3D view must stand soon, and their buttons must answer at once. */
import type { Page } from '@playwright/test';
import { criarRodadas } from './apoio/medida';
import { comApp } from './apoio/navegador';
import { medirTrabalho } from './apoio/trabalho';

const VEZES = 5;
const SOSSEGO_MS = 1500;

// Each as a cheap phone would take.
const RESPOSTA_MS = 300;
const CONTEUDO_MS = 2500;

const CASA = 'Residência Moura';

/** In the app and in the editor's page: marks the first frame after each tap, and those in which the content stands. */
function marcarQuadros() {
  const marcar = (nome: string) => {
    // A message from a frame's callback arrives as soon as that frame is drawn.
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => performance.mark(nome);
    port2.postMessage(null);
  };
  const aVista = (seletor: string) =>
    Array.from(document.querySelectorAll(seletor)).some((elemento) => elemento.checkVisibility());
  // The canvas gets its size with the first frame of the plan, the cube its turn with the first one in 3D.
  const sinais: Record<string, () => boolean> = {
    moldura: () => aVista('iframe') && !aVista('[aria-label="Carregando"]'),
    planta: () => aVista('#cv[width]'),
    '3D': () => aVista('#d-cubo-corpo[style]') && !aVista('#td-loading'),
  };
  const vistos = new Set<string>();
  // Not at each frame: on a busy machine there are more of them, and each would count as the page's work.
  new MutationObserver(() => {
    for (const [nome, sinal] of Object.entries(sinais)) {
      if (!sinal()) vistos.delete(nome);
      else if (!vistos.has(nome)) {
        vistos.add(nome);
        requestAnimationFrame(() => marcar(nome));
      }
    }
  }).observe(document, { subtree: true, childList: true, attributeFilter: ['width', 'hidden', 'style'] });
  addEventListener('click', () => requestAnimationFrame(() => marcar('resposta')), { capture: true });
}

const rodadas = criarRodadas();

async function passear(page: Page) {
  const editor = page.frameLocator('iframe');
  const botao = (nome: string) => page.getByRole('button', { name: new RegExp(`^${nome}`) }).filter({ visible: true });
  const noEditor = (nome: string) => editor.getByRole('button', { name: nome, exact: true });
  async function tocar(nome: string, alvo: ReturnType<typeof botao>, conteudo: string[] = []) {
    await alvo.last().waitFor();
    const trabalho = await medirTrabalho(page, async () => {
      await alvo.last().click();
      if (conteudo.includes('planta')) await editor.locator('#cv[width]').waitFor();
      if (conteudo.includes('3D')) await editor.locator('#d-cubo-corpo[style]').waitFor();
      await page.waitForTimeout(SOSSEGO_MS);
    });
    rodadas.anotar(`${nome}, the answer`, RESPOSTA_MS, trabalho.ate('resposta'));
    if (conteudo.length > 0) rodadas.anotar(`${nome}, the content`, CONTEUDO_MS, trabalho.ate(...conteudo));
  }

  await page.reload();
  await page.getByRole('tab', { name: 'Menu' }).click();
  await botao('Projetos').last().click();
  await botao(CASA).waitFor();
  await page.waitForTimeout(SOSSEGO_MS);
  await tocar('a plan', botao(CASA), ['moldura', 'planta']);
  await tocar('3D from the plan', noEditor('3D'), ['3D']);
  await tocar('leaving 3D', noEditor('Fechar a visão 3D'));
  await tocar('editing', noEditor('Editar projeto'));
  await tocar('the materials', noEditor('Lista de materiais'));
  await botao('Voltar').last().click();
  await botao(CASA).waitFor();
  await tocar('3D from the list', botao(`Visão 3D de ${CASA}`), ['moldura', '3D']);
  await botao('Voltar').last().click();
}

await comApp(
  () => {},
  async (page) => {
    await page.addInitScript(marcarQuadros);
    for (let vez = 0; vez < VEZES; vez++) await passear(page);
  },
);
rodadas.conferir();
