// Draws assets/mapa anew: the turn-by-turn kit takes its markers only as picture files.
import { chromium } from 'playwright-core';
import {
  IMAGEM_DO_VEICULO,
  imagemDoPino,
  PINOS_NUMERADOS,
  PinoServico,
  VeiculoEscada,
} from '../src/features/deslocamentos/marcadores';

async function desenhar() {
  const pinos = Array.from({ length: PINOS_NUMERADOS + 1 }, (_, numero) => ({
    arquivo: imagemDoPino(numero),
    ...PinoServico({ numero, tamanho: 42 }),
  }));
  const navegador = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' });
  const pagina = await navegador.newPage({ deviceScaleFactor: 2.5 });
  for (const { arquivo, svg, largura, altura } of [...pinos, { arquivo: IMAGEM_DO_VEICULO, ...VeiculoEscada() }]) {
    await pagina.setContent(`<style>svg { width: ${largura}px; height: ${altura}px }</style>${svg}`);
    await pagina.locator('svg').screenshot({ path: `assets/mapa/${arquivo}`, omitBackground: true });
  }
  await navegador.close();
}

void desenhar();
