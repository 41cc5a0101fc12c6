import type { Page } from '@playwright/test';
import { comissoes } from '@service/features/afiliado/programa';
import {
  abrirDaConta,
  abrirDoMenu,
  botao,
  campo,
  digitar,
  entrar,
  expect,
  opcao,
  responder,
  saudacao,
  test,
} from './apoio';

async function abrirModulo(page: Page, modulo: string) {
  await entrar(page, 'otto@demo.com.br');
  await abrirDoMenu(page, 'Painel Dev');
  await botao(page, new RegExp(`^${modulo}:`)).click();
}

test('an operator finds a company, stands in its shoes and returns', async ({ page, servico }) => {
  await abrirModulo(page, 'Empresas');
  await expect(botao(page, /Sol de Minas/)).toBeVisible();
  servico.falhas.preparar({ tipo: 'demorar', caminho: '/dev/empresas', ms: 800 });
  const lenta = page.waitForResponse(/busca=sol/);
  await Promise.all([page.waitForRequest(/busca=sol/), digitar(page, 'Buscar', 'sol')]);
  await digitar(page, 'Buscar', 'duarte');
  await lenta;
  await expect(page.getByText('1 cadastradas', { exact: true })).toBeVisible();
  await botao(page, /Duarte Soluções/).click();
  await botao(page, 'Simular Login nesta empresa').click();
  await responder(page, 'Simular Login', 'Simular');
  await expect(saudacao(page)).toContainText('Marina');
  await expect(page.getByRole('tab', { name: 'Orçamentos' })).toBeEnabled();

  // A form that stays open must not offer the customer's data for saving under the operator's name.
  await abrirDaConta(page, 'Minha conta');
  const nome = page.getByRole('textbox', { name: /^Nome/ });
  await expect(nome).toHaveValue('Marina Duarte');
  await botao(page, /^Simulando: Duarte Soluções Técnicas/).click();
  await expect(botao(page, /^Simulando/)).toBeHidden();
  await expect(nome).toHaveValue('Otto Lemos');
  await page.goBack();
  await expect(saudacao(page)).toContainText('Otto');
  await abrirDoMenu(page, 'Painel Dev');
  await expect(page.getByRole('heading', { name: 'Painel Dev' })).toBeVisible();
});

test('the selected commissions are paid, and read so although the reload fails', async ({ page, servico }) => {
  const pagas = () => comissoes(servico.armazem).filter(({ status }) => status === 'paga').length;
  const antes = pagas();
  await abrirModulo(page, 'Comissões de Afiliado');
  await botao(page, /Vigia Segurança/).click();
  await botao(page, /Polar Climatização/).click();
  await botao(page, /Suspeita: toque/).click();
  await responder(page, 'Indicação suspeita', 'Fraude: cancelar');
  await expect(botao(page, /Suspeita: toque/)).toBeHidden();
  await expect(page.getByText('Total R$ 39.60')).toBeVisible();
  await page.route('**/comissoes-afiliado?*', (rota) => rota.abort());
  await botao(page, 'Marcar como pago').click();
  await responder(page, 'Marcar como pago', 'Confirmar');
  await expect(page.getByText('Paga', { exact: true })).toHaveCount(2);
  expect(pagas()).toBe(antes + 2);
});

test("a refused setting keeps its text, and a saved tier another tier's", async ({ page }) => {
  await abrirModulo(page, 'Configurações');
  await botao(page, 'Editar limite_tentativas_de_senha').click();
  const limite = page.getByRole('textbox', { name: 'limite_tentativas_de_senha' });
  await limite.fill('dez');
  await botao(page, 'Salvar').click();
  await responder(page, 'Erro', 'OK');
  await expect(limite).toHaveValue('dez');

  await botao(page, 'Voltar').click();
  await botao(page, /^Afiliados:/).click();
  await botao(page, 'Tiers de Afiliado').click();
  const campos = page.getByRole('textbox', { name: '% do mês 4 ao 12' });
  await campos.nth(0).fill('12,5');
  await campos.nth(1).fill('');
  await botao(page, 'Salvar Bronze').click();
  await responder(page, 'Salvo', 'OK');
  await expect(campos.nth(0)).toHaveValue('12.5');
  await expect(campos.nth(1)).toHaveValue('');
  await expect(botao(page, 'Salvar Prata')).toBeVisible();
});

test('an affiliate copies her coupon', async ({ page, context }) => {
  await context.grantPermissions(['clipboard-read', 'clipboard-write']);
  await entrar(page);
  await abrirDoMenu(page, 'Meu Painel de Afiliado');
  await botao(page, /Materiais de divulgação/).click();
  await botao(page, 'Copiar cupom').click();
  await responder(page, 'Copiado', 'OK');
  expect(await page.evaluate(() => navigator.clipboard.readText())).toBe('DUARTE1');
});

test("a half-typed answer waits while the list shows others, and reaches its author's message", async ({
  page,
  servico,
}) => {
  const { id } = servico.armazem.gravar(0, 'ideias', {
    tipo: 'problema',
    status: 'recebida',
    id_empresa: 1,
    id_usuario: 1,
    origem: 'app',
    titulo: 'A prévia não abre',
    descricao: 'Toco em PDF e nada acontece.',
    created_at: servico.armazem.agora(),
  });
  await abrirModulo(page, 'Ideias e problemas');
  const resposta = campo(page, 'Resposta para o usuário');
  await botao(page, 'Responder e atualizar').first().click();
  await resposta.fill('Já corrig');
  await opcao(page, 'Planejada').first().click();
  await expect(resposta).toBeHidden();
  await botao(page, 'Responder e atualizar').click();
  await expect(resposta).toHaveValue(/^Boa ideia/);
  await opcao(page, 'Todas').click();
  await botao(page, 'Responder e atualizar').first().click();
  await expect(resposta).toHaveValue('Já corrig');
  await botao(page, 'Voltar').click();
  await responder(page, 'Descartar alterações?', 'Continuar editando');
  await resposta.fill('Já corrigimos.');
  await botao(page, 'Salvar resposta').click();
  await expect(resposta).toBeHidden();
  expect(servico.armazem.ler(0, 'ideias', id)).toMatchObject({ resposta: 'Já corrigimos.' });
  await botao(page, 'Voltar').click();
  await expect(page.getByRole('heading', { name: 'Painel Dev' })).toBeVisible();
});
