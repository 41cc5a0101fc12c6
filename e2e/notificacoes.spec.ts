import type { Page } from '@playwright/test';
import { notificar } from '@service/features/notificacoes/rotas';
import { abrirDoMenu, botao, entrar, expect, sincronizar, test } from './apoio';

const aba = (page: Page, nome: string) => page.getByRole('tab', { name: nome, exact: true });
const sino = (page: Page, n: number) => botao(page, n ? `Notificações, ${n} não vistas` : /^Notificações$/).first();

test('what is read under the bell is read at the service, and stays so after the next synchronisation', async ({
  page,
  servico,
}) => {
  const naoLidas = () =>
    servico.armazem.listar(1, 'notificacoes').filter(({ usuario_id, lida }) => usuario_id === 1 && !lida).length;
  await entrar(page);
  await expect(sino(page, 2)).toBeVisible();
  servico.armazem.gravar(0, 'novidades', { titulo: 'Agenda nova', conteudo: 'Ficou mais rápida.' });
  await sincronizar(page);

  await sino(page, 3).click();
  await botao(page, /Orçamento aprovado/).click();
  await expect(aba(page, 'Sistema (1)')).toBeVisible();
  await expect.poll(naoLidas).toBe(1);
  await botao(page, 'Marcar lidas').click();
  await expect(aba(page, 'Sistema')).toBeVisible();
  await expect.poll(naoLidas).toBe(0);

  await aba(page, 'Novidades (1)').click();
  await expect(page.getByText('Agenda nova')).toBeVisible();
  await expect(aba(page, 'Novidades')).toBeVisible();
  await botao(page, 'Fechar').click();
  await sincronizar(page);
  await expect(sino(page, 0)).toBeVisible();
});

test('a notification of the network closes the sheet and opens its subject', async ({ page, servico }) => {
  notificar(servico.armazem, 1, 1, {
    tipo: 'rede_comentario',
    titulo: 'Novo comentário',
    corpo: 'Ficou ótimo!',
    dados: { url: '/rede/post/15' },
  });
  await entrar(page);
  // The second tap of a hasty one must not close what the first has opened.
  await sino(page, 3).dblclick();
  await botao(page, /Novo comentário/).click();
  await expect(page.getByRole('heading', { name: /em breve/i })).toBeVisible();
  await expect(aba(page, 'Novidades')).toBeHidden();
});

test('the menu’s list holds notifications and news, and all can be marked at once', async ({ page }) => {
  await entrar(page);
  await expect(sino(page, 2)).toBeVisible();
  await abrirDoMenu(page, /^Notificações/);
  await expect(page.getByText('2 não lidas')).toBeVisible();
  await expect(page.getByText('Busca em tudo')).toBeVisible();
  await botao(page, /Serviço concluído/).click();
  await expect(page.getByText('1 não lida', { exact: true })).toBeVisible();
  await botao(page, 'Todas lidas').click();
  await expect(botao(page, 'Todas lidas')).toBeHidden();
});
