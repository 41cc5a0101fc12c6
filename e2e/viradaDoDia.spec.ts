import type { Page } from '@playwright/test';
import { abrirAba, abrirDoMenu, entrar, expect, texto } from './apoio';
import { test } from './relogio';

const abrirRotaDoDia = async (page: Page) => {
  await abrirAba(page, 'Agenda');
  await texto(page, /^Rota do dia · /).click();
};

test('left open overnight, each screen shows the new day without a tap', async ({ page, acertarRelogios }) => {
  await acertarRelogios('2031-02-02 07:00', page);
  await entrar(page, 'cicero@demo.com.br');
  for (const [dia, abrir] of [
    [2, () => abrirAba(page, 'Início')],
    [3, () => abrirAba(page, 'Agenda')],
    [4, () => abrirDoMenu(page, 'Minha jornada')],
    [5, () => abrirRotaDoDia(page)],
  ] as const) {
    const mostrado = (qual: number) => texto(page, new RegExp(`\\b${qual} de fevereiro`));
    await abrir();
    await expect(mostrado(dia)).toBeVisible();
    await acertarRelogios(`2031-02-0${dia + 1} 07:00`, page); // the very same hour
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    await expect(mostrado(dia + 1)).toBeVisible();
    await expect(mostrado(dia)).toBeHidden();
  }
});
