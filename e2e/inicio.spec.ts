import type { Page } from '@playwright/test';
import { dia } from '@service/base/dias';
import { abrirRota, botao, entrar, expect, saudacao, sincronizar, test, texto, voltarSemSair } from './apoio';
import { clienteNaLista } from './gestos/clientes';

const cards = (page: Page) =>
  page
    .getByRole('group', { name: 'Resumo do dia' })
    .getByRole('button', { name: /^[^:]+, / })
    .evaluateAll((botoes) => botoes.map((um) => um.ariaLabel?.split(',')[0]));

test('the cards open without signal, follow the user’s choice after a restart, and are fresh after pulling down', async ({
  page,
  servico,
}) => {
  await entrar(page);
  const clientes = servico.armazem.listar(1, 'clientes').length;
  await botao(page, /^Clientes, \d/).waitFor();
  const automaticos = await cards(page);
  const ligar = (card: string) => page.getByRole('switch', { name: `${card}: mostrar no painel` }).click();
  await botao(page, 'Personalizar painel').click();
  await ligar('Próxima visita');
  await expect(page.getByText('O painel mostra no máximo 4 cards.')).toBeVisible();
  await ligar('Produtos/Serviços');
  await ligar('Próxima visita');
  await botao(page, 'Subir Próxima visita').click();
  await botao(page, 'Salvar painel').click();
  await expect(botao(page, /, \d+ pendências?$/).first()).toBeVisible();

  await page.route('**/api/**', (rota) => rota.abort());
  servico.armazem.gravar(1, 'clientes', { nome: 'Recém-chegada', status: 'ativo' });
  await page.reload();
  await expect.poll(async () => (await cards(page))[2]).toBe('Próxima visita');
  await expect(botao(page, new RegExp(`^Clientes, ${clientes},`))).toBeVisible();
  await expect(page.getByText(/^Sem conexão · dados de \d\d\//)).toBeVisible();

  await page.unroute('**/api/**');
  await sincronizar(page);
  await expect(botao(page, new RegExp(`^Clientes, ${clientes + 1},`))).toBeVisible();
  await botao(page, 'Personalizar painel').click();
  await botao(page, 'Voltar ao painel automático').click();
  await expect.poll(() => cards(page)).toEqual(automaticos);
});

test('during the first download no screen calls today empty; when it fails, each offers to try again', async ({
  page,
}) => {
  let desistir = () => {};
  const demora = new Promise<void>((pronto) => {
    desistir = pronto;
  });
  await page.route('**/sync?*', (rota) => demora.then(() => rota.abort()));
  await entrar(page);
  const aCaminho = texto(page, 'Seus dados estão a caminho');
  await expect(aCaminho).toBeVisible();
  await botao(page, 'Ver agenda →').click();
  await expect(aCaminho).toBeVisible();
  await expect(botao(page, 'Rota do dia')).toBeVisible(); // which counts no visits yet

  desistir();
  await expect(texto(page, 'Seus dados ainda não chegaram')).toBeVisible();
  await page.unroute('**/sync?*');
  await botao(page, 'Tentar de novo').last().click();
  await expect(texto(page, /^Atendimentos · [1-9]/)).toBeVisible();
  await page.getByRole('tab', { name: 'Início' }).click();
  await expect(botao(page, /^OS-\d+/).first()).toBeVisible();
});

test('the only record of the last page becomes one order, and the page before shows', async ({ page, servico }) => {
  const { armazem } = servico;
  for (const { id, status } of armazem.listar(1, 'orcamentos'))
    if (status === 'aprovado') armazem.excluir(1, 'orcamentos', id);
  const aprovados = Array.from({ length: 11 }, (_, n) =>
    armazem.gravar(1, 'orcamentos', {
      numero: `A-${n}`,
      status: 'aprovado',
      cliente_nome: 'Ana',
      validade: dia(5),
      total: 90,
    }),
  );
  await entrar(page);
  await botao(page, /^Aprovados sem OS, /).click();
  await botao(page, 'Próxima').click();
  await expect(page.getByText('#A-10')).toBeVisible();
  await botao(page, 'Preparar OS').click();
  await botao(page, 'Confirmar e gerar OS').dblclick();

  await expect(page.getByText('UMA PENDÊNCIA, UMA PRÓXIMA AÇÃO')).toBeHidden();
  expect(armazem.listar(1, 'os').filter((os) => os.orcamento_id === aprovados.at(-1)?.id)).toHaveLength(1);
  await botao(page, 'Voltar').first().click();
  await expect(page.getByRole('heading', { name: 'Central de operações' })).toBeVisible();
  await voltarSemSair(page);
  await expect(page.getByText('10 registro(s) para revisar')).toBeVisible();
  await expect(page.getByText('#A-0')).toBeVisible();

  await botao(page, 'Ver detalhes').first().click();
  await botao(page, 'Mais ações').waitFor();
  await botao(page, 'Voltar').first().click();
  await page.getByRole('tab', { name: 'Início' }).click();
  await expect(saudacao(page)).toBeVisible();
});

test('banners turn by themselves, but not under reduced motion; one that leads nowhere is no button', async ({
  page,
}) => {
  const banners = ['clientes', 'constructor'].map((destino_valor, id) => ({
    id,
    titulo: `Anúncio ${id}`,
    imagem_url: '/favicon.ico',
    destino_tipo: 'tela',
    destino_valor,
  }));
  await page.route('**/banners', (rota) => rota.fulfill({ json: { banners } }));
  await page.emulateMedia({ reducedMotion: 'reduce' });
  await entrar(page);
  const segundo = page.getByRole('img', { name: 'Anúncio 1' });
  await botao(page, 'Anúncio 0').scrollIntoViewIfNeeded();
  await page.waitForTimeout(7000);
  await expect(segundo).not.toBeInViewport({ ratio: 0.5 });
  await page.emulateMedia({ reducedMotion: 'no-preference' });
  await expect(segundo).toBeInViewport({ ratio: 0.9 });
  await botao(page, 'Anúncio 0').click();
  const lista = page.getByRole('heading', { name: 'Clientes' });
  await expect(lista).toBeVisible();

  // Whatever was left open there, the list shows.
  for (const porta of ['Clientes', /^Clientes, \d/]) {
    await clienteNaLista(page, 'Ana Beatriz Moura').click();
    await expect(lista).toBeHidden();
    await abrirRota(page, 'Home');
    await botao(page, porta).click();
    await expect(lista).toBeVisible();
  }

  // Only a half-written form stays, with its text.
  await clienteNaLista(page, 'Ana Beatriz Moura').click();
  await botao(page, 'Editar cliente').click();
  const nome = page.getByLabel('Nome completo *');
  await nome.fill('Ana Beatriz Mou');
  for (const porta of ['Clientes', 'Anúncio 0']) {
    await abrirRota(page, 'Home');
    await botao(page, porta).click();
    await expect(nome).toHaveValue('Ana Beatriz Mou');
  }
});
