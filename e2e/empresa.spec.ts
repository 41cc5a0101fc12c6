import { lerEmpresa } from '@service/base/contas';
import {
  abrirAba,
  abrirDoMenu,
  abrirRota,
  botao,
  digitar,
  entrar,
  expect,
  responder,
  sincronizar,
  teclar,
  test,
} from './apoio';

const PNG = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkWPX/PwAFVAKqWd9zLAAAAABJRU5ErkJggg==',
  'base64',
);

test('an owner completes the company’s record, logo and signature', async ({ page, servico }) => {
  const noServico = () => lerEmpresa(servico.armazem, 1);
  await entrar(page);
  await sincronizar(page);
  servico.armazem.gravarAjuste(1, 'empresa', { ...noServico(), slogan: 'Do serviço', instagram: '@duarte' });
  servico.falhas.preparar({ caminho: '/app/empresa', tipo: 'demorar', ms: 2500 });
  await abrirDoMenu(page, 'Dados da empresa');
  await botao(page, 'Editar Slogan').click();
  const slogan = page.getByRole('textbox', { name: 'Slogan' });
  await slogan.fill('Luz para todos');
  await expect(page.getByText('@duarte')).toBeVisible();
  await expect(slogan).toHaveValue('Luz para todos');
  await abrirAba(page, 'Início');
  await responder(page, 'Descartar alterações?', 'Continuar editando');

  await botao(page, 'Editar Endereço').click();
  await digitar(page, 'CEP', '01310100');
  await expect(page.getByLabel('UF', { exact: true })).toHaveValue('SP');
  await botao(page, 'Salvar dados da empresa').click();
  await responder(page, 'Dados salvos!', 'OK');
  await expect(slogan).toBeHidden();
  expect(noServico()).toMatchObject({ slogan: 'Luz para todos', instagram: '@duarte', endereco_uf: 'SP' });

  await page.route('**/empresa/logo', (rota) => rota.abort(), { times: 1 });
  const [galeria] = await Promise.all([page.waitForEvent('filechooser'), botao(page, 'Escolher logo').click()]);
  await galeria.setFiles({ name: 'logo.png', mimeType: 'image/png', buffer: PNG });
  await responder(page, 'Sem conexão', 'OK');

  await botao(page, 'Desenhar assinatura').click();
  const quadro = page.frameLocator('iframe');
  await quadro.locator('canvas').hover();
  await page.mouse.down();
  await page.mouse.move(100, 400, { steps: 4 });
  await page.mouse.up();
  await quadro.getByText('Salvar').click();
  await responder(page, 'Confirme a declaração', 'OK');
  await page.getByRole('checkbox').click();
  await quadro.getByText('Salvar').click();
  await expect(botao(page, 'Remover assinatura')).toBeEnabled();
  await expect
    .poll(noServico)
    .toMatchObject({ logo_url: expect.any(String), assinatura_imagem_url: expect.any(String) });
});

test('a technician sees his rights and cannot change them', async ({ page }) => {
  await entrar(page, 'cicero@demo.com.br');
  await sincronizar(page);
  await abrirRota(page, 'Usuarios');
  await botao(page, /\(você\)/).click();
  await botao(page, 'Editar').last().click();
  await expect(page.getByText('Papel não pode ser alterado')).toBeVisible();
  await expect(page.getByRole('checkbox', { name: /Orçamentos/ })).toBeDisabled();
});

test('an administrator types a fee with a comma, and publishes only what was loaded', async ({ page, servico }) => {
  await entrar(page);
  await sincronizar(page);
  servico.falhas.preparar({ caminho: '/taxas-cartao', tipo: 'recusar', status: 500, corpo: {} });
  await abrirDoMenu(page, 'Gerenciar Taxas do Cartão');
  await expect(page.getByText('Não foi possível carregar')).toBeVisible();
  await expect(botao(page, /^Publicar/)).toBeHidden();
  await botao(page, 'Tentar de novo').click();
  const debito = page.getByLabel('Débito', { exact: true }).first();
  const digitarNoDebito = async (texto: string) => {
    await debito.fill('');
    await teclar(debito, texto);
  };
  await digitarNoDebito('150');
  await debito.blur();
  await expect(debito).toHaveValue('1,37');
  await digitarNoDebito('12,5');
  await botao(page, /^Publicar/).click();
  await responder(page, 'Taxas publicadas!', 'OK');
  expect(servico.armazem.lerAjuste<unknown[]>(1, 'taxas_cartao')?.[0]).toMatchObject({ debito: 12.5 });
});

test('closing a half-typed bank account asks before it goes', async ({ page }) => {
  await entrar(page);
  await abrirAba(page, 'Orçamentos');
  await abrirRota(page, 'ContasBancarias');
  await botao(page, 'Nova conta').click();
  await digitar(page, 'Chave PIX', 'pix@duarte.com.br');
  await botao(page, 'Fechar').click();
  await responder(page, 'Descartar alterações?', 'Continuar editando');
  await botao(page, 'Adicionar conta').click();
  await expect(page.getByText('pix@duarte.com.br')).toBeVisible();
});
