import { abrirAba, botao, campo, expect, responder, sincronizar, texto, voltar } from './apoio';
import { adicionarServico, comecarOrcamento, enviarPorWhatsApp, escolherDia } from './gestos/orcamentos';
import { cadastrarRapido, completarPeloCnpj, confirmarEmail, passarPeloPrimeiroAcesso } from './gestos/primeiroAcesso';
import { test } from './relogio';

const EMAIL = 'joana@prado.com.br';
/** What the registry calls the company of her CNPJ. */
const EMPRESA = 'Nova Era Materiais Elétricos';

test('a new company signs up, and gets from its empty Home to its first sent quote', async ({
  page,
  outroAparelho,
  acertarRelogios,
  servico,
}) => {
  await acertarRelogios('2031-05-31 23:50', page); // a Saturday, and in UTC already June
  await cadastrarRapido(page, 'Joana Prado', EMAIL, 'Oficina2030');
  await passarPeloPrimeiroAcesso(page, 'Elétrica residencial');
  await botao(page, 'Pular tour').click();
  for (const card of ['Orçamentos esperando', 'Clientes', 'Produtos/Serviços'])
    await expect(botao(page, new RegExp(`^${card}, 0, nenhum`))).toBeVisible();
  await confirmarEmail(page, servico, EMAIL);
  await completarPeloCnpj(page, '11222333000181');

  await abrirAba(page, 'Orçamentos');
  await botao(page, 'Pular tour').click();
  await expect(texto(page, 'Nenhum orçamento')).toBeVisible();
  await comecarOrcamento(page);
  await campo(page, 'Buscar cliente').fill('Otávio Reis');
  await botao(page, /Cadastrar Otávio Reis/).click();
  await campo(page, 'Telefone').fill('31988887777');
  await botao(page, 'Salvar e selecionar').click();
  await botao(page, 'Escolher data').click();
  await escolherDia(page, 15);
  await adicionarServico(page, 'Troca do quadro', '847,35');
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
});
