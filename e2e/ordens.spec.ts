import fs from 'node:fs';
import type { Page } from '@playwright/test';
import { dia } from '@service/base/dias';
import type { Servico } from '@service/servidor';
import {
  abrirAba,
  botao,
  campo,
  digitar,
  entrar,
  expect,
  opcao,
  responder,
  test,
  texto,
  voltar,
  voltarSemSair,
} from './apoio';
import { clienteNaLista, verCliente } from './gestos/clientes';
import { colherAssinatura, fotografarAntesEDepois, iniciarDeslocamento } from './gestos/ordens';

/** The owner, who here also works in the field, begins a new order without signal. */
async function novaOsSemSinal(page: Page, { armazem }: Servico, titulo: string) {
  armazem.gravar(1, 'tecnicos', { nome: 'Marina Duarte', usuario_id: 1, ativo: 1 });
  await entrar(page);
  await verCliente(page, 'Ana Beatriz Moura');
  await page.context().setOffline(true);
  await clienteNaLista(page, 'Ana Beatriz Moura').click();
  await botao(page, /^Mais/).last().click();
  await botao(page, 'Nova OS para este cliente').click();
  await digitar(page, 'Título *', titulo);
  await botao(page, 'Criar Ordem de Serviço').click();
  await expect(page.getByRole('heading', { name: titulo })).toBeVisible();
}

test('a whole job without signal, from the new order to its report', async ({ page, context, servico }) => {
  await context.grantPermissions(['geolocation', 'camera']);
  await context.setGeolocation({ latitude: -19.93, longitude: -43.94 });
  await novaOsSemSinal(page, servico, 'Câmeras da garagem');

  await iniciarDeslocamento(page);
  await botao(page, 'Cheguei ao local').click();
  await botao(page, 'Iniciar serviço').click();
  await botao(page, 'Assumir atendimento').click();
  await botao(page, 'Pausar').click();
  await botao(page, 'Retomar serviço').click();

  await abrirAba(page, 'Execução');
  await digitar(page, 'Novo item do checklist', 'Medir o');
  await abrirAba(page, 'Histórico');
  await abrirAba(page, 'Execução');
  await expect(campo(page, 'Novo item do checklist')).toHaveValue('Medir o');
  await botao(page, 'Adicionar checklist').click();
  await botao(page, 'Modelos').click();
  await botao(page, /Serviço avulso/).click();
  await page.getByRole('checkbox', { name: /^Executar o serviço/ }).click();
  await page.getByRole('checkbox', { name: /^Testar o resultado/ }).click();
  await voltar(page);

  await botao(page, 'Material usado').click();
  await botao(page, '＋ Adicionar primeiro item').click();
  await digitar(page, 'Descrição do item', 'câmera dome');
  await botao(page, /^Câmera dome/)
    .first()
    .click();
  await campo(page, 'QTDE').click();
  // A browser selects the field's text an instant after the focus, and with it whatever was typed until then.
  await page.waitForFunction(() => getSelection()?.toString() === '1');
  await page.keyboard.type('1,5', { delay: 50 });
  await botao(page, '＋ Adicionar item').click();
  await expect(page.getByText(/^1,5 un/)).toBeVisible();
  await botao(page, 'Registrar quantidade usada').click();
  await digitar(page, 'Quantidade usada', '2,5');
  await botao(page, 'Salvar').click();
  await expect(botao(page, 'Usado: 2,5 un · Alterar')).toBeVisible();
  await voltar(page);

  await fotografarAntesEDepois(page);
  await botao(page, 'Foto').click();
  await abrirAba(page, 'Antes');
  await botao(page, '+ Adicionar legenda').click();
  await digitar(page, 'Legenda', 'Fio solto');
  await abrirAba(page, 'Depois');
  await voltar(page); // without its tick

  await botao(page, 'Nota').click();
  await digitar(page, 'Novo comentário', 'Portão azul');
  await voltar(page); // half-written
  await botao(page, 'Nota').click();
  await expect(campo(page, 'Novo comentário')).toHaveValue('Portão azul');
  await botao(page, 'Enviar comentário').click();
  await digitar(page, 'Observações da execução', 'Últimas palavras');
  await voltar(page); // before the pause that saves

  await abrirAba(page, 'Conclusão');
  await botao(page, 'Registrar: Equipamentos instalados').click();
  await botao(page, '+ Adicionar primeiro equipamento').click();
  await digitar(page, 'Número de série', 'SN-4471');
  await botao(page, 'Salvar').click();
  await expect(page.getByText('S/N: SN-4471')).toBeVisible();
  await voltar(page);

  await botao(page, 'Finalizar serviço').click();
  await digitar(page, 'Observação final', 'Tudo testado');
  await expect(page.getByText('Obrigatório pendente: Registrar a execução')).toBeVisible();
  await botao(page, 'FINALIZAR ATENDIMENTO').click();
  await responder(page, 'Falta item obrigatório', 'OK');
  await page.keyboard.press('Escape');
  await abrirAba(page, 'Execução');
  await page.getByRole('checkbox', { name: /^Registrar a execução/ }).click();
  await abrirAba(page, 'Visão geral');
  await botao(page, 'Finalizar').click();
  await botao(page, 'Coletar assinatura do cliente').click();
  await botao(page, 'Gerar link de conclusão').click();
  await responder(page, 'Sincronize a OS primeiro', 'OK');
  await expect(campo(page, 'Quem assina')).toHaveValue('Ana Beatriz Moura');
  await digitar(page, 'Quem assina', 'Rui, porteiro');
  await colherAssinatura(page);
  await expect(botao(page, 'Assinatura coletada')).toBeVisible();
  await expect(campo(page, 'Observação final')).toHaveValue('Tudo testado');
  await botao(page, 'FINALIZAR ATENDIMENTO').click();
  await digitar(page, 'Valor recebido', '1.234,56');
  await opcao(page, 'Boleto').click();
  await botao(page, 'Salvar').click();
  await botao(page, 'Editar pagamento').click();
  await expect(campo(page, 'Valor recebido')).toHaveValue('1.234,56');
  await expect(page.getByRole('radio', { name: 'Boleto' })).toBeChecked();
  await botao(page, 'Pular').click();

  await abrirAba(page, 'Conclusão');
  await botao(page, 'Gerar relatório em PDF').click();
  await expect(page.frameLocator('iframe').getByAltText('Assinatura')).toBeVisible();
  const baixando = page.waitForEvent('download');
  await botao(page, 'Compartilhar').click();
  const arquivo = await baixando;
  expect(arquivo.suggestedFilename()).toMatch(/^OS \d{4}-\d{4} - Ana Beatriz Moura\./);
  expect(fs.readFileSync(await arquivo.path(), 'utf8')).toMatch(
    /SN-4471.+Antes do serviço.+data:image.+Após a conclusão/s,
  );

  await context.setOffline(false);
  const ordens = () => servico.armazem.listar(1, 'os').filter(({ titulo }) => titulo === 'Câmeras da garagem');
  const quantos = (tabela: string) =>
    servico.armazem.filhos(
      1,
      tabela,
      ordens().map(({ id }) => id),
    ).length;
  await expect
    .poll(
      () => ({
        ordens: ordens(),
        partes: ['os_apontamentos', 'os_checklist', 'os_itens', 'os_fotos', 'os_notas', 'os_equipamentos'].map(quantos),
        legendas: servico.armazem.listar(1, 'os_fotos').map(({ legenda }) => legenda),
      }),
      { timeout: 60_000 },
    )
    .toMatchObject({
      ordens: [
        {
          status: 'concluida',
          valor_recebido: 1234.56,
          assinado_por: 'Rui, porteiro',
          notas_tecnico: expect.stringMatching(/^Últimas palavras\n\n\[.+\] Tudo testado$/),
        },
      ],
      partes: [3, 4, 1, 2, 1, 1],
      legendas: ['Fio solto', ''],
    });
});

test('an absent client leaves a pendency; the edit form guards a half-typed date', async ({ page, servico }) => {
  await novaOsSemSinal(page, servico, 'Revisão do quadro de distribuição do bloco administrativo e da portaria');
  await botao(page, 'Já estou no local, iniciar serviço').click();
  await botao(page, 'Assumir atendimento').click();
  const registrarAusencia = async () => {
    await botao(page, 'Finalizar').click();
    await opcao(page, 'Cliente ausente').click();
    await botao(page, 'FINALIZAR ATENDIMENTO').click();
  };
  await registrarAusencia();
  await digitar(page, 'O que falta', 'Avisar o porteiro');
  await voltarSemSair(page);
  await voltar(page); // half-written
  await abrirAba(page, 'Atendimentos');
  await texto(page, /^Revisão do quadro/).click();
  await registrarAusencia();
  await expect(campo(page, 'O que falta')).toHaveValue('Avisar o porteiro');
  await botao(page, 'REGISTRAR PENDÊNCIA').click();
  await responder(page, 'Pendência registrada', 'OK');
  const aviso = page.getByText('Serviço não concluído: Aguardando o cliente');
  await expect(aviso).toBeVisible();
  await abrirAba(page, 'Execução');
  await botao(page, 'Resolver').click();
  await expect(botao(page, 'Pendências (0)')).toBeVisible();
  await abrirAba(page, 'Visão geral');
  await expect(aviso).toBeHidden();

  await botao(page, 'Mais ações da OS').click();
  await botao(page, 'Editar dados da OS').click();
  await digitar(page, 'Data prevista', '12/03');
  await botao(page, 'Salvar alterações').click();
  await responder(page, 'Confira a data', 'OK');
  await voltar(page);
  await responder(page, 'Descartar alterações?', 'Continuar editando');
  await digitar(page, 'Data prevista', '12/03/2031');
  await botao(page, 'Salvar alterações').click();
  await expect(page.getByText('Quarta, 12 de março de 2031')).toBeVisible();
});

test('without signal a changed order keeps what the service told of it, but for its day; who is no professional gives it to the team', async ({
  page,
  context,
  servico: { armazem },
}) => {
  const marcada = { titulo: 'Trocar o relé', cliente_nome: 'Rute Prado' };
  const os = armazem.gravar(1, 'os', { ...marcada, status: 'aberta', data_prevista: dia(0) });
  const visita = { origem_tipo: 'os', origem_id: os.id, data: dia(0), janela_inicio: '00:05', status: 'agendado' };
  armazem.gravar(1, 'agenda_visitas', { ...marcada, ...visita });
  armazem.gravar(1, 'os_itens', { os_id: os.id, tipo: 'material', descricao: 'Relé', quantidade: 2 });
  await entrar(page);
  await botao(page, 'Rute Prado').click();
  const prazo = page.getByText('Marcada para hoje', { exact: true });
  await expect(prazo).toBeVisible();
  await context.setOffline(true);

  await botao(page, 'Já estou no local, iniciar serviço').click();
  await botao(page, 'Escolher quem vai').click();
  await botao(page, 'Cícero Batista').click();
  await botao(page, 'Remover Cícero Batista').waitFor();
  await botao(page, 'Fechar equipe').click();

  await botao(page, 'Mais ações da OS').click();
  await botao(page, 'Pausar OS').click();
  await expect(prazo).toBeHidden();
  await expect(page.getByText('Levar no carro (1)')).toBeVisible();
});

test('who calls an order done is told that its client still waits for another visit', async ({
  page,
  servico: { armazem },
}) => {
  const marcada = { titulo: 'Trocar o relé', cliente_nome: 'Rute Prado', data_prevista: dia(0) };
  const os = armazem.gravar(1, 'os', { ...marcada, status: 'aberta' });
  armazem.gravar(1, 'os_pendencias', { os_id: os.id, descricao: 'Voltar', status: 'aberta', agenda_visita_id: 1 });
  await entrar(page);
  await botao(page, 'Rute Prado').click();
  await abrirAba(page, 'Conclusão');
  await botao(page, 'Finalizar serviço').click();
  await expect(page.getByText('O cliente espera outra visita. Mudar para "Concluída"?')).toBeVisible();
});

test('notes that a colleague’s stand in the way of are saved once that is decided', async ({
  page,
  context,
  servico: { armazem },
}) => {
  const marcada = { titulo: 'Trocar o relé', cliente_nome: 'Rute Prado', data_prevista: dia(0) };
  const os = armazem.gravar(1, 'os', { ...marcada, status: 'em_andamento' });
  await entrar(page);
  await botao(page, 'Rute Prado').click();
  await abrirAba(page, 'Execução');
  await botao(page, 'Nota').click();
  const notas = campo(page, 'Observações da execução');
  await context.setOffline(true);
  await notas.fill('Bobina queimada');
  await expect(page.getByText('Salvo ✓')).toBeVisible();
  armazem.gravar(1, 'os', { ...os, notas_tecnico: 'Comprar outro' });
  await context.setOffline(false);
  const decidir = botao(page, '1 alteração espera sua decisão');
  await decidir.waitFor();
  await notas.fill('Bobina queimada, base boa');
  await responder(page, 'Notas preservadas na tela', 'OK');
  await decidir.click();
  await botao(page, 'Comparar alterações da OS').click();
  await page.getByRole('radio', { name: 'Manter minha alteração' }).click();
  await botao(page, 'Confirmar escolhas e preparar envio').click();
  await voltar(page);
  await expect(notas).toHaveValue('Bobina queimada, base boa');
  await voltar(page);
  await expect.poll(() => armazem.ler(1, 'os', os.id)?.notas_tecnico).toBe('Bobina queimada, base boa');
});
