import type { Page } from '@playwright/test';
import { emailsDe } from '@service/base/correio';
import type { Servico } from '@service/servidor';
import { botao, digitar, expect, saudacao } from '../apoio';

export const ultimoEmail = (servico: Servico, para: string) => emailsDe(servico.armazem, para).at(-1)?.texto ?? '';
export const codigoDe = (servico: Servico, para: string) => /\d{6}/.exec(ultimoEmail(servico, para))?.[0] ?? '';

/** Digits typed by hand; the phone may fill them in as well. */
export const campoDoCodigo = (page: Page) => page.getByRole('textbox', { name: /^Código de 6 números/ });

/** Opens the app and asks for an account by the short form. */
export async function cadastrarRapido(page: Page, nome: string, email: string, senha: string) {
  await page.goto('/');
  await botao(page, 'Criar minha conta grátis').click();
  await digitar(page, 'Seu nome', nome);
  await digitar(page, 'E-mail', email);
  await digitar(page, 'Crie uma senha', senha);
  await botao(page, 'Criar minha conta').click();
}

/** From a new company's first screen to its home, with one area of work. */
export async function passarPeloPrimeiroAcesso(page: Page, area = 'Telefonia') {
  await page.getByRole('checkbox', { name: area }).click();
  await botao(page, 'Confirmar e continuar →').click();
  await botao(page, 'Pular por agora, completar depois →').click();
}

/** Answers the home page's request with the mailed code. */
export async function confirmarEmail(page: Page, servico: Servico, email: string) {
  await botao(page, 'Digitar o código').click();
  await campoDoCodigo(page).fill(` ${codigoDe(servico, email)}`); // as it comes from the mail
  await botao(page, 'Confirmar').click();
  await expect(page.getByText('Confirme seu e-mail')).toBeHidden();
}

/** Answers the home page's request for the company's data with what the registry knows. */
export async function completarPeloCnpj(page: Page, cnpj: string) {
  await botao(page, 'Completar agora').click();
  await digitar(page, 'CNPJ', cnpj);
  await expect(page.getByText('Dados encontrados. Confira abaixo.')).toBeVisible();
  await botao(page, 'Salvar').click();
  await saudacao(page).waitFor(); // the form leaves by itself
}
