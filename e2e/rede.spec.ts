import type { Page } from '@playwright/test';
import { lerPagina, lerPerfil } from '@service/features/rede/membros';
import { botao, digitar, entrar, expect, responder, test } from './apoio';

const PONTO = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk2H7oPwAE4gJ5rJ6HEAAAAABJRU5ErkJggg==';
const foto = (name: string) => ({ name, mimeType: 'image/png', buffer: Buffer.from(PONTO, 'base64') });

const aba = (page: Page, name: string) => page.getByRole('tab', { name });
const post = (page: Page, hasText: string) => page.getByRole('article').filter({ hasText });

test.beforeEach(({ servico }) => servico.armazem.gravarAjuste(0, 'brovelabook_liberado', true));

async function abrirRede(page: Page, email?: string) {
  await entrar(page, email);
  await aba(page, 'BrovelaBook').click();
}
async function daMinhaConta(page: Page, name: string) {
  await botao(page, 'Minha conta na Rede').click();
  await page.getByRole('menuitem', { name }).click();
}
async function escolherFotos(page: Page, nome: string, ...arquivos: string[]) {
  const escolha = page.waitForEvent('filechooser');
  await botao(page, nome).click();
  await (await escolha).setFiles(arquivos.map(foto));
}

test('a post whose second picture fails appears once, and is reacted to and commented on', async ({
  page,
  servico,
}) => {
  await abrirRede(page);
  await botao(page, 'Nova publicação').click();
  await digitar(page, 'O que você quer compartilhar?', 'Antes e depois');
  await escolherFotos(page, 'Toque para adicionar fotos ou vídeos', 'a.png', 'b.png');
  await botao(page, 'Remover mídia 2').waitFor();
  let envios = 0;
  await page.route('**/feed/midia', (rota) => (++envios === 2 ? rota.abort() : rota.continue()));
  await botao(page, 'Publicar').click();
  await responder(page, 'Erro', 'OK');
  await botao(page, 'Cancelar').click();
  await responder(page, 'Descartar publicação?', 'Continuar editando');
  await botao(page, 'Publicar').click();

  const meu = post(page, 'Antes e depois');
  await expect(meu.locator('img')).toHaveCount(2);
  await meu.getByRole('button', { name: 'Curtir' }).click();
  await botao(page, 'Incrível').click();
  await expect(page.getByRole('toolbar')).toBeHidden();
  await meu.getByRole('button', { name: 'Comentar' }).click();
  await expect(botao(page, 'Incrível')).toBeVisible();
  await digitar(page, 'Comentário', 'Ficou bom');
  servico.falhas.preparar({ caminho: '/comentarios', metodo: 'POST', tipo: 'recusar', status: 500 });
  await botao(page, 'Enviar comentário').click();
  await responder(page, 'Erro', 'OK');
  await botao(page, 'Enviar comentário').click();
  await botao(page, '↩ Responder').click();
  await botao(page, 'Enviar comentário').click();
  await expect(botao(page, '2 comentários')).toBeVisible();
  await expect(page.getByRole('heading', { name: '1 comentário' })).toBeVisible();

  await botao(page, 'Mais ações do post').last().click();
  await botao(page, 'Editar post').click();
  await digitar(page, 'Editar post', 'Antes, durante e depois');
  await page.mouse.click(10, 10); // A tap beside the sheet must not cost what was typed.
  await botao(page, 'Salvar').last().click();
  await expect(post(page, 'Antes, durante e depois').last()).toBeVisible();
});

test('the last choice of the feed wins; without signal it offers to try again', async ({ page, context, servico }) => {
  await abrirRede(page);
  await post(page, 'Homologada').waitFor();
  servico.falhas.preparar({ caminho: '/feed', tipo: 'demorar', ms: 1500 });
  const atrasada = page.waitForResponse(/filtro=dicas/);
  await aba(page, 'Dicas').click();
  await aba(page, 'Enquetes').click();
  await atrasada;
  await botao(page, 'Sempre').click();
  await expect(page.getByRole('article')).toHaveText([/8 votos · você votou/]);

  await context.setOffline(true);
  await aba(page, 'Tudo').click();
  await expect(botao(page, 'Tentar de novo')).toBeVisible();
  await expect(page.getByRole('article')).toHaveCount(0);
  await context.setOffline(false);
  await botao(page, 'Tentar de novo').click();
  await post(page, 'Homologada').getByText('Elisa Prates').click();
  await botao(page, 'Mais opções').click();
  await responder(page, 'Elisa Prates', 'Denunciar perfil');
  await botao(page, 'Perfil falso').waitFor();
  await page.mouse.click(10, 10);
  await expect(page.getByRole('alertdialog')).toHaveCount(0);
  await botao(page, /^Seguindo\. Toque/).click();
  await responder(page, 'Deixar de seguir?', 'Deixar de seguir');
  await expect(botao(page, 'Seguir de volta')).toBeVisible();
});

test('a profile that did not load cannot be saved; a company page keeps its fields through a logo upload', async ({
  page,
  servico,
}) => {
  await abrirRede(page);
  servico.falhas.preparar({ caminho: '/perfil-social/1', tipo: 'recusar', status: 500 });
  await daMinhaConta(page, 'Editar perfil');
  await botao(page, 'Tentar de novo').waitFor();
  await expect(botao(page, 'Salvar')).toBeHidden();
  await botao(page, 'Tentar de novo').click();
  await page.getByRole('switch', { name: 'Novos seguidores' }).click();
  await page.getByRole('switch', { name: 'Mensagens' }).click();
  await digitar(page, 'Cidade', 'Nova Lima');
  await botao(page, 'Cancelar edição').click();
  await responder(page, 'Descartar alterações?', 'Continuar editando');
  await botao(page, 'Salvar').click();
  await daMinhaConta(page, 'Ver meu perfil');
  expect(lerPerfil(servico.armazem, 1)).toMatchObject({
    cidade: 'Nova Lima',
    avisos: { seguidores: false, mensagens: false },
  });

  await botao(page, 'Abrir o perfil da minha empresa').click();
  await botao(page, 'Editar perfil da empresa').click();
  await digitar(page, 'Área de atendimento', 'Grande BH');
  await escolherFotos(page, 'Trocar a logo da empresa', 'logo.png');
  await botao(page, 'Trocar a logo da empresa').locator('img').waitFor();
  await botao(page, 'Salvar').click();
  await expect(page.getByText('Grande BH')).toBeVisible();
  expect(lerPagina(servico.armazem, 1)).toMatchObject({ area_atendimento: 'Grande BH', perfil_publico: true });
});

test('the welcome sheet waits behind a profile with what was chosen', async ({ page, context, servico }) => {
  await context.grantPermissions(['geolocation']);
  await context.setGeolocation({ latitude: -19.93812, longitude: -43.93551 });
  await abrirRede(page, 'helena@demo.com.br');
  const pedido = page.waitForRequest(/geo\/reverso/);
  await botao(page, 'Usar minha localização').click();
  expect(new URL((await pedido).url()).search).toBe('?lat=-19.94&lng=-43.94');
  await page.getByRole('checkbox', { name: 'Alarmes' }).click();
  await botao(page, /^Seguir/)
    .last()
    .click();
  const seguindo = page.getByRole('dialog').getByText('Seguindo', { exact: true });
  await seguindo.waitFor();
  await botao(page, 'Perfil de Marina Duarte').click();
  await botao(page, 'Voltar').click();
  await expect(seguindo).toBeVisible();
  await botao(page, 'Concluir').click();
  await expect.poll(() => lerPerfil(servico.armazem, 4)).toMatchObject({ especialidades: ['alarme'], estado: 'MG' });
});
