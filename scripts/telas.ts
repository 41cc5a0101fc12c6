// Takes the README's pictures from the running app and its demo company: npm run telas
import { chromium, type Page } from '@playwright/test';
import { semearDemo } from '@service/demo';
import { criarServico } from '@service/servidor';
import { abrirDoMenu, botao, entrar, sincronizar } from '../e2e/apoio';
import { construirWeb, garantirChromium } from './comum.mjs';

const TELAS: Record<string, { quem: string; abrir: (page: Page) => Promise<void> }> = {
  inicio: {
    quem: 'marina',
    async abrir(page) {
      await botao(page, 'Pausar troca automática').click();
    },
  },
  orcamento: {
    quem: 'marina',
    async abrir(page) {
      await page.getByRole('tab', { name: 'Orçamentos' }).click();
      await botao(page, /Ar-condicionado na recepção/)
        .first()
        .click();
    },
  },
  agenda: { quem: 'marina', abrir: (page) => abrirDoMenu(page, 'Agenda') },
  jornada: { quem: 'cicero', abrir: (page) => abrirDoMenu(page, 'Minha jornada') },
  projeto: {
    quem: 'marina',
    async abrir(page) {
      await abrirDoMenu(page, /^Projetos/);
      await botao(page, /Visão 3D/)
        .first()
        .click();
    },
  },
};

async function fotografar() {
  const servico = await criarServico({ semear: semearDemo, web: await construirWeb() });
  const navegador = await chromium.launch({ executablePath: (await garantirChromium()) ?? '' });
  for (const [nome, { quem, abrir }] of Object.entries(TELAS)) {
    const page = await navegador.newPage({
      baseURL: servico.endereco,
      viewport: { width: 390, height: 780 },
      locale: 'pt-BR',
      timezoneId: 'America/Sao_Paulo',
    });
    await entrar(page, `${quem}@demo.com.br`);
    await sincronizar(page);
    await abrir(page);
    await page.mouse.move(0, 0);
    await page.waitForTimeout(4000); // pictures arrive, and movements end
    await page.screenshot({ path: `docs/telas/${nome}.jpg`, quality: 80 });
    await page.close();
    console.log(`docs/telas/${nome}.jpg`);
  }
  await navegador.close();
  await servico.fechar();
}

void fotografar();
