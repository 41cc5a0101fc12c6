import fs from 'node:fs';
import type { Page } from '@playwright/test';
import { lerAjustes } from '@service/features/orcamentos/valores';
import type { Servico } from '@service/servidor';
import { documentoDeTeste } from '@/features/documentos/orcamentoDeTeste';
import { abrirRota, botao, entrar, expect, responder, test } from './apoio';

const CLIENTE = 'Padaria Central do Bairro';

/** Opens a quote of 60 common lines and two versions, of which the client approved the second. */
async function abrirOrcamento(page: Page, { armazem }: Servico) {
  const gravar = (tabela: string, registro: Record<string, unknown>) => armazem.gravar(1, tabela, registro).id;
  const orcamento_id = gravar('orcamentos', {
    numero: '15',
    status: 'aprovado',
    total: 1400,
    cliente_nome: CLIENTE,
    pacote_aprovado_nome: 'Completa',
    criado_em: armazem.agora(),
  });
  const linha = (descricao: string, total: number, pacote_id?: number) =>
    gravar('orcamento_itens', {
      orcamento_id,
      pacote_id,
      tipo: 'servico',
      descricao,
      quantidade: 1,
      preco_unit: total,
      total,
    });
  for (let n = 1; n <= 60; n++) linha(`Ponto ${n}`, 10);
  for (const [nome, total] of Object.entries({ Básica: 300, Completa: 500 }))
    linha(`Cerca ${nome}`, total, gravar('orcamento_pacotes', { orcamento_id, nome }));
  await entrar(page);
  await page.getByRole('tab', { name: 'Orçamentos' }).click();
  await botao(page, new RegExp(CLIENTE)).click();
  return orcamento_id;
}

const previa = (page: Page) => page.frameLocator('iframe');

test('the seller adjusts the document and sends it without signal', async ({ page, servico, context }) => {
  const id = await abrirOrcamento(page, servico);
  await botao(page, 'PDF').click();
  await expect(previa(page).getByText(/^Página 2 de \d$/)).toBeVisible();
  await expect(previa(page).locator('.total')).toContainText('1.100,00');
  await page.getByRole('radio', { name: 'Básica' }).click();
  await page.getByRole('radio', { name: 'Moderno' }).click();
  await expect(previa(page).locator('.template-moderno .total')).toContainText('900,00');

  await botao(page, 'Ajustes').click();
  const comoModelo = page.getByRole('switch', { name: 'Salvar para os próximos orçamentos' });
  await expect(comoModelo).toBeChecked();
  await botao(page, /^Compartilhamento/).click();
  await botao(page, /Aprovação online/).click();
  await page.getByRole('switch', { name: 'Aprovação online' }).click();
  await responder(page, 'Orçamento aprovado', 'OK');
  await page.getByRole('switch', { name: 'Notificação por e-mail' }).click();
  await expect
    .poll(() => lerAjustes(servico.armazem, 1, { id }))
    .toMatchObject({ notif_email_aprovacao: true, aprovacao_online: true });
  await botao(page, 'Voltar para as opções').click();
  await expect(comoModelo).not.toBeChecked();
  await botao(page, 'Fechar').click();

  await context.setOffline(true);
  const [arquivo] = await Promise.all([page.waitForEvent('download'), botao(page, 'Enviar').click()]);
  expect(arquivo.suggestedFilename()).toContain(`Orçamento 15 - ${CLIENTE}`);
  const html = fs.readFileSync(await arquivo.path(), 'utf8');
  expect([html.includes('Cerca Básica'), html.includes('Cerca Completa')]).toEqual([true, false]);
});

test('the proposal waits for its third differential', async ({ page, servico }) => {
  const diferenciais = ['Pontuais', 'Cuidadosos', ''].map((descricao) => ({ titulo: 'Somos', descricao }));
  servico.armazem.gravarAjuste(1, 'proposta_comercial', { global: { diferenciais }, overrides: {} });
  await abrirOrcamento(page, servico);
  await botao(page, 'Gerar Proposta Comercial').click();
  await expect(page.getByRole('heading', { name: 'Configuração pendente' })).toBeVisible();
  await botao(page, 'Configurar conteúdo da proposta').last().click();
  await page.getByLabel('Descrição do diferencial').last().fill('Próximos');
  await page.goBack();
  await expect(previa(page).getByText('Próximos')).toBeVisible();
  await expect(previa(page).locator('.total')).toContainText('1.100,00');
});

test("the company's layout takes a typed colour and a hidden block", async ({ page, servico }) => {
  servico.armazem.gravarAjuste(1, 'pdf_layout', { global: { cor_primaria: '#dc2626' }, overrides: {} });
  await entrar(page);
  await abrirRota(page, 'PDFLayout');
  const cor = page.getByPlaceholder('RRGGBB');
  await expect(cor).toHaveValue('dc2626');
  await cor.clear();
  await cor.pressSequentially('0a-1b-2c');
  await botao(page, 'Ocultar: Rodapé e assinatura').click();
  await expect(page.getByRole('switch', { name: 'Assinatura no rodapé' })).not.toBeChecked();
  await botao(page, 'Salvar configurações').click();
  await responder(page, 'Configurações salvas!', 'OK');
  expect(servico.armazem.lerAjuste(1, 'pdf_layout')).toMatchObject({
    global: { cor_primaria: '#0a1b2c', hidden: ['footer_assinatura'] },
  });
});

test('no printed quote ends with a sheet that holds only signatures', async ({ page }) => {
  const papel = { preferCSSPageSize: true, printBackground: true };
  const hidden = ['fotos', 'clausulas', 'dados_pagamento'];
  await page.route(/^https:/, (fonte) => fonte.abort());
  for (const [template, linhas] of Object.entries({ classic: 4, moderno: 17, clean: 1, compact: 6 })) {
    const html = documentoDeTeste(template, { linhas, layout: { hidden } });
    // A printed link can be found in the file, whatever became of the texts.
    await page.setContent(html.replace('Prazo de execução', '<a href="https://prazo.example/">$&</a>'));
    const folhas = (await page.pdf(papel)).toString('latin1').match(/\/Type \/Page\b/g)?.length;
    const ultima = await page.pdf({ ...papel, pageRanges: String(folhas) });
    expect(ultima.includes('https://prazo.example/'), `${template}, ${folhas} sheets`).toBe(true);
  }
});

test('long reports and clauses go on from sheet to sheet, each line once', async ({ page }) => {
  const linhas = Array.from({ length: 70 }, (_, n) => `Passo ${n + 1}.`);
  const orcamento = {
    tipo_servico: 'manutencao',
    manut_equip_tipo: 'Inversor',
    manut_relatorio: linhas.join('\n'),
    clausulas: JSON.stringify(linhas.map((texto) => ({ titulo: 'Cláusula', texto: texto.replace('Passo', 'Item') }))),
  };
  await page.route(/^https:/, (fonte) => fonte.abort());
  const html = documentoDeTeste('classic', { linhas: 1, orcamento });
  await page.setContent(html.replace('Passo 1.', '<a href="https://passo.example/">$&</a>'));
  const primeira = await page.pdf({ preferCSSPageSize: true, pageRanges: '1' });
  expect(primeira.includes('https://passo.example/'), 'the report begins on the first sheet').toBe(true);

  // Under load, the frame may have its document before the screen shows it.
  await page.setContent('<iframe hidden width="800" height="900"></iframe>');
  const quadro = page.locator('iframe');
  await quadro.evaluate(
    (frame: HTMLIFrameElement, srcdoc) => new Promise((pronto) => Object.assign(frame, { srcdoc, onload: pronto })),
    documentoDeTeste('classic', { linhas: 1, orcamento, preview: true }),
  );
  await quadro.evaluate((frame) => frame.removeAttribute('hidden'));
  const folhas = page.frameLocator('iframe').locator('.pdf-page');
  await folhas.nth(1).waitFor();
  const textos = (await folhas.allInnerTexts()).join('\n');
  for (const nome of ['Passo', 'Item'])
    expect(textos.match(new RegExp(`${nome} \\d+`, 'g'))).toEqual(linhas.map((_, n) => `${nome} ${n + 1}`));
  const alturas = await folhas.evaluateAll((todas) => todas.map(({ clientHeight }) => clientHeight));
  expect(Math.max(...alturas)).toBe(Math.min(...alturas));
});
