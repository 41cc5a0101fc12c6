/** A start, up to the home page of a remembered session, must cost little more than that of an empty app. */
import fs from 'node:fs';
import path from 'node:path';
import type { Page } from '@playwright/test';
import { criarServico } from '@service/servidor';
import { AMBIENTE_EXPO, rodarPacote } from '../scripts/comum.mjs';
import { EMPRESA_GRANDE, encherEmpresa } from './apoio/empresa';
import { conferirRazao, mediana } from './apoio/medida';
import { comApp } from './apoio/navegador';

const PARTIDAS = 11;

/** A project of one file, which borrows this one's packages and its way of bundling. */
async function construirVazio() {
  const projeto = path.resolve('dist-web/vazio');
  const raiz = JSON.stringify(process.cwd());
  const arquivos = {
    'package.json': JSON.stringify({ ...JSON.parse(fs.readFileSync('package.json', 'utf8')), main: 'AppVazio.tsx' }),
    'AppVazio.tsx': fs.readFileSync('bench/apoio/AppVazio.tsx', 'utf8'),
    'metro.config.js': `const config = require('expo/metro-config').getDefaultConfig(__dirname);
      config.resolver.assetExts.push('wasm');
      config.transformer.getTransformOptions = require(${raiz} + '/metro.config.js').transformer.getTransformOptions;
      config.watchFolders = [__dirname, ${raiz} + '/node_modules'];
      config.resolver.nodeModulesPaths = [${raiz} + '/node_modules'];
      module.exports = config;`,
  };
  fs.mkdirSync(projeto, { recursive: true });
  for (const [nome, texto] of Object.entries(arquivos)) fs.writeFileSync(path.join(projeto, nome), texto);
  const opcoes = { env: AMBIENTE_EXPO, cwd: projeto, stdio: ['ignore', 'ignore', 'inherit'] };
  if ((await rodarPacote('expo', ['export', '--platform', 'web'], opcoes)) !== 0)
    throw new Error('The empty app could not be built.');
  return path.join(projeto, 'dist');
}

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

const vazio = await criarServico({ web: await construirVazio() });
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
    conferirRazao("a large company's start up to the home page", mediana(tempos.abas), piso, 2);
    const numeros = mediana(tempos.numeros);
    console.log(
      `         up to the figures on its cards: ${numeros.toFixed(0)} ms, ${(numeros / piso.ms).toFixed(2)} times`,
    );
  },
).finally(vazio.fechar);
