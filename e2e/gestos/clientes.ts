import type { Page } from '@playwright/test';
import { abrirDoMenu, botao, digitar } from '../apoio';

/** Opens the list of clients, from a screen with the tabs. */
export async function abrirClientes(page: Page) {
  await abrirDoMenu(page, 'Clientes');
  await page.getByRole('heading', { name: 'Clientes', exact: true }).waitFor();
}

/** A client in the list. */
export const clienteNaLista = (page: Page, nome: string) =>
  page.getByRole('button', { name: new RegExp(`^${nome}(,|$)`) });

/** Waits until the phone has its clients, and ends at their list. */
export async function verCliente(page: Page, nome: string) {
  await abrirClientes(page);
  await clienteNaLista(page, nome).waitFor();
}

/** Gives a client another name, and ends at the list. */
export async function renomearCliente(page: Page, de: string, para: string) {
  await abrirClientes(page);
  await clienteNaLista(page, de).click();
  await botao(page, 'Editar cliente').click();
  await digitar(page, 'Nome completo *', para);
  await botao(page, 'Salvar alterações').click();
  await page.getByRole('heading', { name: para }).first().waitFor();
  await botao(page, 'Voltar').click();
  await clienteNaLista(page, para).waitFor();
}
