/** A feed of 300 posts with pictures scrolls without long frames, and keeps only the cards near the screen. */
import { PLATAFORMA } from '@service/base/correio';
import { semearDemo } from '@service/demo';
import { imagemDaDemo } from '@service/features/rede/demo/imagens';
import { criarServico } from '@service/servidor';
import { entrar } from '../e2e/sessao';
import { construirWeb } from '../scripts/comum.mjs';
import { conferirTempo } from './apoio/medida';
import { comNavegador } from './apoio/navegador';

const POSTS = 300;

const servico = await criarServico({ semear: semearDemo, web: await construirWeb() });
const { armazem } = servico;
const midias = [{ id: 1, ordem: 0, tipo: 'imagem', url: imagemDaDemo(armazem, 'solar') }];
const post = { autor_id: 6, tipo: 'foto', tags: [], midias, votos: {}, reacoes: { 7: 'fogo' }, favoritos: [] };
for (let n = POSTS; n > 0; n--)
  armazem.gravar(PLATAFORMA, 'rede_posts', { ...post, corpo: `Obra ${n}.`, criado_em: armazem.agora() });

const { quadros, cartoes } = await comNavegador(async (page) => {
  await entrar(page);
  await page.getByRole('tab', { name: 'BrovelaBook' }).click();
  return page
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
        if (quadros.push(agora - antes) > 10_000) throw new Error('The feed never reached its last post.');
        antes = agora;
        cartoes = Math.max(cartoes, lista.querySelectorAll('article').length);
      }
      return { quadros: quadros.sort((a, b) => a - b), cartoes };
    }, `Obra ${POSTS}.`);
}, servico.endereco).finally(servico.fechar);
const longos = quadros.filter((ms) => ms > 32).length;
console.log(`At most ${cartoes} cards at a time; ${longos} of ${quadros.length} frames above 32 ms.`);
conferirTempo('The longest frame of a feed of 300 posts', quadros.at(-1) ?? 0, 32);
