/** A start, up to the home page of a remembered session, must cost little more than that of an empty app. */
import type { Page } from '@playwright/test';
import { criarServico } from '@service/servidor';
import { construirAvulsa } from './apoio/avulso';
import { EMPRESA_GRANDE, encherEmpresa } from './apoio/empresa';
import { conferirRazao, mediana } from './apoio/medida';
import { comApp } from './apoio/navegador';

const PARTIDAS = 11;

/** From the page's request to the first frame with the tabs, and to the first in which the cards have their figures. */
const CRONOMETRO = `for (const [nome, seletor] of [['abas', '[role=tab]'], ['numeros', '[aria-label="Personalizar painel"]']]) {
  const ver = () => document.querySelector(seletor)?.checkVisibility() ? (window[nome] = performance.now()) : requestAnimationFrame(ver);
  ver();
}`;

async function partir(page: Page, endereco: string) {
  await page.goto('about:blank');
  await page.waitForTimeout(1000); // the page before lets go of the database
  await page.goto(endereco, { waitUntil: 'commit' });
  return async (marco: 'abas' | 'numeros') =>
    Number(await (await page.waitForFunction(`window.${marco}`, null, { polling: 100 })).jsonValue());
}

const vazio = await criarServico({ web: await construirAvulsa('bench/apoio/AppVazio.tsx') });
await comApp(
  (armazem) => encherEmpresa(armazem, EMPRESA_GRANDE),
  async (page) => {
    const endereco = page.url();
    await page.addInitScript(CRONOMETRO);
    const tempos = { vazio: [] as number[], abas: [] as number[], numeros: [] as number[] };
    for (let vez = 0; vez < PARTIDAS; vez++) {
      tempos.vazio.push(await (await partir(page, vazio.endereco))('abas'));
      const ate = await partir(page, endereco);
      tempos.abas.push(await ate('abas'));
      tempos.numeros.push(await ate('numeros'));
    }
    const piso = { nome: 'an empty app', ms: mediana(tempos.vazio) };
    conferirRazao("a large company's start up to the home page", mediana(tempos.abas), piso, 1.2);
    conferirRazao('up to the figures on its cards', mediana(tempos.numeros), piso, 2.8);
  },
).finally(vazio.fechar);
