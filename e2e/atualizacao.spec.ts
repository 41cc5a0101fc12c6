import { publicarVersao } from '@service/features/atualizacao/rotas';
import { abrirDoMenu, entrar, expect, test } from './apoio';

test('a newer app is offered in the menu and fetched', async ({ page, context, servico }) => {
  const pacote = new File(['pacote de teste'], 'brovela.apk', { type: 'application/vnd.android.package-archive' });
  await publicarVersao(servico.armazem, { build: 4, versao: '1.4.0', itens: ['Busca em tudo'] }, pacote);
  await page.addInitScript(() => localStorage.setItem('build-instalado', '3'));
  await entrar(page);
  await abrirDoMenu(page, /^Nova atualização disponível/);
  await expect(page.getByText('Versão 1.4.0')).toBeVisible();
  await expect(page.getByText('Busca em tudo', { exact: true }).last()).toBeVisible();
  const pedido = context.waitForEvent('request', (um) => um.url().endsWith('.apk'));
  await page.getByRole('button', { name: 'Baixar atualização' }).click();
  await pedido;
  await expect(page.getByText(/^O download continua no navegador/)).toBeVisible();
});
