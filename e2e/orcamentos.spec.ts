import type { Page } from '@playwright/test';
import type { Servico } from '@service/servidor';
import { assinarNoQuadro, botao, digitar, entrar, expect, responder, test } from './apoio';
import { aprovarNoLink } from './gestos/orcamentos';

const CLIENTE = 'Condomínio Residencial Jardim das Acácias Bloco B';

/** A quote of R$ 300 or R$ 500. */
function semear({ armazem }: Servico) {
  const gravar = (tabela: string, registro: Record<string, unknown>) => armazem.gravar(1, tabela, registro).id;
  const orcamento_id = gravar('orcamentos', {
    numero: 'ORC-0900',
    status: 'aguardando_aprovacao',
    total: 800,
    criado_em: armazem.agora(),
    cliente_id: gravar('clientes', { nome: CLIENTE, celular: '31998124407' }),
    cliente_nome: CLIENTE,
  });
  for (const [nome, total] of Object.entries({ Básica: 300, Completa: 500 })) {
    const pacote_id = gravar('orcamento_pacotes', { orcamento_id, nome });
    const linha = { tipo: 'servico', descricao: `Cerca ${nome}`, quantidade: 1, preco_unit: total, total };
    gravar('orcamento_itens', { orcamento_id, pacote_id, ...linha });
  }
  const descricao = 'Básica: 2× de R$ 150,00 · Total: R$ 300,00\nCompleta: 2× de R$ 250,00 · Total: R$ 500,00';
  gravar('orcamento_condicoes_pagamento', { orcamento_id, titulo: '2× no boleto', num_parcelas: 2, descricao });
  gravar('catalogo', { descricao: 'Zumbidor de portão', tipo: 'produto', preco: 50, ativo: 1, unidade: 'un' });
  return () => armazem.listar(1, 'os').filter((os) => os.orcamento_id === orcamento_id);
}

const cartao = (page: Page) => botao(page, new RegExp(CLIENTE));

async function abrirLista(page: Page) {
  await entrar(page);
  await page.getByRole('tab', { name: 'Orçamentos' }).click();
  await expect(cartao(page)).toContainText('R$ 300,00 – R$ 500,00');
}

async function maisAcoes(page: Page, acao: string | RegExp) {
  await botao(page, 'Mais ações').click();
  await page.getByRole('dialog').getByRole('button', { name: acao }).click();
}

test('the client approves on his link, and the job is booked', async ({ page, servico, browser, context }) => {
  const ordens = semear(servico);
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await abrirLista(page);
  await cartao(page).click();

  await botao(page, 'Ofertas do orçamento').click();
  await botao(page, '+ Nova oferta').click();
  await page.getByPlaceholder('Buscar no catálogo…').fill('zumbidor');
  await botao(page, /^Zumbidor de portão/).click();
  await digitar(page, 'Desconto %', '10');
  await expect(page.getByText('De R$ 50,00 por')).toBeVisible();
  const enviada = page.waitForResponse(/\/push$/);
  await botao(page, 'Adicionar oferta').dblclick();
  await enviada;

  await botao(page, 'Link').click();
  await botao(page, /^Copiar link do orçamento online/).click();
  await responder(page, 'Link copiado!', 'OK');
  const cliente = await browser.newPage();
  await cliente.goto(await page.evaluate(() => navigator.clipboard.readText()));
  await cliente.getByRole('radio', { name: /Completa/ }).check();
  await cliente.getByRole('checkbox', { name: /Zumbidor/ }).check();
  await expect(cliente.getByText('R$ 545,00')).toBeVisible();
  await aprovarNoLink(cliente, 'Dona Lúcia', '4407');
  await expect(cliente.getByText('2× de R$ 272,50')).toBeVisible();
  await cliente.close();

  const sincronizar = async () => {
    const recebido = page.waitForResponse(/\/sync\?/);
    await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
    await recebido;
  };
  await sincronizar();
  await botao(page, 'Agora não').click();
  await expect(page.getByText('Dona Lúcia')).toBeVisible();
  await botao(page, 'Itens do orçamento').click();
  await expect(page.getByRole('tab', { name: /Completa.*aprovada/ })).toHaveAttribute('aria-selected', 'true');

  await expect(botao(page, 'Agora não')).toBeHidden(); // while it fades, a sheet keeps the keyboard
  await digitar(page, 'Data', '04/03/2031');
  await page.getByRole('radio', { name: 'Tainá Ribeiro' }).click();
  await page.getByRole('radio', { name: '14:00' }).click();
  await page.getByRole('radio', { name: '2h' }).click();
  await sincronizar();
  await botao(page, 'AGENDAR').click();
  await responder(page, 'Agendado', 'OK');
  await expect(page.getByText('OS agendada para 04/03/2031.')).toBeVisible();
  await expect
    .poll(ordens)
    .toMatchObject([{ valor: 545, hora_prevista: '14:00', duracao_prevista_min: 120, tecnico_nome: 'Tainá Ribeiro' }]);

  await botao(page, 'Voltar').click();
  await expect(cartao(page)).toContainText(/Aprovado.*R\$\s545,00Completa.*agendada/);
});

test('signed on the phone: a refusal is told and undone, a payment holds the approval', async ({ page, servico }) => {
  const ordens = semear(servico);
  await abrirLista(page);
  const assinar = async () => {
    await expect(botao(page, 'Confirmar aprovação')).toBeDisabled();
    await page.getByRole('radio', { name: 'Básica' }).click();
    await assinarNoQuadro(page);
    await botao(page, 'Confirmar aprovação').click();
  };

  await cartao(page).click({ delay: 800 });
  await botao(page, 'Aprovar manualmente').click();
  await page.route('**/push', (pedido) => {
    const erros = [{ queue_id: pedido.request().postDataJSON()[0].queue_id, erro: 'O cadastro está fechado.' }];
    return pedido.fulfill({ json: { ok: true, synced: [], erros } });
  });
  await assinar();
  await responder(page, 'Aprovação recusada', 'OK');
  await page.unroute('**/push');
  await cartao(page).click();
  await expect(page.getByRole('alert')).toContainText('O cadastro está fechado.');
  await botao(page, 'Desfazer aprovação').click();
  await responder(page, 'Desfazer aprovação', 'Desfazer');

  await expect(botao(page, 'Ofertas do orçamento')).toBeVisible();
  await maisAcoes(page, 'Aprovar manualmente');
  await assinar();
  await expect(page.getByText('A OS já foi criada — falta agendar.')).toBeVisible();
  await responder(page, 'Aprovado!', 'OK');
  await botao(page, 'Agora não').click();
  await expect(page.getByRole('img', { name: 'Assinatura do cliente' })).toBeVisible();
  expect(ordens()).toMatchObject([{ valor: 300 }]);

  await maisAcoes(page, 'Marcar como pago');
  const pago = page.waitForResponse(/pagamento\/marcar/);
  await botao(page, 'Pix').click();
  await pago;
  await maisAcoes(page, 'Desfazer aprovação');
  await responder(page, 'Desfaça o pagamento antes', 'OK');
  await maisAcoes(page, 'Pago via Pix (desfazer)');
  await responder(page, 'Desfazer', 'Remover');
  await maisAcoes(page, 'Desfazer aprovação');
  await responder(page, 'Desfazer aprovação', 'Desfazer');
  await expect(botao(page, 'Ofertas do orçamento')).toBeVisible();
  expect(ordens()).toEqual([]);
});
