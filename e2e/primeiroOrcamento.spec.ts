import type { Page } from '@playwright/test';
import type { Servico } from '@service/servidor';
import { abrirAba, abrirDoMenu, botao, digitar, expect, opcao, responder, sincronizar, texto, voltar } from './apoio';
import { adicionarServico, aprovarNoLink, comecarOrcamento, enviarPorWhatsApp, escolherDia } from './gestos/orcamentos';
import { colherAssinatura } from './gestos/ordens';
import { cadastrarRapido, completarPeloCnpj, confirmarEmail, passarPeloPrimeiroAcesso } from './gestos/primeiroAcesso';
import { test } from './relogio';

const EMAIL = 'joana@prado.com.br';
/** What the registry calls the company of her CNPJ. */
const EMPRESA = 'Nova Era Materiais Elétricos';

/** The editor of a new quote, for a client who is typed there. */
async function orcarPara(page: Page, cliente: string) {
  await comecarOrcamento(page);
  await digitar(page, 'Buscar cliente', cliente);
  await botao(page, new RegExp(`Cadastrar ${cliente}`)).click();
  await digitar(page, 'Telefone', '31988887777');
  await botao(page, 'Salvar e selecionar').click();
  await botao(page, 'Escolher data').click();
  await escolherDia(page, 15);
  await adicionarServico(page, 'Troca do quadro', '847,35');
}

/** On an order's screen: the work begins, and the client's signature ends it. */
async function executar(page: Page) {
  await botao(page, 'Pausar').waitFor();
  await abrirAba(page, 'Conclusão');
  await botao(page, 'Coletar: Assinatura do cliente').click();
  await colherAssinatura(page);
  await page.getByRole('heading', { name: 'Serviço entregue' }).waitFor();
}

/** What the service holds of the new company's first order. */
const ordemNoServico = ({ armazem }: Servico) => armazem.listar(2, 'os')[0];

test('a new company signs up, and its owner alone gets from an empty Home to the first signed job', async ({
  page,
  outroAparelho,
  acertarRelogios,
  servico,
}) => {
  test.slow();
  await acertarRelogios('2031-05-31 23:50', page); // a Saturday, and in UTC already June
  await cadastrarRapido(page, 'Joana Prado', EMAIL, 'Oficina2030');
  await passarPeloPrimeiroAcesso(page, 'Elétrica residencial');
  await botao(page, 'Pular tour').click();
  for (const card of ['Orçamentos esperando', 'Clientes', 'Produtos/Serviços'])
    await expect(botao(page, new RegExp(`^${card}, 0, nenhum`))).toBeVisible();
  await confirmarEmail(page, servico, EMAIL);
  await completarPeloCnpj(page, '11222333000181');
  await expect(texto(page, `${EMPRESA} · `)).toBeVisible();

  await abrirAba(page, 'Orçamentos');
  await botao(page, 'Pular tour').click();
  await expect(texto(page, 'Nenhum orçamento')).toBeVisible();
  await orcarPara(page, 'Otávio Reis');
  await page.getByRole('heading', { name: /Orçamento n\. ORC-0001/ }).waitFor();
  // She sends it at once, over a slow line: when she taps, the service still holds the empty draft.
  servico.falhas.preparar({ caminho: '/push', tipo: 'demorar', ms: 2000 });
  await botao(page, 'Salvar').click();
  await responder(page, 'Orçamento salvo!', 'OK');
  await botao(page, /Otávio Reis/).click();
  const { telefone, link } = await enviarPorWhatsApp(page);
  expect(telefone).toBe('5531988887777');

  const cliente = await outroAparelho();
  await cliente.goto(link);
  await expect(cliente.getByRole('main')).toContainText(new RegExp(`${EMPRESA}.*Otávio Reis.*Troca do quadro`, 's'));
  await expect(cliente.locator('.total')).toContainText('R$ 847,35');
  await expect(botao(cliente, 'Aprovar')).toBeVisible();

  await botao(page, 'PDF').click();
  await expect(page.frameLocator('iframe').locator('body')).toContainText(
    new RegExp(`${EMPRESA}.*CNPJ: 11.222.333/0001-81.*Otávio Reis.*847,35`, 's'),
  );
  await botao(page, 'Cancelar').click();
  await voltar(page);
  await sincronizar(page);
  await page.reload();
  await expect(texto(page, `${EMPRESA} · `)).toBeVisible();
  await expect(botao(page, /^Orçamentos esperando, 1,/)).toContainText('R$ 847');
  await expect(botao(page, /^Clientes, 1,/)).toBeVisible();

  await aprovarNoLink(cliente, 'Otávio Reis', '7777');
  await sincronizar(page);
  await abrirAba(page, 'Orçamentos');
  await botao(page, /Otávio Reis/).click();
  await botao(page, 'AGENDAR').click();
  await responder(page, 'Agendado', 'OK');
  await botao(page, /^OS #0001/).click();
  await botao(page, /iniciar serviço$/i).click();
  await botao(page, 'Assumir atendimento').click();
  await executar(page);
  await expect.poll(() => ordemNoServico(servico)).toMatchObject({ status: 'concluida', assinado_por: 'Otávio Reis' });
});

test('a new owner invites a technician, who does the job of her first approved quote', async ({
  page,
  outroAparelho,
  servico,
}) => {
  test.slow();
  await cadastrarRapido(page, 'Joana Prado', EMAIL, 'Oficina2030');
  await passarPeloPrimeiroAcesso(page, 'Elétrica residencial');
  await botao(page, 'Pular tour').click();
  await abrirDoMenu(page, 'Central de operações');
  await botao(page, 'Seu acesso e configurações da operação').click();
  await botao(page, 'Configurações da operação ›').click();
  await opcao(page, /^. Técnicos\/equipes em atendimentos diferentes/).click();
  await botao(page, 'Salvar forma de trabalho').click();
  await responder(page, 'Alterar forma de trabalho?', 'Salvar');
  await voltar(page);
  await abrirDoMenu(page, 'Usuários');
  await botao(page, 'Novo usuário').click();
  const tecnico = { 'Nome *': 'Téo Farias', 'E-mail *': 'teo@prado.com.br' };
  for (const [nome, valor] of Object.entries(tecnico)) await digitar(page, nome, valor);
  for (const nome of ['Senha', 'Confirmar senha']) await digitar(page, nome, 'Oficina2031');
  await botao(page, 'Criar usuário').click();
  await responder(page, 'Usuário criado!', 'OK');
  await sincronizar(page);

  await abrirAba(page, 'Orçamentos');
  await botao(page, 'Pular tour').click();
  await orcarPara(page, 'Otávio Reis');
  await page.getByRole('heading', { name: /Orçamento n\. ORC-0001/ }).waitFor(); // the service knows it: it has a link
  await botao(page, 'Salvar').click();
  await responder(page, 'Orçamento salvo!', 'OK');
  await botao(page, /Otávio Reis/).click();
  const cliente = await outroAparelho();
  await cliente.goto((await enviarPorWhatsApp(page)).link);
  await aprovarNoLink(cliente, 'Otávio Reis', '7777');
  await voltar(page);
  await sincronizar(page);
  await abrirAba(page, 'Orçamentos');
  await botao(page, /Otávio Reis/).click();
  await opcao(page, 'Téo Farias').click();
  await botao(page, 'AGENDAR').click();
  await responder(page, 'Agendado', 'OK');
  await expect.poll(() => ordemNoServico(servico)?.tecnico_nome).toBe('Téo Farias');

  const teo = await outroAparelho();
  await teo.goto('/');
  await digitar(teo, 'E-mail, CPF, CNPJ ou telefone', 'teo@prado.com.br');
  await digitar(teo, 'Senha', 'Oficina2031');
  await botao(teo, 'Entrar na plataforma').click();
  await sincronizar(teo);
  await abrirDoMenu(teo, 'Central de operações');
  await abrirAba(teo, 'Atendimentos');
  await botao(teo, /Otávio Reis/).click();
  await botao(teo, /iniciar serviço$/i).click();
  await executar(teo);
  await expect.poll(() => ordemNoServico(servico)).toMatchObject({ status: 'concluida', assinado_por: 'Otávio Reis' });
});
