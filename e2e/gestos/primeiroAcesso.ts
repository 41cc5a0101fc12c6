import type { Page } from '@playwright/test';
import { botao } from '../apoio';

/** From a new company's first screen to its home, with one area of work. */
export async function passarPeloPrimeiroAcesso(page: Page, area = 'Telefonia') {
  await page.getByRole('checkbox', { name: area }).click();
  await botao(page, 'Confirmar e continuar →').click();
  await botao(page, 'Pular por agora, completar depois →').click();
}
