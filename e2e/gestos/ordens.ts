import type { Page } from '@playwright/test';
import { abrirAba, assinarNoQuadro, botao, expect, responder, voltar } from '../apoio';

/** On an order's screen, with the location allowed. */
export async function iniciarDeslocamento(page: Page) {
  await botao(page, 'Iniciar deslocamento').click();
  await responder(page, 'Iniciar deslocamento', 'Iniciar deslocamento');
  await expect(page.getByText(/^Localização ativa/)).toBeVisible();
}

/** From an order's "Execução", and back to it. */
export async function fotografarAntesEDepois(page: Page) {
  await botao(page, 'Foto').click();
  for (const [categoria, imagem] of Object.entries({ Antes: 'clientes', Depois: 'agenda' })) {
    await abrirAba(page, categoria);
    const seletor = page.waitForEvent('filechooser');
    await botao(page, 'Galeria').click();
    await (await seletor).setFiles(`assets/icons/${imagem}.png`);
    await page.getByRole('tab', { name: `${categoria} 1` }).waitFor();
  }
  await voltar(page);
}

/** The client signs on the phone. */
export async function colherAssinatura(page: Page) {
  await assinarNoQuadro(page);
  await botao(page, 'Confirmar recebimento do serviço').click();
  await responder(page, 'Assinatura registrada!', 'OK');
}
