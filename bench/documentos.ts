/** A quote's document is built at every switch, and its preview is cut into sheets at every load. */
import { documentoDeTeste } from '@/features/documentos/orcamentoDeTeste';
import { conferirRazao, conferirTempo, mediana, medianas } from './apoio/medida';
import { comNavegador } from './apoio/navegador';

const { montar } = await medianas({ montar: () => documentoDeTeste('classic') });
conferirTempo('building a quote of 60 lines', montar, 50);

const html = documentoDeTeste('classic', { linhas: 300, preview: true }).replace(
  "addEventListener('load', paginar);",
  '',
);
const MEDIR = `(() => {
  const medir = (tarefa) => { const inicio = performance.now(); tarefa(); document.body.offsetHeight; return performance.now() - inicio; };
  document.body.style.display = 'none';
  document.body.offsetHeight;
  return [medir(() => { document.body.style.display = ''; }), medir(paginar)];
})()`;

await comNavegador(async (page) => {
  const medidas: [number, number][] = [];
  for (let vez = 0; vez < 9; vez++) {
    await page.setContent(html);
    medidas.push(await page.evaluate<[number, number]>(MEDIR));
  }
  const corrido = { nome: 'one layout of the flowing document', ms: mediana(medidas.map(([ms]) => ms)) };
  conferirRazao('cutting 300 lines into sheets', mediana(medidas.map(([, ms]) => ms)), corrido, 3);
});
