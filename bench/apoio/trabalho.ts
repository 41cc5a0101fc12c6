import type { Page } from '@playwright/test';

type Evento = {
  name: string;
  ts: number;
  dur?: number;
  tdur?: number;
  pid: number;
  tid: number;
  args: { name?: string };
};

/** How much longer a cheap phone works at the same script. */
const CELULAR_BARATO = 6;

const SCRIPT = new Set(['EvaluateScript', 'FunctionCall', 'RunMicrotasks']);

/**
 * What the page's script works at while `agir` runs, in milliseconds of a cheap phone. The trace counts the CPU's time,
 * not the clock's, so a busy machine does not matter. Marks that the page sets (`performance.mark`) tell until when.
 * Pages within the page count too: a browser may run them elsewhere, a phone works at both.
 */
export async function medirTrabalho(page: Page, agir: () => Promise<unknown>) {
  const navegador = await page.context().newCDPSession(page);
  const eventos: Evento[] = [];
  navegador.on('Tracing.dataCollected', ({ value }) => eventos.push(...(value as unknown as Evento[])));
  await navegador.send('Tracing.start', {
    transferMode: 'ReportEvents',
    traceConfig: { includedCategories: ['devtools.timeline', 'blink.user_timing'] },
  });
  await agir().finally(async () => {
    const fim = new Promise((pronto) => navegador.once('Tracing.tracingComplete', pronto));
    await navegador.send('Tracing.end');
    await fim;
    await navegador.detach();
  });

  const lugar = ({ pid, tid }: Evento) => `${pid} ${tid}`;
  const dePaginas = new Set(
    eventos.filter(({ name, args }) => name === 'thread_name' && args.name === 'CrRendererMain').map(lugar),
  );
  const daPagina = eventos.filter((evento) => dePaginas.has(lugar(evento))).sort((a, b) => a.ts - b.ts);
  const trechos: { ts: number; ms: number }[] = [];
  const ate = new Map<string, number>();
  for (const evento of daPagina) {
    const { name, ts, dur = 0, tdur = 0 } = evento;
    if (ts < (ate.get(lugar(evento)) ?? 0) || !SCRIPT.has(name)) continue; // a call within a call is counted already
    ate.set(lugar(evento), ts + dur);
    trechos.push({ ts, ms: (tdur / 1000) * CELULAR_BARATO });
  }
  return {
    maior: Math.max(0, ...trechos.map(({ ms }) => ms)),
    /** Until all of these marks are set. */
    ate(...marcas: string[]) {
      const quando = (marca: string) => daPagina.find(({ name }) => name === marca)?.ts ?? Number.POSITIVE_INFINITY;
      const fim = Math.max(...marcas.map(quando));
      return trechos.reduce((soma, { ts, ms }) => soma + (ts < fim ? ms : 0), 0);
    },
  };
}
