import type { Page } from '@playwright/test';
import { abrirDoMenu, botao, digitar, entrar, expect, responder, sincronizar, teclar, test } from './apoio';

async function abrirCatalogo(page: Page, email?: string) {
  await entrar(page, email);
  if (email) await sincronizar(page); // the menu loses entries as his rights arrive, and a tap would miss
  await abrirDoMenu(page, 'Produtos/Serviços');
  await page.getByText('60 resultados').waitFor();
}

async function buscar(page: Page, texto: string) {
  await botao(page, 'Buscar item').click();
  await digitar(page, 'Buscar', texto);
  await page.getByText('1 resultado', { exact: true }).waitFor();
}

const voltar = (page: Page) => botao(page, 'Voltar').click();

test('without signal, the owner prices a new item by its margin, stocks it and builds a kit with it', async ({
  page,
  context,
  servico,
}) => {
  await abrirCatalogo(page);
  await context.setOffline(true);
  await botao(page, 'Novo item').click();
  await digitar(page, 'Nome do produto *', 'Nobreak 600 VA');
  await digitar(page, 'Categoria', 'eletrica');
  await botao(page, 'Salvar').focus();
  await expect(page.getByLabel('Categoria', { exact: true })).toHaveValue('Elétrica');
  await botao(page, 'Salvar').click();
  await responder(page, 'Informe o preço de venda', 'OK');
  await botao(page, /^Preço/).click();
  await digitar(page, 'Custo (R$)', '10000');
  await digitar(page, /^Margem/, '20');
  await botao(page, 'Calcular pela margem').click();
  await expect(page.getByLabel('Preço de venda (R$) *')).toHaveValue('125,00');
  await botao(page, 'Salvar').click();

  await botao(page, /^Controle de estoque/).click();
  await botao(page, 'Movimentar').click();
  await digitar(page, 'Quantidade', 'abc');
  await botao(page, 'Confirmar').click();
  await responder(page, 'Informe uma quantidade válida', 'OK');
  await digitar(page, 'Quantidade', '8');
  await botao(page, 'Confirmar').click();
  await expect(page.getByText('Entrada +8')).toBeVisible();
  await expect(page.getByText('8 un', { exact: true })).toBeVisible();
  await voltar(page);

  await botao(page, 'Kits').click();
  await botao(page, 'Novo').click();
  await digitar(page, 'Nome do kit *', 'Energia');
  await page.getByRole('radio', { name: 'Materiais' }).click();
  await digitar(page, 'MARKUP %', '40');
  await digitar(page, 'Buscar no catálogo', 'nobreak');
  await botao(page, /Nobreak 600 VA/).click();
  // What was typed above outlasts the first component.
  await expect(page.getByText('R$ 140,00').last()).toBeVisible();
  await digitar(page, 'MARKUP %', '');
  await page.getByRole('radio', { name: 'Desconto %' }).click();
  await teclar(page.getByLabel('DESCONTO %', { exact: true }), '10');
  await expect(page.getByText('R$ 125,00 − 10% = R$ 112,50 por un × 1')).toBeVisible();
  await botao(page, 'Salvar').click();
  await expect(botao(page, /^Energia/)).toContainText('R$ 112,50');

  await context.setOffline(false);
  const noServico = (tabela: string) => servico.armazem.listar(1, tabela).at(-1);
  await expect.poll(() => noServico('kit_itens'), { timeout: 40_000 }).toMatchObject({ desconto_percent: 10 });
  expect(noServico('catalogo')).toMatchObject({
    id: noServico('kit_itens')?.catalogo_id,
    preco: 125,
    estoque_atual: 8,
  });
});

test('an item gets photos, a new cover, a related product and a supplier; what was typed stays meanwhile', async ({
  page,
  servico,
}) => {
  const noServico = () => servico.armazem.ler(1, 'catalogo', 5);
  await abrirCatalogo(page);
  await buscar(page, 'gravador 8 canais');
  await botao(page, /Gravador digital 8/).click();
  await digitar(page, 'Garantia', '2 anos');

  servico.falhas.preparar({ caminho: '/5/foto', metodo: 'POST', tipo: 'recusar', status: 422 });
  const escolha = page.waitForEvent('filechooser');
  await botao(page, 'Adicionar foto').click();
  await (await escolha).setFiles(['clientes', 'catalogo', 'agenda'].map((nome) => `assets/icons/${nome}.png`));
  await expect(page.getByText(/^1 de 3 não foram enviadas/)).toBeVisible();
  await responder(page, 'Algumas fotos não subiram', 'OK');
  const capa = noServico()?.imagem_url;
  const { x = 0, y = 0 } = (await botao(page, 'Remover foto 2').boundingBox()) ?? {};
  await page.mouse.move(x - 20, y + 50);
  await page.mouse.down();
  await page.waitForTimeout(700); // a long press lifts it
  await page.mouse.move(x - 130, y + 50, { steps: 12 });
  await page.waitForTimeout(300);
  await page.mouse.up();
  await expect.poll(() => noServico()?.imagem_url).not.toBe(capa);

  await page.getByRole('tab', { name: 'Produtos relacionados' }).click();
  await digitar(page, 'Buscar produto no catálogo', '16 canais');
  await botao(page, /^Gravador digital 16/).click();
  await botao(page, 'remover Gravador digital 16 canais').waitFor();
  await page.getByRole('tab', { name: 'Editar item' }).click();

  servico.falhas.preparar({ caminho: '/fornecedores', metodo: 'POST', tipo: 'recusar', status: 422 });
  await digitar(page, 'Fornecedor', 'Casa do CFTV');
  await botao(page, /^\+ Adicionar "Casa/).click();
  await digitar(page, 'Telefone', '31 3333-0000');
  await botao(page, 'Adicionar').click();
  await responder(page, 'Fornecedor não cadastrado', 'OK');
  await digitar(page, 'Fornecedor', 'Casa do CFTV BH');
  await botao(page, /^\+ Adicionar "Casa/).click();
  await botao(page, 'Adicionar').click();
  await expect.poll(() => servico.armazem.listar(1, 'fornecedores').at(-1)).toMatchObject({ telefone: '31 3333-0000' });

  await botao(page, 'Salvar alterações').click();
  await expect.poll(noServico).toMatchObject({ garantia_texto: '2 anos', fornecedor: 'Casa do CFTV BH' });
});

test('without access to values, no price shows and nothing can be copied', async ({ page, servico }) => {
  const semValores = { permissoes: ['catalogo'], _exceto: ['valores_ver'] };
  servico.armazem.gravar(1, 'usuarios', { ...servico.armazem.ler(1, 'usuarios', 2), ...semValores });
  const semPrecos = () => expect(page.getByText(/R\$/).filter({ visible: true })).toHaveCount(0);
  await abrirCatalogo(page, 'rafael@demo.com.br');
  await buscar(page, 'refletor');
  await semPrecos();
  await botao(page, /Refletor/).click({ delay: 700 });
  await botao(page, 'Duplicar').click();
  await responder(page, 'Acesso restrito', 'OK');
  await botao(page, /Refletor/).click();
  await botao(page, /^Ficha técnica/).click();
  await expect(botao(page, 'Duplicar')).toBeDisabled();
  await semPrecos();
  await voltar(page);
  await botao(page, 'Kits').click();
  await botao(page, /^Instalação de 4/).click();
  await digitar(page, 'Buscar no catálogo', 'visita');
  await botao(page, /Visita técnica/).waitFor();
  await semPrecos();
});
