import type { Servico } from '@service/servidor';
import { abrirAba, botao, campo, digitar, entrar, expect, opcao, responder, test } from './apoio';
import { adicionarServico, comecarOrcamento, darDesconto, escolherDia } from './gestos/orcamentos';

const ultimo = ({ armazem }: Servico) => armazem.listar(1, 'orcamentos').at(-1);
const partes = (servico: Servico, tabela: string) => servico.armazem.filhos(1, tabela, [ultimo(servico)?.id ?? 0]);

test('a quote is typed, outlives the end of the app, and arrives to the cent', async ({ page, servico }) => {
  await entrar(page);
  await abrirAba(page, 'Orçamentos');
  await comecarOrcamento(page);
  await expect(page.getByRole('heading', { name: /Orçamento n\. ORC-/ })).toBeVisible({ timeout: 15_000 });
  await digitar(page, 'Buscar cliente', 'Seu Nonô');
  await digitar(page, 'Referência', 'Cerca do sítio');
  await adicionarServico(page, 'Cerca elétrica', '360,00');
  await digitar(page, 'Quantidade de Cerca elétrica', '2,5');
  await page.waitForFunction(() => Object.values(localStorage).some((copia) => copia.includes('"quantidade":"2.5"')));

  await page.reload();
  await responder(page, 'Orçamento recuperado', 'OK');
  await expect(campo(page, 'Referência')).toHaveValue('Cerca do sítio');
  await adicionarServico(page, 'Aterramento', '100,00');
  await botao(page, 'Escolher data').click();
  await escolherDia(page, 15);
  await darDesconto(page, 'Serviços', '7,5');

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
  await abrirAba(page, 'Orçamentos');
  await comecarOrcamento(page);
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
