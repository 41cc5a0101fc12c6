import { fmt } from '@/ui/textos/formatos';
import { abrirDoMenu, botao, digitar, entrar, expect, responder, saudacao, test } from './apoio';

test('a request typed without signal goes out by itself; the form that "+" opened is gone afterwards', async ({
  page,
  context,
  servico,
}) => {
  await entrar(page);
  await botao(page, /^Clientes, \d/).waitFor();
  await context.setOffline(true);
  await botao(page, /^Criar/).click();
  await botao(page, 'Novo pedido de compra').click();
  await digitar(page, 'Descrição do item *', 'Cabo coaxial');
  await digitar(page, 'Quantidade', '2,5');
  await digitar(page, 'Vlr. Unitário', '1.234,56');
  await page.getByRole('switch', { name: 'Enviar para aprovação' }).click();
  await botao(page, 'Criar Solicitação').click();
  await responder(page, 'Solicitação criada!', 'Fechar');
  await expect(saudacao(page)).toBeVisible();

  await botao(page, 'Compras').first().click();
  await botao(page, /Aguardando número.*3\.086,40/).click();
  await botao(page, 'Aprovar e Definir Fornecedor').click();
  await digitar(page, 'Fornecedor *', 'Luz & Cia <SP>');
  await digitar(page, 'Contato (e-mail ou telefone)', '(11) 3000-1000');
  await botao(page, 'Aprovar Pedido').click();
  await responder(page, 'Aprovado!', 'OK');
  await expect(page.getByText('Cadastre um contato em formato de e-mail')).toBeVisible();

  await context.setOffline(false);
  await expect(page.getByRole('heading', { name: /^PC-/ })).toBeVisible();
  expect(servico.armazem.listar(1, 'pedidos_compra').filter(({ total }) => total === 3086.4)).toMatchObject([
    { status: 'aprovado', fornecedor: 'Luz & Cia <SP>' },
  ]);

  await botao(page, 'Confirmar recebimento').click();
  await responder(page, 'Confirmar', 'Confirmar');
  await responder(page, 'Sucesso', 'OK');
  await expect(page.getByText('Rec.: 2.5')).toBeVisible();
});

test('an approved order shows at once what the service says that it costs', async ({ page, servico }) => {
  const cabo = servico.armazem.listar(1, 'catalogo').find(({ custo }) => Number(custo) > 0);
  const pedido = { numero: 'PC-9', status: 'pendente', total: 0, criado_em: new Date().toISOString() };
  const { id: id_pedido } = servico.armazem.gravar(1, 'pedidos_compra', pedido);
  const item = { nome: 'Cabo', unidade: 'm', quantidade: 1, valor_unitario: 0, total: 0, id_item_catalogo: cabo?.id };
  servico.armazem.gravar(1, 'pedido_compra_itens', { id_pedido, ...item });
  await entrar(page);
  await botao(page, 'Compras').first().click();
  await botao(page, /PC-9/).click();
  await botao(page, 'Aprovar e Definir Fornecedor').click();
  await digitar(page, 'Fornecedor *', 'Luz & Cia');
  await botao(page, 'Aprovar Pedido').click();
  await responder(page, 'Aprovado!', 'OK');
  await expect(page.getByText('Total do pedido').locator('..')).toContainText(fmt.brl(Number(cabo?.custo)));
});

test('a client who is called leaves the follow-ups; without signal the typed text stays', async ({
  page,
  context,
  servico,
}) => {
  const cliente = servico.armazem.gravar(1, 'clientes', { nome: 'Zélia Campos', telefone: '(55) 99999-1234' });
  servico.armazem.gravar(1, 'orcamentos', {
    numero: 'Z-1',
    status: 'enviado',
    total: 500,
    cliente_id: cliente.id,
    cliente_nome: cliente.nome,
    criado_em: new Date(Date.now() - 200 * 86_400_000).toISOString(),
  });
  await context.route('https://wa.me/**', (rota) => rota.fulfill({ body: '' }));
  await entrar(page);
  await abrirDoMenu(page, 'Pipeline CRM');
  const chamar = botao(page, 'Chamar Zélia Campos pelo WhatsApp');
  const [conversa] = await Promise.all([context.waitForEvent('page'), chamar.click()]);
  await conversa.waitForURL(/wa\.me\/5555999991234\?text=Ol.*Z-1/);
  await conversa.close();

  await page.getByPlaceholder('Buscar cliente ou número…').fill('zélia');
  await botao(page, /^Zélia Campos/).click();
  await digitar(page, 'Descrição da interação', 'Pediu desconto');
  await page.route('**/interacoes', (rota) => rota.abort());
  await botao(page, 'Registrar interação').click();
  await responder(page, 'Sem conexão', 'OK');
  await page.unroute('**/interacoes');
  await botao(page, 'Voltar').click();
  await botao(page, /^Zélia Campos/).click();
  await botao(page, 'Registrar interação').click();
  await expect(botao(page, 'Remover interação')).toBeVisible();
  await botao(page, 'Voltar').click();
  await page.reload();
  await expect(page.getByText(/Precisam de follow-up/)).toBeVisible();
  await expect(chamar).toBeHidden();
});
