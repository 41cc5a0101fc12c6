import { test as base } from '@playwright/test';
import { semearDemo } from '../service/demo';
import { criarServico, type Servico } from '../service/servidor';

/** Every test has a demo company of its own, on a free port. */
export const test = base.extend<{ servico: Servico }>({
  // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the fixtures' names from this pattern.
  servico: async ({}, usar) => {
    const servico = await criarServico({ semear: semearDemo, web: process.env.PASTA_WEB });
    await usar(servico);
    await servico.fechar();
  },
  baseURL: async ({ servico }, usar) => usar(servico.endereco),
  page: async ({ page }, usar) => {
    const erros: Error[] = [];
    page.on('pageerror', (erro) => erros.push(erro));
    await usar(page);
    if (erros.length > 0) throw new Error(`The page reported an error: ${erros[0]?.stack}`);
  },
});

export { expect } from '@playwright/test';
