// Draws assets/marca anew: the pictures in which Android wants the app's mark (ui/widgets/Marca.tsx).
import { chromium } from 'playwright-core';

const QUADRO = 'background: #00b7c2';

/** The mark's strokes, on so many hundredths of a square. */
const marca = (parte, ponta = '#f97316') => `
  <svg viewBox="0 0 24 24" width="${parte}%" fill="#fff">
    <polyline points="4,19 9,19 9,12 15,12 15,5 20,5" fill="none" stroke="#fff" stroke-width="2.6"
      stroke-linecap="round" stroke-linejoin="round" />
    <circle cx="4" cy="19" r="2.8" />
    <circle cx="20" cy="5" r="3" fill="${ponta}" />
  </svg>`;

const IMAGENS = {
  'icone.png': { lado: 1024, svg: marca(68), estilo: QUADRO },
  // Launchers cut these to a shape of their own: a third of each side can go.
  'frente.png': { lado: 1024, svg: marca(45) },
  'silhueta.png': { lado: 1024, svg: marca(45, '#fff') },
  'abertura.png': { lado: 512, svg: marca(68), estilo: `${QUADRO}; border-radius: 28%` },
  'notificacao.png': { lado: 96, svg: marca(100, '#fff') },
};

const navegador = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' });
const pagina = await navegador.newPage();
for (const [arquivo, { lado, svg, estilo = '' }] of Object.entries(IMAGENS)) {
  await pagina.setContent(
    `<main style="width: ${lado}px; height: ${lado}px; display: grid; place-items: center; ${estilo}">${svg}</main>`,
  );
  await pagina.locator('main').screenshot({ path: `assets/marca/${arquivo}`, omitBackground: true });
}
await navegador.close();
