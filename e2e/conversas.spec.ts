import type { Locator, Page, Route } from '@playwright/test';
import { PLATAFORMA } from '@service/base/correio';
import { OPERADOR_DEMO } from '@service/demo/operador';
import { conversaEntre, guardarMensagem } from '@service/features/rede/chat';
import { linhas } from '@service/features/rede/membros';
import { abrirDoMenu, botao, digitar, entrar, expect, preencherEntrada, responder, sair, test, texto } from './apoio';

test.beforeEach(({ servico }) => servico.armazem.gravarAjuste(PLATAFORMA, 'brovelabook_liberado', true));

const FOTO = 'assets/icons/agenda.png';

async function escolherFoto(page: Page, tocar: () => Promise<unknown>) {
  const [seletor] = await Promise.all([page.waitForEvent('filechooser'), tocar()]);
  await seletor.setFiles(FOTO);
}

async function arrastar(page: Page, [deX, deY]: [number, number], [paraX, paraY]: [number, number]) {
  await page.mouse.move(deX, deY);
  await page.mouse.down();
  await page.mouse.move(paraX, paraY, { steps: 25 });
  await page.mouse.up();
}

/** Holds a message until its menu opens. A list that is still scrolling ends the hold, so it is tried again. */
async function segurar(mensagem: Locator) {
  const page = mensagem.page();
  const menu = page.getByRole('alertdialog', { name: 'Mensagem' });
  await expect(async () => {
    if (await menu.isVisible()) return;
    await mensagem.hover({ timeout: 5000 });
    await page.mouse.down();
    await menu.waitFor({ timeout: 3000 }).finally(() => page.mouse.up());
  }).toPass();
}

async function abrirRede(page: Page) {
  await entrar(page);
  await abrirDoMenu(page, /Publicações/);
}

test('a quoted answer survives a failed send; a photo follows; the own message is deleted', async ({
  page,
  servico,
}) => {
  await entrar(page);
  await abrirDoMenu(page, /Mensagens/);
  const helena = botao(page, /Elisa Prates/);
  await expect(helena.getByText('2', { exact: true })).toBeVisible();
  await helena.click();

  await page.getByText('Era isso mesmo').waitFor();
  await segurar(page.getByText('Entregamos essa hoje').last());
  await responder(page, 'Mensagem', 'Responder');
  const campo = page.getByRole('textbox', { name: 'Mensagem', exact: true });
  await campo.fill('Ficou linda!');
  servico.falhas.preparar({ caminho: '/mensagens/texto', tipo: 'recusar', status: 500 });
  await botao(page, 'Enviar').click();
  await responder(page, 'Erro', 'OK');
  await expect(campo).toHaveValue('Ficou linda!');
  await botao(page, 'Enviar').click();
  await expect(botao(page, /^Elisa Prates Entregamos essa hoje/)).toBeVisible();
  await expect(campo).toHaveValue('');

  await escolherFoto(page, () => botao(page, 'Enviar foto ou vídeo').click());
  await expect(page.getByRole('img', { name: 'Foto', exact: true })).toHaveCount(2);

  await botao(page, 'Buscar na conversa').click();
  await page.getByPlaceholder('Buscar nesta conversa').fill('linda');
  await botao(page, /^Você · .* Ficou linda!/).click();
  await segurar(page.getByText('Ficou linda!'));
  await responder(page, 'Mensagem', 'Apagar');
  await responder(page, 'Apagar mensagem', 'Apagar');
  await expect(page.getByText('Mensagem apagada')).toBeVisible();
  expect(linhas(servico.armazem, 'chat_mensagens').slice(-2)).toMatchObject([
    { excluida: true, resposta_id: expect.any(Number) },
    { tipo: 'imagem', anexo_nome: 'foto.jpg', resposta_id: null },
  ]);

  await campo.fill('Amanhã eu');
  await botao(page, 'Voltar').click();
  await expect(helena.getByText('2', { exact: true })).toBeHidden();
  await helena.click();
  await expect(campo).toHaveValue('Amanhã eu');
});

test('what could not be sent waits for whoever wrote it, and for nobody else', async ({ page, servico }) => {
  conversaEntre(servico.armazem, 1, OPERADOR_DEMO.id);
  await entrar(page);
  await abrirDoMenu(page, /Mensagens/);
  const conversa = botao(page, /^Otto Lemos/);
  await conversa.click();
  const campo = page.getByRole('textbox', { name: 'Mensagem', exact: true });
  /** Leaves the conversation while a message is on its way; its failure comes later. */
  const sairEnviando = async (dito: string) => {
    const retido = new Promise<Route>((reter) => page.route('**/mensagens/texto', reter, { times: 1 }));
    await campo.fill(dito);
    await botao(page, 'Enviar').click();
    const envio = await retido;
    await botao(page, 'Voltar').click();
    return envio;
  };

  const primeiro = await sairEnviando('Primeira');
  await conversa.click();
  await campo.fill('Segunda');
  await primeiro.abort();
  await responder(page, 'Erro', 'OK');
  await botao(page, 'Voltar').click();
  await conversa.click();
  await expect(campo).toHaveValue('Segunda');

  const ultimo = await sairEnviando('Só para o Otto');
  await sair(page);
  await page.getByLabel('E-mail').waitFor();
  await ultimo.abort();
  await preencherEntrada(page, 'otto@demo.com.br');
  await abrirDoMenu(page, /Mensagens/);
  await botao(page, /^Marina/).click();
  await expect(campo).toHaveValue('');
});

test('two people see what the other writes in the open conversation, and nobody loses his place', async ({
  page,
  outroAparelho,
  servico,
}) => {
  const conversa_id = conversaEntre(servico.armazem, 1, OPERADOR_DEMO.id);
  for (let n = 1; n <= 25; n++) guardarMensagem(servico.armazem, { conversa_id, autor_id: 1, corpo: `Obra ${n}` });
  const otto = await outroAparelho();
  const mensagem = (tela: Page, dito: string) => texto(tela, new RegExp(`^${dito}$`));
  for (const [tela, email, outro] of [
    [page, 'marina@demo.com.br', /^Otto Lemos/],
    [otto, 'otto@demo.com.br', /^Marina/],
  ] as const) {
    await entrar(tela, email);
    await abrirDoMenu(tela, /Mensagens/);
    await botao(tela, outro).click();
    await expect(mensagem(tela, 'Obra 25')).toBeInViewport();
  }
  const escrever = async (tela: Page, dito: string) => {
    await digitar(tela, 'Mensagem', dito);
    await botao(tela, 'Enviar').click();
    await expect(mensagem(tela, dito)).toBeInViewport();
  };
  const avisar = (tela: Page) => tela.evaluate(() => dispatchEvent(new Event('notificacao')));

  await escrever(page, 'Fechou isso');
  await avisar(otto);
  await expect(mensagem(otto, 'Fechou isso')).toBeInViewport();

  const lida = mensagem(page, 'Obra 8');
  await lida.scrollIntoViewIfNeeded();
  const altura = async () => Math.round((await lida.boundingBox())?.y ?? 0);
  const antes = await altura();
  await escrever(otto, 'Fechei agora');
  await avisar(page);
  await expect(mensagem(page, 'Fechei agora')).toBeAttached();
  await expect.poll(altura).toBe(antes);
});

test('a held story keeps its remaining time; a swipe closes it; its owner sees who saw it', async ({
  page,
  servico,
}) => {
  await page.clock.install();
  await abrirRede(page);
  const aberto = (n: number) => page.getByRole('progressbar', { name: `Story ${n} de 2` });
  const circulo = botao(page, /^Stories de Elisa/);
  await circulo.waitFor();
  await page.clock.pauseAt((await page.evaluate(() => Date.now())) + 5000);
  await circulo.click();
  await aberto(1).waitFor();
  await page.clock.runFor(2500);
  await page.mouse.move(206, 400);
  await page.mouse.down();
  await page.clock.runFor(100);
  await page.clock.runFor(10_000);
  await page.mouse.up();
  await page.clock.runFor(2200);
  await expect(aberto(1)).toBeVisible();
  await page.clock.runFor(500);
  await expect(aberto(2)).toBeVisible();

  const resposta = page.getByLabel('Enviar mensagem');
  await resposta.fill('Que telhado!');
  await resposta.blur();
  await page.clock.runFor(10_000);
  await expect(aberto(2)).toBeVisible();
  await expect(resposta).toHaveValue('Que telhado!');

  servico.falhas.preparar({ caminho: '/responder', tipo: 'demorar', ms: 500 });
  await botao(page, 'Reagir com 🔥').dblclick();
  await responder(page, 'Enviado', 'OK');
  expect(linhas(servico.armazem, 'chat_mensagens', { corpo: 'Respondeu ao story: 🔥' })).toHaveLength(1);
  await arrastar(page, [206, 300], [206, 520]);
  await expect(aberto(2)).toBeHidden();

  await page.clock.resume();
  await botao(page, /Seu story/).click();
  await botao(page, 'Ver quem viu este story').click();
  await expect(page.getByRole('heading', { name: 'Quem viu (3)' })).toBeVisible();
  await expect(page.getByRole('dialog').getByText('Davi Queiroz')).toBeVisible();
});

test('an edited photo becomes a story; one that is discarded meanwhile does not', async ({ page, servico }) => {
  const meus = () => linhas(servico.armazem, 'rede_stories', { autor_id: 1 });
  const antes = meus().length;
  const traco = page.locator('path[stroke="#ef4444"]');
  const texto = page.getByText('Obra pronta');
  const imagem = page.getByRole('img', { name: 'Imagem adicionada' });
  async function editar() {
    await botao(page, 'Novo story').click();
    await escolherFoto(page, () => responder(page, 'Novo story', 'Galeria'));
    await botao(page, 'Desenhar').click();
    await page.getByRole('radio', { name: 'Vermelho' }).click();
    await arrastar(page, [40, 200], [380, 200]);
    await botao(page, 'Adicionar texto').click();
    await page.getByPlaceholder('Digite um texto...').fill('Obra pronta');
    await botao(page, 'Concluir').click();
    await escolherFoto(page, () => botao(page, 'Adicionar imagem').click());
    await imagem.waitFor();
  }
  await abrirRede(page);

  await editar();
  await arrastar(page, [206, 446], [206, 745]);
  await expect(imagem).toBeHidden();
  await botao(page, 'Desfazer').click();
  await expect(imagem).toBeVisible();
  for (const camada of [imagem, texto]) {
    await botao(page, 'Desfazer').click();
    await expect(camada).toHaveCount(0);
    await expect(traco).toHaveCount(1);
  }
  // The line is so slow that nothing reaches the service.
  await page.route('**/api/app/stories', (rota) => (rota.request().method() === 'POST' ? undefined : rota.fallback()));
  await Promise.all([page.waitForRequest((pedido) => pedido.method() === 'POST'), botao(page, 'Compartilhar').click()]);
  await botao(page, 'Fechar').click();
  await Promise.all([page.waitForEvent('requestfailed'), responder(page, 'Descartar edição?', 'Descartar')]);
  await page.unrouteAll({ behavior: 'ignoreErrors' });

  await editar();
  await botao(page, 'Compartilhar').click();
  await expect(botao(page, 'Compartilhar')).toBeHidden();
  expect(meus()).toHaveLength(antes + 1);

  const [noTraco, noBotao] = await page.evaluate(
    async (url) => {
      const foto = await createImageBitmap(await (await fetch(url)).blob());
      const pincel = new OffscreenCanvas(foto.width, foto.height).getContext('2d');
      pincel?.drawImage(foto, 0, 0);
      return [200, 850].map((y) => [...(pincel?.getImageData(100, y, 1, 1).data ?? [])]);
    },
    String(meus().at(-1)?.url),
  );
  const distancia = (cor: number[] = [], alvo: number[]) =>
    Math.hypot(...alvo.map((canal, i) => canal - (cor[i] ?? 0)));
  expect(distancia(noTraco, [0xef, 0x44, 0x44])).toBeLessThan(50);
  expect(distancia(noBotao, [0x00, 0xb7, 0xc2])).toBeGreaterThan(50);
});

test('quick typing searches once; an area lists its people; unblocking removes the row', async ({ page, servico }) => {
  servico.armazem.gravar(PLATAFORMA, 'rede_bloqueios', { de: 1, para: 16 });
  const buscas: string[] = [];
  page.on('request', (pedido) => pedido.url().includes('/rede/busca') && buscas.push(new URL(pedido.url()).search));
  await abrirRede(page);
  await botao(page, 'Descobrir pessoas').click();
  await expect(page.getByText('Começaram a seguir você')).toBeVisible();
  // Two people follow the user, and both are suggested as well.
  const convites = botao(page, 'Seguir de volta').filter({ visible: true });
  await expect(convites).toHaveCount(4);
  await convites.first().click();
  await expect(convites).toHaveCount(2);
  await page.getByRole('radio', { name: 'Alarmes' }).click();
  await expect(page.getByText('Quem trabalha com Alarmes')).toBeVisible();
  await botao(page, 'Pesquisar na Rede').click();
  await page.getByPlaceholder('Pessoas, áreas').pressSequentially('solar');
  await expect(page.getByRole('tab', { name: /^Pessoas \([1-9]/ })).toBeVisible();
  expect(buscas).toEqual(['?q=alarme', '?q=solar']);
  await page.getByRole('tab', { name: /^Tags/ }).click();
  await botao(page, /#.*solar.* publicaç/i)
    .first()
    .click();
  await expect(page.getByRole('heading', { name: /^#.*solar/i })).toBeVisible();
  // A tag of the search has no chip: another one takes its place and is taken away.
  const escolhida = page.getByRole('checkbox', { name: /^#/ }).first();
  await escolhida.click();
  await expect(escolhida).toBeChecked();
  await escolhida.click();
  await expect(page.getByRole('heading', { name: 'Rede', exact: true })).toBeVisible();

  await botao(page, 'Minha conta na Rede').click();
  await page.getByText('Usuários bloqueados').click();
  await botao(page, 'Desbloquear').click();
  await responder(page, 'Desbloquear', 'Desbloquear');
  await expect(page.getByText('Você não bloqueou ninguém.')).toBeVisible();
});

test('a visitor reads two pages without a token', async ({ page }) => {
  const tokens: (string | undefined)[] = [];
  page.on('request', (pedido) => pedido.url().includes('/publico/') && tokens.push(pedido.headers().authorization));
  await page.goto('/');
  await page.getByText('Ver o BrovelaBook (sem login)').click();
  await expect(page.getByRole('article').first()).toHaveAccessibleName('Publicação de Elisa P.');
  const primeira = await page.getByRole('article').count();
  await botao(page, 'Ver publicações mais antigas').click();
  await expect(page.getByRole('article').nth(primeira)).toBeAttached();
  expect(tokens).toEqual([undefined, undefined]);
  await botao(page, 'Entrar').click();
  await expect(botao(page, 'Entrar na plataforma')).toBeVisible();
});
