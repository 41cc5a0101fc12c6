/** On a cheap phone that holds a large company, each tap must answer at once, and typing and scrolling must not stall. */
import type { Page } from '@playwright/test';
import { EMPRESA_GRANDE, encherEmpresa } from './apoio/empresa';
import { conferirTempo, criarRodadas } from './apoio/medida';
import { comApp } from './apoio/navegador';
import { medirTrabalho } from './apoio/trabalho';

const VEZES = 3;
const SOSSEGO_MS = 1500;

// Each as a cheap phone would take.
const RESPOSTA_MS = 300;
const CONTEUDO_MS = 1000;
const TRECHO_MS = 150;

type Passo = {
  toque: string;
  papel?: 'button' | 'tab' | 'textbox';
  /** What only the new content shows. Without it, all that the tap sets off counts. */
  conteudo?: string;
  /** What is typed then. */
  digita?: string;
  rola?: true;
};

/** A walk through the day's screens. */
const PASSOS: Passo[] = [
  { toque: 'Orçamentos', papel: 'tab', conteudo: 'Proposta 1', rola: true },
  { toque: 'Buscar orçamento', digita: 'Ana' },
  { toque: 'Início', papel: 'tab' },
  { toque: 'Orçamentos', papel: 'tab' },
  { toque: 'Menu', papel: 'tab', conteudo: 'Central de operações' },
  { toque: 'Agenda', conteudo: 'Atendimentos' },
  { toque: 'Menu', papel: 'tab' },
  { toque: 'Recibos', conteudo: 'Ref: Parcela', rola: true },
  { toque: 'Buscar', papel: 'textbox', digita: 'Ana' },
  { toque: 'Menu', papel: 'tab' },
  { toque: 'Financeiro', conteudo: 'Saldo' },
  { toque: 'Relatórios', papel: 'tab', conteudo: 'TICKET MÉDIO' },
  { toque: 'Menu', papel: 'tab' },
  { toque: 'Clientes', conteudo: 'Belo Horizonte', rola: true },
  { toque: 'Adicionar cliente' },
  { toque: 'Cadastro manual', conteudo: 'Contato' },
  { toque: 'Voltar' },
  { toque: 'Descartar' },
];

/** Marks the first frame after the next tap, and the first in which the text can be seen. */
const marcarQuadros = (page: Page, conteudo?: string) =>
  page.evaluate((procurado) => {
    const marcar = (nome: string) => {
      // A message from a frame's callback arrives as soon as that frame is drawn.
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = () => performance.mark(nome);
      port2.postMessage(null);
    };
    const ver = () => {
      const achados = document.evaluate(`//*[text()[contains(., "${procurado}")]]`, document.body, null, 7);
      for (let i = 0; i < achados.snapshotLength; i++)
        if ((achados.snapshotItem(i) as Element).checkVisibility()) return marcar('conteúdo');
      requestAnimationFrame(ver);
    };
    const responder = () =>
      requestAnimationFrame(() => {
        marcar('resposta');
        if (procurado) ver();
      });
    performance.clearMarks();
    addEventListener('click', responder, { capture: true, once: true });
  }, conteudo);

async function tocar(page: Page, { toque, papel = 'button', conteudo }: Passo) {
  const alvo = page
    .getByRole(papel, { name: new RegExp(`^${toque}`) })
    .filter({ visible: true })
    .last();
  await alvo.scrollIntoViewIfNeeded();
  const { x, y, width, height } = (await alvo.boundingBox()) ?? { x: 0, y: 0, width: 0, height: 0 };
  await marcarQuadros(page, conteudo);
  return medirTrabalho(page, async () => {
    await page.mouse.click(x + width / 2, y + height / 2);
    const marca = conteudo ? 'conteúdo' : 'resposta';
    await page.waitForFunction((nome) => performance.getEntriesByName(nome).length, marca, { polling: 200 });
    await page.waitForTimeout(SOSSEGO_MS);
  });
}

const rolar = (page: Page) =>
  medirTrabalho(page, async () => {
    await page.mouse.move(200, 500);
    for (let vez = 0; vez < 12; vez++) {
      await page.mouse.wheel(0, 700);
      await page.waitForTimeout(150);
    }
  });

const digitar = (page: Page, palavra: string) =>
  medirTrabalho(page, () => page.keyboard.type(palavra, { delay: 500 }).then(() => page.waitForTimeout(SOSSEGO_MS)));

const rodadas = criarRodadas();

async function passear(page: Page) {
  await page.reload();
  await page.getByRole('tab', { name: 'Início' }).click();
  await page.getByRole('button', { name: 'Personalizar painel' }).waitFor();
  await page.waitForTimeout(SOSSEGO_MS);
  for (const [i, passo] of PASSOS.entries()) {
    const nome = `${i + 1}. ${passo.toque}`;
    const trabalho = await tocar(page, passo);
    rodadas.anotar(`${nome}, the answer`, RESPOSTA_MS, trabalho.ate('resposta'));
    rodadas.anotar(`${nome}, the content`, CONTEUDO_MS, trabalho.ate('conteúdo'));
    if (passo.digita) rodadas.anotar(`${nome}, a key`, TRECHO_MS, (await digitar(page, passo.digita)).maior);
    if (passo.rola) rodadas.anotar(`${nome}, scrolling`, TRECHO_MS, (await rolar(page)).maior);
  }
}

await comApp(
  (armazem) => encherEmpresa(armazem, EMPRESA_GRANDE),
  async (page) => {
    for (let vez = 0; vez < VEZES; vez++) await passear(page);
  },
);
const respostas = rodadas.conferir().filter(({ limite }) => limite === RESPOSTA_MS);
const ordenadas = respostas.map(({ ms }) => ms).sort((a, b) => a - b);
conferirTempo('nine in ten answers', ordenadas[Math.ceil(ordenadas.length * 0.9) - 1] ?? Number.NaN, 200);
