import { randomUUID } from 'node:crypto';
import type { Page } from '@playwright/test';
import { SENHA_DEMO } from '@service/demo';
import { usuarioDaResposta } from '@/core/session/usuario';

const esperarInicio = (page: Page) => page.getByRole('tab', { name: 'Início' }).waitFor();

/** Opens the app on a phone that remembers a demo user's session. */
export async function entrar(page: Page, email = 'marina@demo.com.br') {
  const resposta = await page.request.post('/api/app/login', { data: { login: email, senha: SENHA_DEMO } });
  const entrada = await resposta.json();
  const sessao = { token: entrada.token, usuario: JSON.stringify(usuarioDaResposta(entrada)), vez: randomUUID() };
  await page.addInitScript(({ token, usuario, vez }) => {
    // Only at the next start: a later one finds what the app itself has left.
    if (window !== top || !location.protocol.startsWith('http') || localStorage.getItem(vez)) return;
    localStorage.setItem(vez, 'entrou');
    localStorage.setItem('cofre.auth_token', token);
    localStorage.setItem('cofre.auth_user', usuario);
  }, sessao);
  await page.goto('/');
  await esperarInicio(page);
}

/** Signs a demo user in by the form on show. */
export async function preencherEntrada(page: Page, email: string) {
  await page.getByLabel('E-mail').fill(email);
  await page.getByLabel('Senha', { exact: true }).fill(SENHA_DEMO);
  await page.getByRole('button', { name: 'Entrar na plataforma' }).click();
  await esperarInicio(page);
}

/** Opens the app and signs a demo user in by its form. */
export async function entrarPelaTela(page: Page, email = 'marina@demo.com.br') {
  await page.goto('/');
  await preencherEntrada(page, email);
}
