import type { Page } from '@playwright/test';
import { test as base } from './apoio';

/** Sets the clocks of the service and of these phones to a time in São Paulo ("2031-01-27 09:00"); they run on from there. */
type Acertar = (quando: string, ...aparelhos: Page[]) => Promise<void>;

/** For journeys that last days, or must not depend on the day on which they are run. */
export const test = base.extend<{ acertarRelogios: Acertar }>({
  // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the fixtures' names from this pattern.
  acertarRelogios: async ({}, usar) => {
    // The service lives in this process.
    const Verdadeira = Date;
    let adiantamento = 0;
    const agora = () => Verdadeira.now() + adiantamento;
    globalThis.Date = new Proxy(Verdadeira, {
      construct: (alvo, argumentos) => Reflect.construct(alvo, argumentos.length > 0 ? argumentos : [agora()]),
      get: (alvo, nome) => (nome === 'now' ? agora : Reflect.get(alvo, nome)),
    });
    await usar(async (quando, ...aparelhos) => {
      adiantamento = Verdadeira.parse(`${quando.replace(' ', 'T')}:00-03:00`) - Verdadeira.now();
      for (const aparelho of aparelhos) await aparelho.clock.setSystemTime(agora());
    });
    globalThis.Date = Verdadeira;
  },
});
