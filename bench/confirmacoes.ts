/** A week of changes made without signal must be off the phone's mind as soon as the service has them. */
import { criarServico } from '@service/servidor';
import { construirAvulsa } from './apoio/avulso';
import { conferirTempo } from './apoio/medida';
import { comNavegador } from './apoio/navegador';

const MUDANCAS = 500;
const VEZES = 7;

declare const medirConfirmacoes: (quais: string, quantas: number) => Promise<number>;

const servico = await criarServico({ web: await construirAvulsa('bench/apoio/Confirmacoes.tsx') });
await comNavegador(async (page) => {
  await page.goto('/');
  await page.waitForFunction('globalThis.medirConfirmacoes');
  for (const [quais, oQue] of Object.entries({ edicoes: 'edits', criacoes: 'creations' })) {
    const tempos: number[] = [];
    for (let vez = 0; vez < VEZES; vez++)
      tempos.push(await page.evaluate(([qual, n]) => medirConfirmacoes(qual, n), [quais, MUDANCAS] as const));
    // The least disturbed one: the database works in a thread of its own, whose work no clock of the script counts.
    conferirTempo(`${MUDANCAS} confirmed ${oQue}`, Math.min(...tempos), 100);
  }
}, servico.endereco).finally(servico.fechar);
