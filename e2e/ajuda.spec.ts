import { emailsDe } from '@service/base/correio';
import {
  abrirDaConta,
  abrirDoMenu,
  abrirRota,
  botao,
  digitar,
  entrar,
  expect,
  responder,
  saudacao,
  test,
} from './apoio';

test('signed out, the support form keeps its text without signal and then arrives without a token', async ({
  page,
  servico,
}) => {
  await page.goto('/');
  await page.getByRole('link', { name: 'Ajuda e suporte' }).click();
  await digitar(page, 'Seu nome', 'Ana');
  await digitar(page, 'E-mail ou telefone', 'ana@exemplo.com.br');
  await digitar(page, 'Descreva o problema com o máximo de detalhes', 'Não consigo entrar');
  await page.route('**/help', (rota) => rota.abort(), { times: 1 });
  await botao(page, 'Enviar mensagem').click();
  await expect(page.getByText('Tente pelo WhatsApp ou e-mail.')).toBeVisible();
  const [pedido] = await Promise.all([page.waitForRequest('**/help'), botao(page, 'Enviar mensagem').click()]);
  await expect(page.getByText('Mensagem enviada!')).toBeVisible();
  expect(pedido.headers().authorization).toBeUndefined();
  expect(emailsDe(servico.armazem, 'suporte@demo.com.br')).toMatchObject([
    { texto: expect.stringContaining('Não consigo entrar') },
  ]);
});

test('a guide is found, read by its contents list, and left level by level', async ({ page }) => {
  await page.setViewportSize({ width: 360, height: 640 });
  await entrar(page);
  await abrirDoMenu(page, 'Central de ajuda');
  await digitar(page, 'Pesquisar artigos', 'ORCAMENTO PDF');
  await botao(page, /^Como enviar o PDF do orçamento/).click();
  const passo = page.getByRole('heading', { name: 'Passo 3: Compartilhe' });
  await botao(page, 'Passo 3: Compartilhe').click();
  await expect(passo).toBeInViewport();
  await expect(page.getByRole('heading', { name: 'Continue por aqui' })).toBeVisible();
  await botao(page, 'Sim, respondeu').click();
  await expect(page.getByText('Obrigado pelo retorno!')).toBeVisible();

  await botao(page, 'Voltar').click();
  await botao(page, 'Voltar para todas as coleções').click();
  await botao(page, 'Voltar').click();
  await expect(saudacao(page)).toBeVisible();
});

/** In place of the video site's page. Like that one, it needs scripts, its own origin and the name of the page around it. */
const PLAYER = `<video style="width:100%;height:90vh" onclick="this.play()"></video><script>
  const tela = document.createElement('canvas');
  setInterval(() => tela.getContext('2d').fillRect(0, 0, 9, 9), 50);
  if (origin !== 'null' && document.referrer) document.querySelector('video').srcObject = tela.captureStream();
</script>`;

test('an operator writes and publishes an article, and another user reads it', async ({ page, browser, baseURL }) => {
  await entrar(page, 'otto@demo.com.br');
  await abrirRota(page, 'ConteudoDev');
  await page.getByRole('tab', { name: 'Artigos da ajuda' }).click();
  await botao(page, 'Novo artigo').click();
  await digitar(page, 'Título', 'Zíper do alicate');
  await page.getByRole('switch', { name: 'Publicado (visível a todos)' }).click();
  await botao(page, '+ Imagem').click();
  await digitar(page, 'Legenda (opcional)', 'O alicate');
  const [escolha] = await Promise.all([page.waitForEvent('filechooser'), botao(page, 'Escolher imagem').click()]);
  await escolha.setFiles('assets/marca/notificacao.png');
  await botao(page, 'Trocar imagem').waitFor();
  await botao(page, '+ Vídeo do YouTube').click();
  await digitar(page, 'Link do YouTube', 'https://youtu.be/abcdefghijk?si=1');
  await botao(page, '+ Seção que abre e fecha').click();
  await digitar(page, 'Título da seção', 'Cuidados');
  await botao(page, '+ Aviso').first().click();
  await page.getByRole('radio', { name: 'Atenção' }).click();
  await digitar(page, 'Texto', 'Desligue o **disjuntor**.');
  await botao(page, 'Salvar artigo').click();
  await expect(page.getByText('Publicado · 3 blocos')).toBeVisible();

  const leitor = await (await browser.newContext({ baseURL })).newPage();
  await leitor.route('https://www.youtube-nocookie.com/embed/abcdefghijk', (rota) =>
    rota.fulfill({ contentType: 'text/html', body: PLAYER }),
  );
  await entrar(leitor, 'cicero@demo.com.br');
  await abrirDoMenu(leitor, 'Central de ajuda');
  await digitar(leitor, 'Pesquisar artigos', 'ziper');
  await botao(leitor, 'Zíper do alicate').click();
  await expect(leitor.getByRole('img', { name: 'O alicate' })).toBeVisible();
  const video = leitor.getByTitle('Vídeo').contentFrame().locator('video');
  await video.click();
  await expect.poll(() => video.evaluate((v: HTMLVideoElement) => v.currentTime)).toBeGreaterThan(0.2);
  await botao(leitor, /^Cuidados/).click();
  await expect(leitor.getByText('Desligue o disjuntor.')).toBeVisible();
});

test('an idea sent from page 3 shows its protocol and leads back to page 1', async ({ page, servico }) => {
  for (let n = 0; n < 24; n++)
    servico.armazem.gravar(0, 'ideias', {
      id_usuario: 1,
      titulo: `Antiga ${n}`,
      status: 'recebida',
      created_at: '2020-01-01 12:00',
    });
  await entrar(page);
  await abrirDaConta(page, 'Ideias e problemas');
  await botao(page, 'Próxima').click();
  await botao(page, 'Próxima').click();
  await expect(page.getByText('Página 3 de 3')).toBeVisible();
  await digitar(page, 'Título', 'Modo luva');
  await digitar(page, 'Conte os detalhes', 'Botões maiores para quem usa luva.');
  await botao(page, 'Enviar mensagem').click();
  await expect(page.getByText('Protocolo #26.')).toBeVisible();
  await responder(page, 'Mensagem recebida', 'OK');
  await expect(page.getByRole('heading', { name: 'Modo luva' })).toBeVisible();
});

test('what is spoken to the assistant fills the field, and is sent once it was read over', async ({
  page,
  context,
  servico,
}) => {
  servico.armazem.gravarAjuste(0, 'transcricao', 'Qual o telefone da Ana Beatriz?');
  await context.grantPermissions(['microphone']);
  await entrar(page);
  await abrirDoMenu(page, 'Assistente IA');
  await botao(page, 'Gravar áudio').click();
  await botao(page, 'Parar gravação').click({ force: true }); // it pulses
  await expect(page.getByLabel('Mensagem para IVRENA')).toHaveValue('Qual o telefone da Ana Beatriz?');
  await botao(page, 'Enviar').click();
  await expect(page.getByText(/• Ana Beatriz Moura · /)).toBeVisible();
});
