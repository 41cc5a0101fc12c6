import type { Page } from '@playwright/test';
import { diaCivilISO, somarDias } from '@/core/datas';
import { formatDatePT } from '@/ui/textos/formatos';
import { botao, campo, digitar, expect, opcao } from '../apoio';

/** From the list of quotes to the editor of a new one. */
export async function comecarOrcamento(page: Page) {
  await botao(page, /Novo orçamento/)
    .first()
    .click();
  await botao(page, 'Instalação').click();
}

/** In an open calendar, the day so many days from today. */
export async function escolherDia(page: Page, daquiA: number) {
  const dia = botao(page, formatDatePT(somarDias(diaCivilISO(), daquiA)));
  await botao(page, 'Próximo mês').waitFor();
  if (!(await dia.isVisible())) await botao(page, 'Próximo mês').click();
  await dia.click();
}

/** A line that the catalogue doesn't have. */
export async function adicionarServico(page: Page, descricao: string, preco: string) {
  await botao(page, '+ adicionar manualmente').first().click();
  await digitar(page, 'Descrição *', descricao);
  await botao(page, /Quantidade e preço/).click();
  await digitar(page, 'Preço unitário (R$) *', preco);
  await botao(page, '+ Adicionar').click();
}

/** The editor has each of these controls twice, in this order. */
const SECOES = { Serviços: 0, Produtos: 1 };
type Secao = keyof typeof SECOES;

export async function adicionarDoCatalogo(page: Page, secao: Secao, descricao: string, quantidade = '1') {
  await campo(page, 'Buscar no catálogo...').nth(SECOES[secao]).fill(descricao);
  await botao(page, new RegExp(`R\\$.*${descricao}`)).click();
  await digitar(page, `Quantidade de ${descricao}`, quantidade);
}

export async function darDesconto(page: Page, secao: Secao, percentual: string) {
  await botao(page, 'Desconto e taxas').click();
  await opcao(page, '%').nth(SECOES[secao]).click();
  await digitar(page, 'Outro %', percentual);
}

/** Takes a line that all versions share into one of them. */
export async function porNaVersao(page: Page, descricao: string, versao: string) {
  const linhas = page.locator('div', { has: campo(page, `Quantidade de ${descricao}`) });
  await linhas.filter({ hasText: 'Comum a todas' }).last().getByRole('button', { name: 'Comum a todas' }).click();
  await botao(page, `${versao}. Só nesta versão`).click();
  await expect(page.getByRole('dialog')).toBeHidden();
}

/** From a quote's screen: gives the number that the chat opens with, and the link in its message. */
export async function enviarPorWhatsApp(page: Page) {
  await page.context().route('https://wa.me/**', (rota) => rota.fulfill({ body: '' }));
  const [conversa] = await Promise.all([page.context().waitForEvent('page'), botao(page, 'WhatsApp').click()]);
  await conversa.waitForURL(/wa\.me/);
  const { pathname, searchParams } = new URL(conversa.url());
  await conversa.close();
  return { telefone: pathname.slice(1), link: /http\S+/.exec(searchParams.get('text') ?? '')?.[0] ?? '' };
}

/** On the client's page. */
export async function aprovarNoLink(cliente: Page, nome: string, finalDoTelefone: string) {
  await digitar(cliente, 'Seu nome completo', nome);
  await digitar(cliente, '4 últimos dígitos do seu telefone', finalDoTelefone);
  await botao(cliente, 'Aprovar').click();
  await expect(cliente.getByText('Orçamento aprovado. Obrigado!')).toBeVisible();
}
