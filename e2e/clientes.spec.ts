import { readFileSync } from 'node:fs';
import { SENHA_DEMO } from '@service/demo';
import { botao, digitar, entrar, expect, responder, test, voltarSemSair } from './apoio';
import { abrirClientes, clienteNaLista, verCliente } from './gestos/clientes';

test('a seller registers a company on the telephone, without signal, finds it again and archives it', async ({
  page,
  context,
  servico,
}) => {
  const celular = '(85) 99123-4567';
  const noServico = () => servico.armazem.listar(1, 'clientes').find((cliente) => cliente.celular === celular);
  await entrar(page);
  await verCliente(page, 'Ana Beatriz Moura');
  await botao(page, 'Adicionar cliente').click();
  await botao(page, /^Cadastro manual/).click();
  await botao(page, /Salvar/).click();
  await responder(page, 'Campo obrigatório', 'OK');

  await page.getByRole('radio', { name: 'Pessoa Jurídica' }).click();
  await digitar(page, 'CNPJ', '11222333000182');
  await expect(page.getByText('CNPJ inválido')).toBeVisible();
  await digitar(page, 'CNPJ', '11222333000181');
  await expect(page.getByLabel('Razão social *')).toHaveValue(/LTDA$/);
  await digitar(page, 'CEP', '60115000');
  await expect(page.getByLabel('Cidade', { exact: true })).toHaveValue('Fortaleza');
  await context.setOffline(true);
  await digitar(page, 'CEP', '30140060');
  await expect(page.getByText('Erro ao buscar CEP. Verifique sua conexão.')).toBeVisible();
  await digitar(page, 'Celular', celular);
  await voltarSemSair(page);
  await responder(page, 'Descartar cliente?', 'Continuar editando');
  await botao(page, /Salvar/).click();

  await expect(page.getByText('Celular / WhatsApp')).toBeVisible();
  await page.getByRole('button', { name: 'Voltar' }).click();
  await botao(page, 'Buscar cliente').click();
  await digitar(page, 'Buscar', '99123-4567');
  await expect(page.getByText('1 resultado', { exact: true })).toBeVisible();
  await context.setOffline(false);
  await expect.poll(noServico, { timeout: 15_000 }).toMatchObject({ cidade: 'Fortaleza', cep: '30140-060' });

  await page.getByRole('button', { name: /99123-4567/ }).click({ delay: 700 });
  await botao(page, 'Excluir cliente').click();
  await responder(page, 'Excluir cliente', 'Excluir');
  await expect(page.getByText('Nenhum cliente encontrado')).toBeVisible();
  await expect.poll(noServico, { timeout: 15_000 }).toBeUndefined();
});

test('a client made through "+" and archived gives way to the list', async ({ page }) => {
  await entrar(page);
  await botao(page, 'Criar novo').click();
  await botao(page, /^Novo cliente/).click();
  await digitar(page, 'Nome completo *', 'Zélia Prado');
  await botao(page, /Salvar/).click();
  await botao(page, 'Mais opções').click();
  await botao(page, 'Excluir').click();
  await responder(page, 'Excluir cliente', 'Excluir');
  await expect(clienteNaLista(page, 'Ana Beatriz Moura')).toBeVisible();
});

test('contacts of the phone become clients: one through the form, or all of them once', async ({
  page,
  context,
  servico,
}) => {
  const antes = servico.armazem.listar(1, 'clientes').length;
  const agenda = ['Zélia Prado', 'Wagner Luz', 'Ana Beatriz Moura'].map((nome, i) => ({
    id: nome,
    nome,
    emails: [],
    telefones: [{ numero: `31 98800-000${i}` }],
  }));
  await page.addInitScript((contatos) => localStorage.setItem('contatos', contatos), JSON.stringify(agenda));
  await entrar(page);
  await verCliente(page, 'Ana Beatriz Moura');
  await context.setOffline(true);
  const adicionar = async (caminho: RegExp) => {
    await botao(page, 'Adicionar cliente').click();
    await botao(page, caminho).click();
  };

  await adicionar(/^Da agenda do celular/);
  await digitar(page, 'Buscar', 'wag');
  await botao(page, /^Wagner Luz/).click();
  await expect(page.getByLabel('Celular', { exact: true })).toHaveValue('31 98800-0001');
  await digitar(page, 'Data de nascimento', '12051');
  await botao(page, '✓  Salvar · Wagner').click();
  await expect(page.getByText('Data incompleta')).toBeVisible();
  await digitar(page, 'Data de nascimento', '12051980');
  await botao(page, '✓  Salvar · Wagner').click();
  await expect(page.getByText('12/05/1980')).toBeVisible();
  await botao(page, 'Voltar').click();

  for (const resultado of [
    '1 contato importado.\n 2 já existiam e foram ignorados.',
    '0 contatos importados.\n 3 já existiam e foram ignorados.',
  ]) {
    await adicionar(/^Importar toda a agenda/);
    await responder(page, 'Importar toda a agenda', 'Importar');
    const fim = page.getByRole('alertdialog', { name: 'Importação concluída!' });
    await expect(fim.getByText(resultado)).toBeVisible();
    await fim.getByRole('button').click();
    await expect(page.getByText(`${antes + 2} resultados`)).toBeVisible();
  }
  await clienteNaLista(page, 'Ana Beatriz Moura').click();
  await expect(page.getByText('Dados cadastrais')).toBeVisible();
});

test('a postal code of a whole town blanks a typed street, but not the one that the map gave', async ({ page }) => {
  await page.route('**/api/cep/**', (pedido) => {
    const cidade = pedido.request().url().includes('34505000') ? 'Sabará' : 'Contagem';
    return pedido.fulfill({ json: { ok: true, data: { rua: '', cidade, uf: 'MG' } } });
  });
  await entrar(page);
  await verCliente(page, 'Ana Beatriz Moura');
  await botao(page, 'Adicionar cliente').click();
  await botao(page, /^Cadastro manual/).click();
  const rua = page.getByLabel(/^Endereço/);
  const cidade = page.getByLabel('Cidade', { exact: true });
  await rua.fill('Rua do Rosário');
  await digitar(page, 'CEP', '34505000');
  await expect(cidade).toHaveValue('Sabará');
  await expect(rua).toHaveValue('');
  await botao(page, 'Buscar no mapa').click();
  await page.locator('.leaflet-container').click();
  await botao(page, 'Usar este endereço').click();
  await expect(cidade).toHaveValue('Contagem');
  await expect(rua).not.toHaveValue('');
});

test('a client that a record needs is found, or registered on the spot and chosen', async ({ page }) => {
  await entrar(page);
  await verCliente(page, 'Ana Beatriz Moura');
  await page.goto('/?galeria');
  const busca = page.getByLabel('Buscar cliente');
  await busca.fill('ana b');
  await botao(page, /^Ana Beatriz Moura/).click();
  await expect(busca).toBeHidden();
  await botao(page, 'Limpar cliente').click();

  await busca.fill('Iara Mendes');
  await botao(page, /Cadastrar Iara Mendes/).click();
  await digitar(page, 'CPF', '52998224726');
  await botao(page, 'Salvar e selecionar').click();
  await expect(page.getByText('CPF inválido. Confira os números.')).toBeVisible();
  await digitar(page, 'CPF', '52998224725');
  let responderCep: () => Promise<unknown> = async () => undefined;
  await page.route('**/api/cep/**', (pedido) => {
    responderCep = () => pedido.continue().catch(() => undefined);
  });
  await digitar(page, 'CEP', '60115000');
  await expect(page.getByText('⏳ Buscando endereço...')).toBeVisible();
  await botao(page, 'Buscar no mapa').click();
  await page.locator('.leaflet-container').click();
  await botao(page, 'Usar este endereço').click();
  await expect(page.getByLabel('Cidade', { exact: true })).toHaveValue('Brasília');
  await responderCep(); // too late: the map has given another address
  await botao(page, 'Salvar e selecionar').click();
  await expect(page.getByText('Iara Mendes')).toBeVisible();
  await expect(page.getByText('Brasília', { exact: true })).toBeVisible();
  await expect(busca).toBeHidden();
});

test('the spreadsheet of the clients is for people of the company only', async ({ page, servico }) => {
  servico.armazem.gravar(1, 'clientes', { nome: '=1+1;"x"', telefone: '+55 31 3222-1100' });
  await entrar(page);
  await abrirClientes(page);
  const aberta = page.waitForEvent('popup');
  await botao(page, 'Exportar clientes').click();
  const site = await aberta;
  const pedir = async (senha: string) => {
    await digitar(site, 'E-mail', 'marina@demo.com.br');
    await digitar(site, 'Senha', senha);
    await site.getByRole('button', { name: 'Baixar planilha' }).click();
  };
  await pedir('errada123');
  await expect(site.getByRole('alert')).toHaveText('E-mail ou senha incorretos.');
  const planilha = site.waitForEvent('download');
  await pedir(SENHA_DEMO);
  const linhas = readFileSync(await (await planilha).path(), 'utf8').split('\r\n');
  expect(linhas).toHaveLength(servico.armazem.listar(1, 'clientes').length + 1);
  expect(linhas.at(-1)).toMatch(/^"'=1\+1;""x""";"";"";"";"\+55 31 3222-1100"/);
});
