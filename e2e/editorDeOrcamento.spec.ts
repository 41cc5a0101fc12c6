import type { Page } from '@playwright/test';
import type { Servico } from '@service/servidor';
import { diaCivilISO, somarDias } from '@/core/datas';
import { formatDatePT } from '@/ui/textos/formatos';
import { botao, entrar, expect, responder, test } from './apoio';

const ultimo = ({ armazem }: Servico) => armazem.listar(1, 'orcamentos').at(-1);
const partes = (servico: Servico, tabela: string) => servico.armazem.filhos(1, tabela, [ultimo(servico)?.id ?? 0]);
const campo = (page: Page, nome: string) => page.getByLabel(nome, { exact: true });
const opcao = (page: Page, nome: string) => page.getByRole('radio', { name: nome, exact: true });

async function comecar(page: Page) {
  await page.getByRole('tab', { name: 'Orçamentos' }).click();
  await botao(page, /Novo orçamento/)
    .first()
    .click();
  await botao(page, 'Instalação').click();
}

async function escolherDia(page: Page, daquiA: number) {
  const dia = botao(page, formatDatePT(somarDias(diaCivilISO(), daquiA)));
  await botao(page, 'Próximo mês').waitFor();
  if (!(await dia.isVisible())) await botao(page, 'Próximo mês').click();
  await dia.click();
}

async function adicionarServico(page: Page, descricao: string, preco: string) {
  await botao(page, '+ adicionar manualmente').first().click();
  await campo(page, 'Descrição *').fill(descricao);
  await botao(page, /Quantidade e preço/).click();
  await campo(page, 'Preço unitário (R$) *').fill(preco);
  await botao(page, '+ Adicionar').click();
}

test('a quote is typed, outlives the end of the app, and arrives to the cent', async ({ page, servico }) => {
  await entrar(page);
  await comecar(page);
  await expect(page.getByRole('heading', { name: /Orçamento n\. ORC-/ })).toBeVisible({ timeout: 15_000 });
  await campo(page, 'Buscar cliente').fill('Seu Nonô');
  await campo(page, 'Referência').fill('Cerca do sítio');
  await adicionarServico(page, 'Cerca elétrica', '360,00');
  await campo(page, 'Quantidade de Cerca elétrica').fill('2,5');
  await page.waitForFunction(() => Object.values(localStorage).some((copia) => copia.includes('"quantidade":"2.5"')));

  await page.reload();
  await responder(page, 'Orçamento recuperado', 'OK');
  await expect(campo(page, 'Referência')).toHaveValue('Cerca do sítio');
  await adicionarServico(page, 'Aterramento', '100,00');
  await botao(page, 'Escolher data').click();
  await escolherDia(page, 15);
  await botao(page, 'Desconto e taxas').click();
  await opcao(page, '%').first().click();
  await campo(page, 'Outro %').fill('7,5');

  await botao(page, 'Condições comerciais').click();
  await botao(page, '+ Nova condição de pagamento').click();
  for (const escolha of ['Sinal + restante', '30%', 'PIX', 'Em parcelas', '3×']) await opcao(page, escolha).click();
  await opcao(page, 'Cartão de crédito').last().click();
  await botao(page, /^Simular taxa do cartão/).click();
  await botao(page, 'Confirmar').click();
  await botao(page, 'Salvar condição').click();
  await expect(page.getByText('taxa embutida')).toBeVisible();

  await botao(page, 'Salvar').click();
  await responder(page, 'Orçamento salvo!', 'OK');
  await expect(botao(page, /Seu Nonô/)).toContainText('R$ 925,00');
  await expect
    .poll(() => ultimo(servico), { timeout: 15_000 })
    .toMatchObject({ status: 'aguardando_aprovacao', total: 925, validade_dias: 15, referencia: 'Cerca do sítio' });
  expect(partes(servico, 'orcamento_itens').map(({ total }) => total)).toEqual([900, 100]);
  expect(partes(servico, 'orcamento_condicoes_pagamento')).toMatchObject([
    { taxa_modo: 'repassar', descricao: expect.stringContaining('Entrada 30%: R$ 277,50 (PIX)') },
  ]);
});

test('a draft that holds only a booking asks before it goes, and takes the booking along', async ({
  page,
  servico,
}) => {
  const quantos = (tabela: string) => servico.armazem.listar(1, tabela).length;
  const antes = quantos('orcamentos');
  await entrar(page);
  await comecar(page);
  await botao(page, 'Agendar visita').click();
  await botao(page, 'Selecionar data').click();
  await escolherDia(page, 3);
  await page.getByRole('radiogroup', { name: 'Hora' }).getByRole('radio', { name: '10' }).click();
  await opcao(page, '2h').click();
  await botao(page, 'Salvar agendamento').click();
  await responder(page, 'Agendamento salvo!', 'OK');
  await expect
    .poll(() => partes(servico, 'orcamento_agendamentos'), { timeout: 15_000 })
    .toMatchObject([{ hora_inicio: '10:00', hora_fim: '12:00' }]);

  await botao(page, 'Voltar').click();
  await responder(page, 'Descartar rascunho?', 'Continuar editando');
  await botao(page, 'Voltar').click();
  await responder(page, 'Descartar rascunho?', 'Sair sem salvar');
  await expect(botao(page, 'Agendar visita')).toBeHidden();
  await expect.poll(() => quantos('orcamentos'), { timeout: 15_000 }).toBe(antes);
});
