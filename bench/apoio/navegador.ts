import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { chromium, type Page } from '@playwright/test';
import type { Armazem } from '@service/base/armazem';
import { semearDemo } from '@service/demo';
import { criarServico } from '@service/servidor';
import { entrar } from '../../e2e/sessao';
import { construirWeb, garantirChromium } from '../../scripts/comum.mjs';

/** A browser of a phone's size, with a profile on the disk: without one, it keeps the database in another process. */
export async function comNavegador<T>(medir: (page: Page) => Promise<T>, baseURL?: string): Promise<T> {
  const perfil = fs.mkdtempSync(path.join(os.tmpdir(), 'brovela-medida-'));
  const navegador = await chromium.launchPersistentContext(perfil, {
    executablePath: (await garantirChromium()) ?? '',
    args: ['--disable-gpu', '--disable-background-networking', '--disable-component-update', '--disable-sync'],
    viewport: { width: 412, height: 892 },
    baseURL,
  });
  try {
    return await medir(await navegador.newPage());
  } finally {
    await navegador.close();
    fs.rmSync(perfil, { recursive: true, force: true });
  }
}

/** The app at its home page, with the demo and what `encher` adds on the phone, and offline: nothing disturbs a measure. */
export async function comApp<T>(encher: (armazem: Armazem) => void, medir: (page: Page) => Promise<T>): Promise<T> {
  const servico = await criarServico({ semear: semearDemo, web: await construirWeb() });
  encher(servico.armazem);
  return comNavegador(async (page) => {
    await entrar(page);
    // Coming to the front asks again, and asks only for news once the first pull is stored.
    let guardou = false;
    page.on('request', (pedido) => {
      guardou ||= /\/sync\?since=(?!1970)/.test(pedido.url());
    });
    for (let segundos = 0; !guardou; segundos++) {
      if (segundos > 180) throw new Error('The first pull did not end.');
      await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
      await page.waitForTimeout(1000);
    }
    // Not by `page.route`, which would also switch the browser's cache off.
    const rede = await page.context().newCDPSession(page);
    await rede.send('Network.enable');
    await rede.send('Network.setBlockedURLs', { urls: ['*/api/*'] });
    return medir(page);
  }, servico.endereco).finally(servico.fechar);
}

/**
 * The milliseconds from the tap that `tocar` makes to the first frame in which the CSS selector finds something, or
 * the page has the text.
 */
export async function medirToque(page: Page, tocar: () => Promise<unknown>, sinal: string | RegExp) {
  const tempo = page.evaluate(
    (procurado) =>
      new Promise<number>((pronto, falhou) => {
        const apareceu = () =>
          typeof procurado === 'string' ? document.querySelector(procurado) : procurado.test(document.body.textContent);
        const medir = () => {
          if (apareceu()) falhou(new Error(`${procurado} was there before the tap.`));
          const toque = performance.now();
          // A message from a frame's callback arrives as soon as that frame is drawn.
          const { port1, port2 } = new MessageChannel();
          port1.onmessage = () => pronto(performance.now() - toque);
          const ver = () => {
            if (apareceu()) port2.postMessage(null);
            else requestAnimationFrame(ver);
          };
          requestAnimationFrame(ver);
        };
        addEventListener('click', medir, { capture: true, once: true });
      }),
    sinal,
  );
  const [ms] = await Promise.all([tempo, tocar()]);
  return ms;
}
