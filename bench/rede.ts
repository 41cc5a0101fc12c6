/** A feed of 300 posts with pictures scrolls without long frames, and keeps only the cards near the screen. */
import type { Page } from '@playwright/test';
import { PLATAFORMA } from '@service/base/correio';
import { semearDemo } from '@service/demo';
import { imagemDaDemo } from '@service/features/rede/demo/imagens';
import { criarServico } from '@service/servidor';
import { entrar } from '../e2e/sessao';
import { construirWeb } from '../scripts/comum.mjs';
import { conferirTamanho, conferirTempo } from './apoio/medida';
import { comNavegador } from './apoio/navegador';

const POSTS = 300;
/** By then the list holds as many cards as it ever will. */
const PRIMEIROS = 60;

const servico = await criarServico({ semear: semearDemo, web: await construirWeb() });
const { armazem } = servico;
const midias = [{ id: 1, ordem: 0, tipo: 'imagem', url: imagemDaDemo(armazem, 'solar') }];
const post = { autor_id: 6, tipo: 'foto', tags: [], midias, votos: {}, reacoes: { 7: 'fogo' }, favoritos: [] };
for (let n = POSTS; n > 0; n--)
  armazem.gravar(PLATAFORMA, 'rede_posts', { ...post, corpo: `Obra ${n}.`, criado_em: armazem.agora() });

/** Scrolls on, 60 points a frame, until the list holds that post. */
const rolarAte = (page: Page, obra: number) =>
  page
    .getByRole('article')
    .first()
    .evaluate(async (primeiro, ultimo) => {
      let lista = primeiro;
      while (lista.parentElement && getComputedStyle(lista).overflowY !== 'auto') lista = lista.parentElement;
      const quadros: number[] = [];
      let cartoes = 0;
      for (let antes = await new Promise(requestAnimationFrame); !lista.textContent?.includes(ultimo); ) {
        lista.scrollTop += 60;
        const agora = await new Promise(requestAnimationFrame);
        if (quadros.push(agora - antes) > 10_000) throw new Error(`The feed never reached "${ultimo}"`);
        antes = agora;
        cartoes = Math.max(cartoes, lista.querySelectorAll('article').length);
      }
      return { quadros, cartoes };
    }, `Obra ${obra}.`);

/** The bytes that the script and the page's elements hold on to. */
async function memoriaRetida(page: Page) {
  const navegador = await page.context().newCDPSession(page);
  await navegador.send('HeapProfiler.collectGarbage');
  const { usedSize, embedderHeapUsedSize } = await navegador.send('Runtime.getHeapUsage');
  return usedSize + embedderHeapUsedSize;
}

await comNavegador(async (page) => {
  await entrar(page);
  await page.getByRole('button', { name: 'Personalizar painel' }).waitFor(); // the phone's first pull is over
  await page.getByRole('tab', { name: 'BrovelaBook' }).click();
  const comeco = await rolarAte(page, PRIMEIROS);
  const antes = await memoriaRetida(page);
  const resto = await rolarAte(page, POSTS);
  const depois = await memoriaRetida(page);

  const quadros = [...comeco.quadros, ...resto.quadros];
  const longos = quadros.filter((ms) => ms > 32).length;
  const cartoes = Math.max(comeco.cartoes, resto.cartoes);
  console.log(`At most ${cartoes} cards at a time; ${longos} of ${quadros.length} frames above 32 ms.`);
  conferirTempo('The longest frame of a feed of 300 posts', Math.max(...quadros), 32);
  conferirTamanho(`Memory gained from post ${PRIMEIROS} on, over ${(antes / 1e6).toFixed(0)} MB`, depois - antes, 3);
}, servico.endereco).finally(servico.fechar);
