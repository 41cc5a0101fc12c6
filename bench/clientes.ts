/** The list of 5,000 clients must open about as fast as one of 30, and within 100 ms of the tap on a quiet machine. */
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { chromium, type Page } from '@playwright/test';
import { SENHA_DEMO, semearDemo } from '@service/demo';
import { criarServico } from '@service/servidor';
import { construirWeb, garantirChromium } from '../scripts/comum.mjs';

const ABERTURAS = 9;
const mediana = (tempos: number[]) => tempos.sort((a, b) => a - b)[Math.floor(tempos.length / 2)] ?? 0;

/** From the tap to the first frame that shows a client. */
const medirToque = (page: Page) =>
  page.evaluate(
    () =>
      new Promise<number>((pronto) => {
        const medir = () => {
          const toque = performance.now();
          // A message from a frame's callback arrives as soon as that frame is drawn.
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = () => pronto(performance.now() - toque);
          const ver = () => {
            if (document.querySelector('[aria-label^="Ligar para"]')) port2.postMessage(null);
            else requestAnimationFrame(ver);
          };
          requestAnimationFrame(ver);
        };
        addEventListener('click', medir, { capture: true, once: true });
      }),
  );

async function medirAberturas(clientes: number) {
  const servico = await criarServico({ semear: semearDemo, web: await construirWeb() });
  servico.armazem.transacao(() => {
    for (let n = servico.armazem.listar(1, 'clientes').length; n < clientes; n++)
      servico.armazem.gravar(1, 'clientes', {
        ...{ nome: `Cliente ${(n * 7919) % clientes}`, tipo: n % 4 ? 'pf' : 'pj', celular: `(31) 9${8_000_000 + n}` },
        ...{ email: `cliente${n}@exemplo.com.br`, cidade: 'Contagem', estado: 'MG', status: 'ativo' },
      });
  });
  const executablePath = (await garantirChromium()) ?? '';
  // With a profile on the disk, as people have it: without one, the browser keeps the database in another process.
  const perfil = fs.mkdtempSync(path.join(os.tmpdir(), 'brovela-medida-'));
  const opcoes = { executablePath, args: ['--disable-gpu'], viewport: { width: 412, height: 892 } };
  const navegador = await chromium.launchPersistentContext(perfil, opcoes);
  const page = await navegador.newPage();
  await page.goto(servico.endereco);
  await page.getByLabel('E-mail').fill('marina@demo.com.br');
  await page.getByLabel('Senha', { exact: true }).fill(SENHA_DEMO);
  await page.getByRole('button', { name: 'Entrar na plataforma' }).click();
  await page.getByRole('button', { name: 'Sincronizar' }).click();
  await page.getByText('Tudo em dia').waitFor();

  // From here on the phone is offline: no synchronisation disturbs the measure.
  await page.route('**/api/**', (pedido) => pedido.abort());
  const tempos: number[] = [];
  for (let i = 0; i < ABERTURAS; i++) {
    await page.reload();
    await page.getByRole('tab', { name: 'Menu' }).click();
    await page.waitForTimeout(1000);
    const tempo = medirToque(page);
    await page.getByRole('button', { name: 'Clientes', exact: true }).click();
    tempos.push(await tempo);
    await page.getByRole('tab', { name: 'Início' }).click(); // where the next start begins
  }
  await navegador.close();
  await servico.fechar();
  fs.rmSync(perfil, { recursive: true, force: true });
  return mediana(tempos);
}

const [poucos, muitos] = [await medirAberturas(30), await medirAberturas(5000)];
console.log(
  `the list of 5,000 clients opens in ${muitos.toFixed(0)} ms, ${(muitos / poucos).toFixed(2)} times a list of 30 ` +
    '(at most 2)',
);
