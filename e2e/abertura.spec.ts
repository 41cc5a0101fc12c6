import type { Page } from '@playwright/test';
import { SENHA_DEMO } from '@service/demo';
import {
  abrirDaConta,
  abrirRota,
  botao,
  entrar,
  entrarPelaTela,
  expect,
  preencherEntrada,
  responder,
  sair,
  saudacao,
  sincronizar,
  test,
  texto,
} from './apoio';
import { renomearCliente, verCliente } from './gestos/clientes';

const titulo = (page: Page, nome: string) => page.getByRole('heading', { name: nome, exact: true });
const aba = (page: Page, nome: string) => page.getByRole('tab', { name: nome });
const guardado = (page: Page, chave: string) => page.evaluate((qual) => localStorage.getItem(qual), chave);

test('a start shows the home page, or the screen of less than half an hour ago', async ({ page }) => {
  await entrar(page);
  await page.reload();
  await expect(saudacao(page)).toBeVisible();

  await abrirDaConta(page, 'Segurança');
  await expect(titulo(page, 'Segurança')).toBeVisible();
  await page.reload();
  await expect(titulo(page, 'Segurança')).toBeVisible();

  await page.evaluate((meiaHora) => {
    const salva = JSON.parse(localStorage.getItem('nav_estado') ?? '');
    localStorage.setItem('nav_estado', JSON.stringify({ ...salva, em: salva.em - meiaHora }));
  }, 1_800_000);
  await page.reload();
  await expect(saudacao(page)).toBeVisible();
});

test('a start waits while the page before it still holds the database’s files', async ({ page, context }) => {
  await entrar(page);
  await context.route('**/vazia', (rota) => rota.fulfill({ contentType: 'text/html', body: '' }));
  await page.goto('/vazia');
  const anterior = await context.newPage();
  await anterior.goto('/vazia');
  const segurar = `(async () => {
    const pasta = await (await navigator.storage.getDirectory()).getDirectoryHandle('expo-sqlite');
    const { value: arquivo } = await pasta.values().next();
    while (!self.acesso) self.acesso = await arquivo.createSyncAccessHandle().catch(() => undefined);
    postMessage('');
  })()`;
  await anterior.evaluate((codigo) => {
    const worker = new Worker(URL.createObjectURL(new Blob([codigo])));
    Object.assign(window, { worker });
    return new Promise((pronto) => worker.addEventListener('message', () => pronto(true)));
  }, segurar);

  await page.goto('/');
  await expect(page.getByText('Iniciando…')).toBeVisible();
  await page.waitForTimeout(3000);
  await anterior.close();
  await expect(saudacao(page)).toBeVisible();
});

test('a first start that was left halfway does not stand in the way of the next', async ({ page }) => {
  await page.route('**/vazia', (rota) => rota.fulfill({ contentType: 'text/html', body: '' }));
  await page.goto('/vazia');
  await page.evaluate(async () => {
    const pasta = await navigator.storage.getDirectory();
    const doBanco = await pasta.getDirectoryHandle('expo-sqlite', { create: true });
    await doBanco.getFileHandle('o-unico-criado', { create: true });
  });
  await entrarPelaTela(page);
});

test('a database that does not open is told of in place of the screens that waited for it', async ({ page }) => {
  await entrar(page);
  await page.evaluate((toque) => localStorage.setItem('toque-que-abriu', toque), '{"tipo":"os_status","os_id":1}');
  await page.route('**/*.wasm', async (pedido) => {
    await aba(page, 'Início').waitFor();
    await page.waitForTimeout(500); // the screens and the tapped notification have asked for it
    await pedido.abort();
  });
  await page.reload();
  await expect(page.getByText('Erro ao inicializar')).toBeVisible();
  await expect(aba(page, 'Início')).toBeHidden();
});

test('a screen that breaks the app is not opened again at the next start', async ({ page }) => {
  await entrar(page);
  await page.evaluate(() =>
    localStorage.setItem('nav_estado', JSON.stringify({ em: Date.now(), estado: { routes: [null] } })),
  );
  await page.reload();
  await expect(page.getByText('Erro de inicialização')).toBeVisible();
  await page.reload();
  await expect(saudacao(page)).toBeVisible();
});

test('a screen, a sheet or a card that cannot be shown says so in its place, and the rest goes on', async ({
  page,
}) => {
  const ilegivel = {};
  const confirmacao = '**/conta/confirmacao-email';
  await page.route(confirmacao, (pedido) =>
    pedido.fulfill({ json: { ok: true, mostrar_faixa: true, titulo: ilegivel } }),
  );
  await page.route('**/site-pedidos/*', (pedido) => pedido.fulfill({ json: { pedido: { mensagem: ilegivel } } }));
  await page.route('**/afiliado/dashboard', (pedido) => pedido.fulfill({ json: { dashboard: null } }));
  await entrar(page);
  const falha = texto(page, 'Esta parte não pôde ser mostrada.');
  await expect(falha).toBeVisible();
  await expect(titulo(page, 'Hoje')).toBeVisible();
  await page.unroute(confirmacao);
  await botao(page, 'Tentar de novo').click();
  await expect(falha).toBeHidden();

  await abrirRota(page, 'SitePedidos');
  await botao(page, /Mercearia Boa Vista/).click();
  await expect(texto(page, 'Não foi possível mostrar esta janela')).toBeVisible();
  await botao(page, 'Fechar').click();
  await expect(titulo(page, 'Pedidos do site')).toBeVisible();

  await abrirRota(page, 'AfiliadoPanel');
  await expect(texto(page, 'Não foi possível mostrar esta tela')).toBeVisible();
  await botao(page, 'Menu').click();
  await botao(page, 'Clientes').last().click();
  await expect(titulo(page, 'Clientes')).toBeVisible();
});

test('a phone whose secure store cannot be read starts signed out, keeps its data and lets its user in', async ({
  page,
  servico,
}) => {
  await entrarPelaTela(page);
  await verCliente(page, 'Ana Beatriz Moura');
  servico.falhas.preparar({ caminho: '/push', tipo: 'recusar', status: 503, vezes: 100 });
  await renomearCliente(page, 'Ana Beatriz Moura', 'Ana Beatriz Sales');
  await page.addInitScript(() => {
    const { getItem } = Storage.prototype;
    Storage.prototype.getItem = function ler(chave) {
      if (chave.startsWith('cofre.')) throw new Error('Cofre ilegível');
      return getItem.call(this, chave);
    };
  });
  await page.reload();
  await expect(botao(page, 'Entrar na plataforma')).toBeVisible();
  await entrarPelaTela(page);
  await verCliente(page, 'Ana Beatriz Sales');
});

test('a notification opens the app at its subject, but nothing for whoever signs in later', async ({ page }) => {
  const abrirPor = async (dados: object) => {
    await page.evaluate((toque) => localStorage.setItem('toque-que-abriu', toque), JSON.stringify(dados));
    await page.reload();
  };
  const entrada = botao(page, 'Entrar na plataforma');
  await page.goto('/');
  await expect(entrada).toBeVisible();
  await abrirPor({ url: '/rede/post/15' });
  await expect(entrada).toBeVisible();
  await entrarPelaTela(page);
  await expect(saudacao(page)).toBeVisible();

  await verCliente(page, 'Ana Beatriz Moura');
  await abrirPor({ tipo: 'orcamento_aprovado', orcamento_id: 1 });
  await expect(page.getByRole('heading').first()).toBeVisible();
  await expect(saudacao(page)).toBeHidden();
  expect(await guardado(page, 'toque-que-abriu')).toBeNull();
});

test('signing out throws nothing away unasked', async ({ page, context, servico }) => {
  await entrarPelaTela(page);
  await verCliente(page, 'Ana Beatriz Moura');
  await context.setOffline(true);
  await renomearCliente(page, 'Ana Beatriz Moura', 'Ana Beatriz Sales');
  await renomearCliente(page, 'Bruna Tavares', 'Bruna Tavares Lima');
  await sair(page);
  const aviso = page.getByRole('alertdialog', { name: 'Alterações não enviadas' });
  await expect(aviso).toContainText('2 alterações ainda não foram enviadas ao servidor.');
  await aviso.getByRole('button', { name: 'Ver alterações' }).click();
  await expect(titulo(page, 'Alterações pendentes')).toBeVisible();
  await page.getByRole('button', { name: 'Voltar' }).click();

  await context.setOffline(false);
  await sair(page);
  await expect(botao(page, 'Entrar na plataforma')).toBeVisible();
  expect(servico.armazem.ler(1, 'clientes', 1)?.nome).toBe('Ana Beatriz Sales');

  await entrarPelaTela(page);
  await verCliente(page, 'Caio Lacerda');
  await context.setOffline(true);
  await renomearCliente(page, 'Caio Lacerda', 'Caio Filho');
  await sair(page);
  await expect(aviso).toContainText('1 alteração ainda não foi enviada ao servidor.');
  await aviso.getByRole('button', { name: 'Sair e descartar' }).click();
  await expect(botao(page, 'Entrar na plataforma')).toBeVisible();
  expect(servico.armazem.ler(1, 'clientes', 4)?.nome).toBe('Caio Lacerda');
});

test('the fourth tab follows the release of the network; what a user may not use leaves a gap', async ({
  page,
  servico,
}) => {
  await entrar(page, 'cicero@demo.com.br');
  await expect(aba(page, 'Agenda')).toBeVisible();
  await expect(aba(page, 'Orçamentos')).toBeHidden();
  const quarta = await aba(page, 'Agenda').boundingBox();
  expect(quarta?.x).toBeCloseTo((412 * 3) / 5, 0);

  servico.armazem.gravarAjuste(0, 'brovelabook_liberado', true);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect(aba(page, 'BrovelaBook')).toBeVisible();
  await expect(aba(page, 'Agenda')).toBeHidden();
  expect(await aba(page, 'BrovelaBook').boundingBox()).toEqual(quarta);
});

test('a tour brings each of its steps into sight on a small phone, and waits until nothing covers its page', async ({
  page,
}) => {
  await page.setViewportSize({ width: 320, height: 568 });
  await entrar(page);
  await sincronizar(page);
  await page.evaluate(() => localStorage.setItem('coach_marks_v2:1:ok', '1'));
  await page.reload();
  for (const passo of ['Dados da sua empresa', 'Menu lateral', 'Painel de desempenho', 'Criar rapidamente']) {
    await expect(page.getByRole('dialog', { name: passo })).toBeInViewport({ ratio: 1 });
    await page.mouse.click(4, 300);
  }
  await expect(botao(page, 'Pular tour')).toBeHidden();

  await botao(page, 'Criar novo').click();
  await botao(page, 'Novo compromisso').click();
  await titulo(page, 'Novo compromisso').waitFor();
  await expect(botao(page, 'Pular tour')).toBeHidden();
  await botao(page, 'Fechar').click();
  await botao(page, 'Pular tour').click();
  await expect(botao(page, 'Pular tour')).toBeHidden();
});

test('a tour comes once, even when it was interrupted', async ({ page }) => {
  await entrar(page);
  await page.evaluate(() => localStorage.setItem('coach_marks_v2:1:ok', '1'));
  await page.reload();
  await expect(botao(page, 'Pular tour')).toBeVisible();
  await page.reload();
  await expect(saudacao(page)).toBeVisible();
  await page.waitForTimeout(1000);
  await expect(botao(page, 'Pular tour')).toBeHidden();
});

test('the entrance of the service orders does not stay on top of the home page', async ({ page }) => {
  await entrar(page);
  await abrirRota(page, 'PendenciaOS');
  await expect(titulo(page, 'Central de operações')).toBeVisible();
  await aba(page, 'Início').click();
  await expect(saudacao(page)).toBeVisible();
});

test('leaving a simulated login gives the operator their own session back', async ({ page, request }) => {
  await entrar(page);
  const simular = async (token: string) => {
    await page.evaluate((doOperador) => {
      const operador = { ...JSON.parse(localStorage.getItem('cofre.auth_user') ?? ''), id: 4, nome: 'Helena Prado' };
      localStorage.setItem('cofre.auth_user_dev_backup', JSON.stringify(operador));
      localStorage.setItem('cofre.auth_token_dev_backup', doOperador);
    }, token);
    await page.reload();
  };
  const resposta = await request.post('/api/app/login', { data: { login: 'helena@demo.com.br', senha: SENHA_DEMO } });
  await simular((await resposta.json()).token);
  await botao(page, /^Simulando: Duarte Soluções Técnicas/).click();
  await expect(botao(page, /^Simulando/)).toBeHidden();
  await aba(page, 'Menu').click();
  await expect(botao(page, /^Conta de Helena Prado/)).toBeVisible();
  expect(await guardado(page, 'cofre.auth_token_dev_backup')).toBeNull();
});

test('a second tab is told to wait, and starts when the first one closes', async ({ page, context }) => {
  await entrar(page);
  const outra = await context.newPage();
  await outra.goto('/');
  await responder(outra, 'O aplicativo já está aberto em outra aba', 'OK');
  await expect(outra.getByText('Iniciando…')).toBeVisible();
  await expect(aba(outra, 'Início')).toBeVisible(); // whoever is typing there is not interrupted
  await page.close();
  await expect(outra.getByText('Iniciando…')).toBeHidden();
  await expect(aba(outra, 'Início')).toBeVisible();
});

test('a tab that waits follows who signs out and in meanwhile, and signs nobody out', async ({ page, context }) => {
  await entrarPelaTela(page);
  await sincronizar(page);
  const outra = await context.newPage();
  await outra.goto('/');
  await responder(outra, 'O aplicativo já está aberto em outra aba', 'OK');
  await sair(page);
  await expect(botao(outra, 'Entrar na plataforma')).toBeVisible();
  await preencherEntrada(page, 'cicero@demo.com.br');
  await page.close();
  await expect(saudacao(outra)).toContainText('Cícero');
  expect(await guardado(outra, 'cofre.auth_user')).toContain('Cícero');
});

test('while the database opens, no sum is a zero, and the shortcuts keep their places in the grid', async ({
  page,
}) => {
  await entrar(page);
  await sincronizar(page);
  await page.addInitScript(() => {
    const vistos = new Set<string>();
    const olhar = () => {
      const atalho = document.querySelector('[role=button][aria-label=Projetos]')?.getBoundingClientRect();
      if (atalho?.width) vistos.add(`${atalho.x}, ${atalho.width}`);
      for (const faturado of document.body?.textContent.match(/.{4}Faturado/g) ?? []) vistos.add(faturado);
      requestAnimationFrame(olhar);
    };
    olhar();
    Object.assign(window, { vistos });
  });
  await page.route('**/*.wasm', async (pedido) => {
    await page.waitForTimeout(1500);
    await pedido.continue();
  });
  const vistos = () => page.evaluate(() => [...Reflect.get(window, 'vistos')]);

  await page.reload();
  await expect(botao(page, 'Clientes').first()).toBeVisible();
  expect(await vistos()).toHaveLength(1);

  await abrirRota(page, 'Pipeline');
  await expect(texto(page, /^R\$ [1-9]/).first()).toBeVisible();
  await page.reload();
  await expect(texto(page, /^R\$ [1-9]/).first()).toBeVisible();
  expect(await vistos()).not.toContainEqual(expect.stringMatching(/R\$ 0/));
});
