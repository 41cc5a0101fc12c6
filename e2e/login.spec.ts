import type { Page } from '@playwright/test';
import { mudarAcesso } from '@service/base/contas';
import { SENHA_DEMO } from '@service/demo';
import { abrirDaConta, abrirRota, botao, digitar, entrarPelaTela, expect, sincronizar, test } from './apoio';
import { renomearCliente, verCliente } from './gestos/clientes';
import {
  cadastrarRapido,
  campoDoCodigo,
  codigoDe,
  completarPeloCnpj,
  confirmarEmail,
  passarPeloPrimeiroAcesso,
  ultimoEmail,
} from './gestos/primeiroAcesso';

test.use({ viewport: { width: 360, height: 740 } });

const inicio = (page: Page) => page.getByRole('tab', { name: 'Início' });

async function preencherEntrada(page: Page, login: string, senha: string) {
  await digitar(page, 'E-mail, CPF, CNPJ ou telefone', login);
  await digitar(page, 'Senha', senha);
  await botao(page, 'Entrar na plataforma').click();
}

test('a company signs up, confirms its e-mail with the code and gets in', async ({ page, servico }) => {
  const email = 'davi@volt.com.br';
  await page.goto('/');
  await abrirRota(page, 'CadastrarEmpresa');
  await botao(page, 'Continuar →').click();
  await expect(page.getByText('CNPJ deve ter 14 dígitos.')).toBeInViewport();
  await digitar(page, 'CNPJ', '11222333000181');
  await botao(page, 'Buscar').click();
  await expect(page.getByText('Dados carregados — Situação: ATIVA')).toBeVisible();
  await digitar(page, 'CEP', '60115000');
  await expect(page.getByLabel('Cidade', { exact: true })).toHaveValue('Fortaleza');
  await botao(page, 'Continuar →').click();

  await digitar(page, 'Nome completo', 'Davi Moreira');
  await botao(page, 'Continuar →').click();
  await digitar(page, 'E-mail', email);
  await digitar(page, 'Senha (mínimo 8 caracteres)', 'VoltCerto9');
  await digitar(page, 'Confirmar senha', 'VoltCerto9');
  await botao(page, 'Criar minha conta').click();
  await expect(page.getByText('Conta criada!')).toBeVisible();
  await page.getByText('Ir para o login →').click();

  await preencherEntrada(page, '11.222.333/0001-81', 'VoltCerto9');
  await expect(page.getByText('Confirme seu e-mail para entrar')).toBeVisible();
  await campoDoCodigo(page).fill('000000');
  await botao(page, 'Confirmar').click();
  await expect(page.getByText('Código incorreto. Confira os números.')).toBeVisible();
  await campoDoCodigo(page).fill(codigoDe(servico, email));
  await botao(page, 'Confirmar').click();
  await passarPeloPrimeiroAcesso(page);
  await expect(inicio(page)).toBeVisible();
});

test('the code signs in with the fields as they are by then; a refusal comes into sight above the keyboard', async ({
  page,
  servico,
}) => {
  mudarAcesso(servico.armazem, 3, { emailPendente: true });
  await page.setViewportSize({ width: 360, height: 340 });
  await page.goto('/');
  await preencherEntrada(page, 'cicero@demo.com.br', SENHA_DEMO);
  await expect(page.getByText('Seu e-mail ainda não foi verificado.')).toBeInViewport();
  await campoDoCodigo(page).fill(codigoDe(servico, 'cicero@demo.com.br'));
  servico.falhas.preparar({ caminho: '/confirmar-email-publico', tipo: 'demorar' });
  await botao(page, 'Confirmar').click();
  await digitar(page, 'Senha', 'Outra2030');
  await expect(page.getByText('E-mail ou senha incorretos.')).toBeInViewport();
});

test('Google lets a known user in; closing or cancelling its page says nothing', async ({ page }) => {
  await page.goto('/');
  const abrir = async () => {
    const [janela] = await Promise.all([page.waitForEvent('popup'), botao(page, 'Continuar com Google').click()]);
    return janela;
  };
  await (await abrir()).close();
  await expect(botao(page, 'Entrar na plataforma')).toBeEnabled();
  await (await abrir()).getByRole('button', { name: 'Cancelar' }).click();
  await expect(botao(page, 'Entrar na plataforma')).toBeEnabled();
  await expect(page.getByRole('alert')).toBeHidden();
  await (await abrir()).getByRole('button', { name: 'Cícero Batista' }).click();
  await expect(inicio(page)).toBeVisible();
});

test('a quick sign-up shows refusals under their fields, then confirms and completes at home', async ({
  page,
  servico,
}) => {
  await page.goto('/');
  await botao(page, 'Criar minha conta grátis').click();
  const campo = (nome: string) => page.getByLabel(nome, { exact: true });
  const criar = () => botao(page, 'Criar minha conta').click();
  await campo('Seu nome').fill('Joana Prado');
  await campo('E-mail').fill('marina@demo.com.br');
  await campo('Crie uma senha').fill('Senha123');
  await criar();
  await expect(page.getByText('Esta senha é muito usada e fácil de descobrir. Escolha outra.')).toBeVisible();
  await campo('Crie uma senha').fill('Oficina2030');
  await criar();
  await expect(page.getByText('Este e-mail já tem cadastro.')).toBeVisible();
  await campo('E-mail').fill('joana@prado.com.br');
  await criar();
  await page.getByRole('checkbox', { name: 'Telefonia' }).click();
  await botao(page, 'Confirmar e continuar →').click();
  await expect(page.getByText('Bem-vindo ao Brovela App!')).toBeVisible();
  await page.goBack(); // what was chosen counts
  await botao(page, 'Confirmar e continuar →').click();
  await botao(page, 'Pular por agora, completar depois →').click();
  await botao(page, 'Pular tour').click();

  await confirmarEmail(page, servico, 'joana@prado.com.br');
  await completarPeloCnpj(page, '11222333000181');
  await expect(inicio(page)).toBeVisible();
  await expect(botao(page, 'Completar agora')).toBeHidden();
  expect(servico.armazem.lerAjuste(2, 'empresa')).toMatchObject({ cnpj: '11222333000181' });
});

test('a quick sign-up waits for the code when the service asks for it first', async ({ page, servico }) => {
  servico.armazem.gravarAjuste(0, 'cadastro_exige_codigo', true);
  await cadastrarRapido(page, 'Joana Prado', ' joana@prado.com.br ', 'Oficina2030');
  await expect(page.getByText('Enviamos um código para joana@prado.com.br. Digite-o para entrar.')).toBeVisible();
  await campoDoCodigo(page).fill(codigoDe(servico, 'joana@prado.com.br'));
  await botao(page, 'Confirmar e entrar').click();
  await preencherEntrada(page, 'joana@prado.com.br', 'Oficina2030');
  await passarPeloPrimeiroAcesso(page);
  await expect(inicio(page)).toBeVisible();
});

test('a forgotten password is replaced through the mailed link', async ({ page, servico }) => {
  await page.goto('/');
  await page.getByText('Esqueci minha senha').click();
  const campo = page.getByLabel('E-mail, CPF, CNPJ ou telefone').last();
  await campo.fill('ninguem@demo.com.br');
  await botao(page, 'Enviar link de recuperação').click();
  await expect(page.getByText('Não encontramos uma conta com esses dados.')).toBeVisible();
  await campo.fill('cicero@demo.com.br');
  await botao(page, 'Enviar link de recuperação').click();
  await expect(page.getByText('E-mail enviado!')).toBeVisible();

  await page.goto(/http\S+/.exec(ultimoEmail(servico, 'cicero@demo.com.br'))?.[0] ?? '');
  await digitar(page, 'Nova senha', 'Cicero2030');
  await botao(page, 'Salvar nova senha').click();
  await page.goto('/');
  await page.getByText('Manter conectado').click();
  await preencherEntrada(page, 'cicero@demo.com.br', 'Cicero2030');
  await expect(inicio(page)).toBeVisible();
  await page.reload();
  await expect(page.getByText('Bem-vindo de volta')).toBeVisible();
});

test('a profile opened offline and saved online keeps what was not edited', async ({ page, context, servico }) => {
  const { armazem } = servico;
  armazem.gravar(1, 'usuarios', { ...armazem.ler(1, 'usuarios', 2), telefone: '(31) 98888-1111', cargo: 'Vendas' });
  await entrarPelaTela(page, 'rafael@demo.com.br');
  await context.setOffline(true);
  await abrirDaConta(page, 'Minha conta');
  await expect(page.getByLabel('Nome *')).toHaveValue('Rafael Nogueira');
  await digitar(page, 'Nome *', ' Rafael N. Souza ');
  await botao(page, 'Salvar dados').click();
  await page.getByRole('alertdialog', { name: 'Erro' }).getByRole('button').click();
  await context.setOffline(false);
  await botao(page, 'Salvar dados').click();
  await expect(page.getByRole('alertdialog', { name: 'Dados atualizados!' })).toBeVisible();
  expect(armazem.ler(1, 'usuarios', 2)).toMatchObject({
    nome: 'Rafael N. Souza',
    telefone: '(31) 98888-1111',
    cargo: 'Vendas',
  });
});

test('after a password change the unsent work waits for its owner, also when somebody else tries to enter', async ({
  page,
  servico,
}) => {
  await entrarPelaTela(page);
  await sincronizar(page);
  servico.falhas.preparar({ caminho: '/push', tipo: 'recusar', status: 503, vezes: 100 });
  await renomearCliente(page, 'Ana Beatriz Moura', 'Ana Beatriz Moura Sales');

  await abrirDaConta(page, 'Minha conta');
  const trocar = async (atual: string) => {
    await digitar(page, 'Senha atual', atual);
    await digitar(page, 'Nova senha', 'Marina2030');
    await digitar(page, 'Confirmar nova senha', 'Marina2030');
    await botao(page, 'Alterar senha').click();
  };
  await trocar('errada123');
  await page.getByRole('alertdialog', { name: 'Erro' }).getByRole('button').click();
  await trocar(SENHA_DEMO);
  await page.getByRole('alertdialog', { name: 'Senha alterada' }).getByRole('button').click();

  await preencherEntrada(page, 'rafael@demo.com.br', SENHA_DEMO);
  const pergunta = page.getByRole('alertdialog', { name: 'Alterações de outra conta' });
  await expect(pergunta).toContainText('1 alteração de Marina Duarte');
  await pergunta.getByRole('button', { name: 'Usar a outra conta' }).click();
  await expect(page.getByText('Entrada cancelada.')).toBeVisible();
  expect(await page.evaluate(() => Object.keys(localStorage).filter((chave) => chave.includes('auth_')))).toEqual([]);

  await preencherEntrada(page, 'marina@demo.com.br', 'Marina2030');
  await verCliente(page, 'Ana Beatriz Moura Sales');
});

test('a user whose access an administrator ends is at the sign-in with the next request', async ({
  page,
  browser,
  baseURL,
}) => {
  const rafael = await (await browser.newContext({ baseURL })).newPage();
  await entrarPelaTela(rafael, 'rafael@demo.com.br');
  await entrarPelaTela(page);
  await abrirDaConta(page, 'Segurança');
  await botao(page, 'Encerrar').nth(1).click();
  const pergunta = page.getByRole('alertdialog', { name: 'Encerrar o acesso de Rafael Nogueira?' });
  await pergunta.getByRole('button', { name: 'Encerrar' }).click();
  await expect(page.getByText('Acesso encerrado — precisa entrar de novo')).toBeVisible();
  await abrirDaConta(rafael, 'Minha conta');
  await expect(botao(rafael, 'Entrar na plataforma')).toBeVisible();
});
