import type { Page } from '@playwright/test';

type Evento = { name: string; ts: number; dur?: number; tdur?: number; pid: number; tid: number };

/** How much longer a cheap phone works at the same script. */
const CELULAR_BARATO = 6;

const SCRIPT = new Set(['EvaluateScript', 'FunctionCall', 'RunMicrotasks']);

/**
 * What the page's script works at while `agir` runs, in milliseconds of a cheap phone. The trace counts the CPU's time,
 * not the clock's, so a busy machine does not matter. Marks that the page sets (`performance.mark`) tell until when.
 */
export async function medirTrabalho(page: Page, agir: () => Promise<unknown>) {
  const navegador = await page.context().newCDPSession(page);
  const eventos: Evento[] = [];
  navegador.on('Tracing.dataCollected', ({ value }) => eventos.push(...(value as unknown as Evento[])));
  await navegador.send('Tracing.start', {
    transferMode: 'ReportEvents',
    traceConfig: { includedCategories: ['devtools.timeline', 'blink.user_timing'] },
  });
  await page.evaluate(() => performance.mark('começo'));
  await agir().finally(async () => {
    const fim = new Promise((pronto) => navegador.once('Tracing.tracingComplete', pronto));
    await navegador.send('Tracing.end');
    await fim;
    await navegador.detach();
  });

  const comeco = eventos.find(({ name }) => name === 'começo');
  const trechos: { ts: number; ms: number }[] = [];
  let ate = 0;
  const daPagina = eventos.filter(({ pid, tid }) => pid === comeco?.pid && tid === comeco.tid);
  for (const { name, ts, dur = 0, tdur = 0 } of daPagina.sort((a, b) => a.ts - b.ts)) {
    if (ts < ate || !SCRIPT.has(name)) continue; // a call within a call is counted already
    ate = ts + dur;
    trechos.push({ ts, ms: (tdur / 1000) * CELULAR_BARATO });
  }
  return {
    maior: Math.max(0, ...trechos.map(({ ms }) => ms)),
    ate(marca: string) {
      const fim = daPagina.find(({ name }) => name === marca)?.ts ?? Number.POSITIVE_INFINITY;
      return trechos.reduce((soma, { ts, ms }) => soma + (ts < fim ? ms : 0), 0);
    },
  };
}
