import type { Page } from '@playwright/test';
import { dia } from '@service/base/dias';
import { EMPRESA_DEMO } from '@service/demo';
import type { Servico } from '@service/servidor';
import { abrirDoMenu, botao, campo, digitar, entrar, expect, sincronizar, test } from './apoio';

const escolher = (page: Page, nome: string | RegExp) =>
  page.getByRole('radio', { name: nome, exact: true }).first().click();
const listar = ({ armazem }: Servico, tabela: string) => armazem.listar(EMPRESA_DEMO, tabela);

/** The demo's first order, which has a history, as the first visit of today of this user's technician. */
function trazerParaHoje(servico: Servico, usuario_id: number) {
  const gravar = (tabela: string, registro: object) => servico.armazem.gravar(EMPRESA_DEMO, tabela, registro);
  const visita = listar(servico, 'agenda_visitas')[0];
  const tecnico = listar(servico, 'tecnicos')[0];
  gravar('tecnicos', { ...tecnico, usuario_id });
  return gravar('agenda_visitas', { ...visita, data: dia(0), janela_inicio: '06:00', janela_fim: '07:00' });
}

async function abrirVisita(page: Page, email?: string) {
  await entrar(page, email);
  await sincronizar(page);
  await abrirDoMenu(page, 'Minha jornada');
  await botao(page, /^Abrir visita /).click();
}

test('without signal a technician closes yesterday’s visit, arrives, diagnoses and leaves a next step', async ({
  page,
  context,
  servico,
}) => {
  const visita = trazerParaHoje(servico, 3);
  const ontem = {
    origem_tipo: 'avaliacao',
    titulo: 'Avaliar telhado',
    tecnico_id: 1,
    data: dia(-1),
    status: 'em_execucao',
  };
  servico.armazem.gravar(EMPRESA_DEMO, 'agenda_visitas', { ...ontem, check_in_em: `${dia(-1)} 19:05:00` });
  await abrirVisita(page, 'cicero@demo.com.br');
  await botao(page, /^Preparar/).click();
  await botao(page, 'Preparar / abrir PDF').click();
  await expect(page.getByText('PDF disponível neste aparelho.')).toBeVisible();

  await context.setOffline(true);
  await Promise.all([page.waitForEvent('download'), botao(page, 'Preparar / abrir PDF').click()]);
  await botao(page, 'Registrar triagem').click();
  await escolher(page, 'Vai e volta');
  await botao(page, 'Salvar triagem').click();
  await page.getByText('Triagem salva.').waitFor(); // its form folds, and what follows moves up
  await botao(page, 'Registrar diagnóstico').click();
  await botao(page, 'Salvar diagnóstico no aparelho').click();
  await expect(page.getByText('Selecione o perfil e o resultado do diagnóstico.')).toBeInViewport();
  await page.getByRole('radiogroup', { name: 'Equipamento desta OS' }).getByRole('radio').first().click();
  await escolher(page, 'Câmeras / CFTV');
  await escolher(page, /^Câmera sem imagem/);
  await digitar(page, 'Problema observado / objetivo do atendimento', 'Apagou de novo');
  await botao(page, 'Voltar').click();
  await botao(page, /^Preparar/).click();
  await expect(campo(page, 'Problema observado / objetivo do atendimento')).toHaveValue('Apagou de novo');
  await escolher(page, 'Modo guiado');
  await escolher(page, 'Não conforme');
  await digitar(page, 'Medida (V)', '9,1');
  await botao(page, 'Próxima etapa').click();
  await botao(page, 'Salvar diagnóstico no aparelho').click();
  await expect(page.getByText(/^Diagnóstico salvo no aparelho/)).toBeInViewport();
  await expect(page.getByText('Alimentação: Não conforme · 9.1 V')).toBeVisible();
  await expect(page.getByText(/^2 respostas sem envio/)).toBeVisible();

  await botao(page, 'Voltar').click();
  await botao(page, 'Já estou no local').dblclick();
  await expect(page.getByText('Sem deslocamento')).toBeVisible();
  await botao(page, '‹ Minha jornada').click();
  await expect(page.getByText('Avaliar telhado · chegada 16:05')).toBeVisible();
  await botao(page, 'Registrar resultado ›').click();
  await botao(page, 'Registrar resultado').click();
  await expect(page.getByText(/^Atendimento aberto/)).toBeHidden();
  await botao(page, 'Encerrar visita').click();
  await escolher(page, 'Execução parcial');
  await digitar(page, 'Qual ação precisa ser feita?', 'Trocar a fonte');
  await escolher(page, 'Tainá Ribeiro');
  await botao(page, 'Registrar resultado').click();
  await expect(page.getByText(/1 de \d visitas feitas\./)).toBeVisible();

  await context.setOffline(false);
  await sincronizar(page);
  await expect
    .poll(() => servico.armazem.ler(EMPRESA_DEMO, 'agenda_visitas', visita.id))
    .toMatchObject({ status: 'concluido', check_in_em: expect.stringMatching(/^\d{4}-\d\d-\d\d \d\d:/) });
  expect(
    listar(servico, 'os_pendencias').filter(({ agenda_visita_id }) => agenda_visita_id === visita.id),
  ).toMatchObject([{ status: 'aberta', descricao: 'Trocar a fonte', responsavel_nome: 'Tainá Ribeiro' }]);
  await page.getByRole('tab', { name: 'Agenda' }).click();
  await botao(page, /^Pendências · /).click();
  await expect(page.getByText('Retorno a programar · Trocar a fonte')).toBeVisible();
  await abrirDoMenu(page, 'Minha jornada');
  await botao(page, /encerrada às/).click();
  await botao(page, /^Preparar/).click();
  await expect(page.getByText('Em teste · Registrado no servidor')).toBeVisible();
  await expect(page.getByText('Informado pela equipe')).toHaveCount(1);
});

test('a procedure outlives a conflict and a restart; so do a lost message and half a diagnosis', async ({
  page,
  servico,
}) => {
  trazerParaHoje(servico, 1);
  await abrirVisita(page);
  await botao(page, /^Preparar/).click();
  await botao(page, 'Novo roteiro').click();
  await digitar(page, 'Nome do roteiro', 'Nobreak');
  await botao(page, 'Salvar rascunho').click();
  await expect(page.getByText('Revisão 1 · rascunho', { exact: true })).toBeVisible();
  const salvo = listar(servico, 'atendimento_roteiros').at(-1);
  const conteudo = { ...Object(salvo?.conteudo), nome: 'Nobreak da Helena' };
  servico.armazem.gravar(EMPRESA_DEMO, 'atendimento_roteiros', { ...salvo, conteudo, versao: 2 });
  await digitar(page, 'Orientação revisada', 'Tirar da tomada');
  await botao(page, 'Salvar rascunho').click();
  await expect(page.getByText('Nobreak da Helena · revisão 1 · rascunho · versão 2')).toBeVisible();

  await botao(page, /^Consultar destinatário/).click();
  await digitar(page, 'Mensagem ao cliente', 'Voltamos amanhã.');
  servico.falhas.preparar({ caminho: '/comunicacao', tipo: 'perder', vezes: 9 });
  await botao(page, /^Confirmar envio para/).click();
  await expect(page.getByText(/^Sem conexão com o servidor/)).toBeVisible();
  servico.falhas.limpar();
  await botao(page, 'Registrar diagnóstico').click();
  await digitar(page, 'Conclusão técnica', 'Bateria estufada');
  await botao(page, 'Registrar triagem').click();
  await digitar(page, 'Detalhes do problema', 'Apita à noite');
  // Left at once: the last words must not wait for a pause.
  await digitar(page, 'Condição de execução', 'Com carga');
  await botao(page, 'Voltar').click();
  await botao(page, 'Já estou no local').click();
  await botao(page, 'Encerrar visita').click();
  await escolher(page, 'Execução parcial');
  await digitar(page, 'O que aconteceu neste atendimento?', 'Sem a chave da sala');

  await page.reload();
  await abrirDoMenu(page, 'Minha jornada');
  await botao(page, /^Abrir visita /).click();
  await botao(page, 'Encerrar visita').click();
  await expect(campo(page, 'O que aconteceu neste atendimento?')).toHaveValue('Sem a chave da sala');
  await expect(page.getByRole('radio', { name: 'Execução parcial' })).toBeChecked();
  await botao(page, 'Cancelar').click();
  await botao(page, 'Encerrar visita').click();
  await expect(campo(page, 'O que aconteceu neste atendimento?')).toHaveValue('');
  await botao(page, 'Cancelar').click();
  await botao(page, /^Preparar/).click();
  await expect(campo(page, 'Condição de execução')).toHaveValue('Com carga');
  await expect(campo(page, 'Conclusão técnica')).toHaveValue('Bateria estufada');
  await expect(campo(page, 'Detalhes do problema')).toHaveValue('Apita à noite');
  await expect(campo(page, 'Mensagem ao cliente')).toHaveValue('Voltamos amanhã.');
  await botao(page, 'Consultar / repetir a mesma tentativa').click();
  await expect(page.getByText('Aceito pelo serviço de envio. Isso não confirma leitura.')).toBeVisible();
  expect(listar(servico, 'atendimento_interacoes').filter(({ tipo }) => tipo === 'comunicacao')).toHaveLength(1);
  await botao(page, /^Consultar destinatário/).click();
  await digitar(page, 'Mensagem ao cliente', 'Levo a bateria.');
  await botao(page, 'Voltar').click(); // half-written
  await botao(page, /^Preparar/).click();
  await botao(page, /^Consultar destinatário/).click();
  await expect(campo(page, 'Mensagem ao cliente')).toHaveValue('Levo a bateria.');

  await botao(page, 'Salvar rascunho').click();
  await botao(page, 'Preparar meu texto sobre a versão atual').click();
  await digitar(page, 'Instrumento / ferramenta (ou não se aplica)', 'Multímetro');
  await digitar(page, 'Resultado esperado e referência', 'Dez minutos');
  await digitar(page, 'Fonte HTTPS', 'https://example.com/nobreak');
  await botao(page, 'Salvar rascunho').click();
  await digitar(page, 'Responsável técnico pela revisão', 'Marina');
  await page.getByRole('checkbox', { name: /^Revisei conteúdo/ }).click();
  await botao(page, 'Publicar versão salva').click();
  await expect(page.getByText('Revisão 1 · publicado', { exact: true })).toBeVisible();
  expect(listar(servico, 'atendimento_roteiros').at(-1)).toMatchObject({
    conteudo: { etapas: [{ orientacao: 'Tirar da tomada' }] },
  });

  await botao(page, 'Adicionar manual ou procedimento').click();
  await digitar(page, 'Título', 'Manual do nobreak');
  const [seletor] = await Promise.all([page.waitForEvent('filechooser'), botao(page, /^Selecionar PDF/).click()]);
  await seletor.setFiles({ name: 'manual.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') });
  await page.getByRole('checkbox', { name: /^Tenho autorização/ }).click();
  await botao(page, 'Adicionar e vincular').click();
  await expect(page.getByRole('heading', { name: 'Manual do nobreak' })).toBeVisible();
  await digitar(page, 'Resposta ao cliente / próxima providência', 'Vamos às 15h.');
  await botao(page, 'Encaminhada').click();
  await expect(botao(page, 'Encaminhada')).toBeHidden();
  await expect(page.getByText('Vamos às 15h.')).toBeVisible();
});
