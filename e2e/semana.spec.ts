import fs from 'node:fs';
import type { Page } from '@playwright/test';
import { criarConta, criarEmpresa } from '@service/base/contas';
import { SENHA_DEMO, USUARIOS_DEMO } from '@service/demo';
import type { Servico } from '@service/servidor';
import {
  abrirAba,
  abrirDoMenu,
  botao,
  campo,
  digitar,
  entrar,
  expect,
  opcao,
  responder,
  sincronizar,
  texto,
  voltar,
} from './apoio';
import { adicionarDoCatalogo, aprovarNoLink, darDesconto, enviarPorWhatsApp, porNaVersao } from './gestos/orcamentos';
import { colherAssinatura, fotografarAntesEDepois, iniciarDeslocamento } from './gestos/ordens';
import { test } from './relogio';

// Three phones at once: those that wait must not spend the machine on turning banners.
test.use({ contextOptions: { reducedMotion: 'reduce' } });

const CLIENTE = 'Lúcia Sampaio';

// Services of 480,00 and products of 2.638,20, less 7,5 % of these: 197,865, half a cent that all must round alike.
// The other version costs 2.456,91, and the sum of both, which the quote's record holds, is nobody's price.
const VALOR = 2920.33;
const EM_REAIS = 'R$ 2.920,33';
/** The funnel and the cards of Home leave the cents out. */
const SEM_CENTAVOS = 'R$ 2.920';

/** A company with its people and its catalogue that has sold nothing yet: each of its totals is this one job. */
function abrirEmpresa({ armazem }: Servico) {
  const dona = { nome: 'Sônia Prates', email: 'sonia@prates.com.br', senha: SENHA_DEMO };
  const dados = { nome: 'Prates Segurança', nome_fantasia: 'Prates Segurança', cnpj: '11222333000181' };
  const { empresa } = criarEmpresa(armazem, dona, dados, {});
  const gravar = (tabela: string, registro: Record<string, unknown>) => armazem.gravar(empresa, tabela, registro).id;
  const contratar = (papel: string, nome: string, email: string, comissao: object) => {
    const direitos = USUARIOS_DEMO.find((usuario) => usuario.papel === papel);
    const id = gravar('usuarios', { ...direitos, id: undefined, nome, email, ativo: true, ...comissao });
    criarConta(armazem, { id, empresa, email, senha: SENHA_DEMO });
    return id;
  };
  contratar('vendedor', 'Vítor Lemos', 'vitor@prates.com.br', { comissao_venda_pct: 4 });
  const usuario_id = contratar('tecnico', 'Téo Farias', 'teo@prates.com.br', { comissao_instalacao_pct: 3 });
  gravar('tecnicos', { nome: 'Téo Farias', usuario_id, ativo: 1 });

  const kit_id = gravar('kits', { nome: 'Quatro câmeras', tipo: 'produto' });
  for (const [descricao, tipo, preco, noKit] of [
    ['Câmera bullet', 'produto', 189.9, 4],
    ['Gravador de 8 canais', 'produto', 689, 1],
    ['Disco e fonte', 'produto', 478, 1],
    ['Gravador de 16 canais', 'produto', 1190, 0],
    ['Cabo de rede', 'produto', 5.4, 0],
    ['Instalação de câmera', 'servico', 120, 0],
  ] as const) {
    const item = { descricao, tipo, unidade: 'un' };
    const catalogo_id = gravar('catalogo', { ...item, preco, ativo: 1 });
    if (noKit) gravar('kit_itens', { ...item, kit_id, catalogo_id, quantidade: noKit, modo_preco: 'catalogo' });
  }
  return (tabela: string) => armazem.listar(empresa, tabela);
}

const documento = (page: Page) => page.frameLocator('iframe');
const doCliente = (page: Page) => botao(page, new RegExp(CLIENTE));
/** What stands beside a label. */
const juntoDe = (page: Page, rotulo: string) =>
  page.getByText(rotulo, { exact: true }).filter({ visible: true }).locator('..');

async function receberAviso(page: Page, titulo: string) {
  await sincronizar(page);
  await botao(page, /^Notificações, \d/).click();
  await expect(botao(page, new RegExp(`^Não lida. ${titulo}.*${CLIENTE}`))).toBeVisible();
  await page.getByRole('dialog').getByRole('button', { name: 'Fechar' }).last().click();
  await expect(page.getByRole('dialog')).toBeHidden();
}

async function abrirAprovado(page: Page) {
  await abrirAba(page, 'Orçamentos');
  await doCliente(page).click();
  await expect(juntoDe(page, 'TOTAL DO ORÇAMENTO').locator('..')).toContainText(`Completa${EM_REAIS}`);
}

async function conferirFunil(page: Page) {
  await abrirDoMenu(page, 'Pipeline CRM');
  await expect(doCliente(page)).toContainText(SEM_CENTAVOS);
  await expect(juntoDe(page, 'Já fechado')).toContainText(SEM_CENTAVOS);
}

test("a company's week: from the first call to the receipt, one amount on three phones and at the service", async ({
  page: vendedor,
  outroAparelho,
  acertarRelogios,
  servico,
}) => {
  test.slow();
  const dona = await outroAparelho();
  const tecnico = await outroAparelho();
  const agoraSao = (quando: string) => acertarRelogios(quando, vendedor, dona, tecnico);
  await agoraSao('2031-01-27 08:00');
  const noServico = abrirEmpresa(servico);
  await entrar(vendedor, 'vitor@prates.com.br');
  await entrar(dona, 'sonia@prates.com.br');
  await entrar(tecnico, 'teo@prates.com.br');

  await test.step('Monday: without signal, the seller makes a client and a quote with a kit and two versions', async () => {
    await sincronizar(vendedor);
    await vendedor.context().setOffline(true);
    await botao(vendedor, 'Criar novo').click();
    await botao(vendedor, 'Novo cliente').click();
    for (const [nome, valor] of Object.entries({
      'Nome completo *': CLIENTE,
      Celular: '(31) 99876-5432',
      'Endereço (rua, avenida...)': 'Rua Pium-í',
      Número: '812',
      Bairro: 'Sion',
      Cidade: 'Belo Horizonte',
    }))
      await digitar(vendedor, nome, valor);
    await opcao(vendedor, 'Vítor Lemos').click();
    await botao(vendedor, /Salvar/).click();

    await botao(vendedor, 'Novo Orçamento').click();
    await digitar(vendedor, 'Referência', 'Câmeras da casa');
    await expect(opcao(vendedor, 'Vítor Lemos')).toBeChecked();
    await adicionarDoCatalogo(vendedor, 'Serviços', 'Instalação de câmera', '4');
    await botao(vendedor, 'Kits').last().click();
    await botao(vendedor, /^Quatro câmeras/).click();
    await responder(vendedor, 'Kit aplicado!', 'OK');
    await expect(vendedor.getByRole('dialog')).toBeHidden(); // while it fades, a sheet keeps the keyboard
    await adicionarDoCatalogo(vendedor, 'Produtos', 'Cabo de rede', '39');
    await darDesconto(vendedor, 'Produtos', '7,5');
    await botao(vendedor, 'Salvar').click();

    await abrirAba(vendedor, 'Orçamentos');
    await doCliente(vendedor).click();
    await botao(vendedor, 'Ofertas do orçamento').click();
    for (const versao of ['Essencial', 'Completa']) {
      await botao(vendedor, '+ Nova versão').click();
      await digitar(vendedor, 'Nome da versão', versao);
      await botao(vendedor, 'Criar').click();
      await botao(vendedor, new RegExp(`^${versao}.*Nenhum item exclusivo`)).waitFor();
    }
    await botao(vendedor, 'Editar orçamento').click();
    await adicionarDoCatalogo(vendedor, 'Produtos', 'Gravador de 16 canais');
    await porNaVersao(vendedor, 'Gravador de 8 canais', 'Essencial');
    await porNaVersao(vendedor, 'Gravador de 16 canais', 'Completa');
    await expect(juntoDe(vendedor, 'Essencial').last()).toContainText('R$ 2.456,91');
    await expect(juntoDe(vendedor, 'Completa').last()).toContainText(EM_REAIS);
    await botao(vendedor, 'Salvar').click();
    await responder(vendedor, 'Orçamento salvo!', 'OK');

    await botao(vendedor, 'PDF').click();
    await opcao(vendedor, 'Completa').click();
    await expect(documento(vendedor).locator('.total')).toContainText(EM_REAIS);
    const [pdf] = await Promise.all([vendedor.waitForEvent('download'), botao(vendedor, 'Enviar').click()]);
    expect(fs.readFileSync(await pdf.path(), 'utf8')).toMatch(/TOTAL COM DESCONTO.{0,300}R\$\s2\.920,33/is);
    await botao(vendedor, 'Cancelar').click();
    await botao(vendedor, 'WhatsApp').click();
    await responder(vendedor, 'Sincronize primeiro', 'OK');
    expect([noServico('clientes'), noServico('orcamentos')]).toEqual([[], []]);
  });

  const { link } = await test.step('back in town it goes out by itself, and he sends its link', async () => {
    await vendedor.context().setOffline(false);
    await vendedor.getByRole('heading', { name: 'Orçamento ORC-0001-2031' }).waitFor();
    const conversa = await enviarPorWhatsApp(vendedor);
    expect(conversa.telefone).toBe('5531998765432');
    await voltar(vendedor);
    await expect(doCliente(vendedor)).toContainText(`R$ 2.456,91 – ${EM_REAIS}`);
    return conversa;
  });

  await test.step('Tuesday: the client approves the larger version on her link, and the seller hears of it', async () => {
    await agoraSao('2031-01-28 10:00');
    const cliente = await outroAparelho();
    await cliente.goto(link);
    await opcao(cliente, /^Completa/).check();
    await expect(cliente.locator('.total')).toContainText(EM_REAIS);
    await aprovarNoLink(cliente, CLIENTE, '5432');
    await expect(cliente.locator('.total')).toContainText(EM_REAIS);
    await cliente.close();

    await receberAviso(vendedor, 'Orçamento aprovado');
    await abrirAprovado(vendedor);
    await voltar(vendedor);
  });

  await test.step('Wednesday: the owner books the visit', async () => {
    await agoraSao('2031-01-29 14:00');
    await receberAviso(dona, 'Orçamento aprovado');
    await abrirAprovado(dona);
    for (const escolha of ['Téo Farias', 'Amanhã', '2h', '09:00']) await opcao(dona, escolha).click();
    await botao(dona, 'AGENDAR').click();
    await responder(dona, 'Agendado', 'OK');
    await botao(dona, /Agendada para 30\/01\/2031/).click();
    await expect(texto(dona, /valor cobrado/)).toContainText(EM_REAIS);
    await expect(texto(dona, /^Téo$/)).toBeVisible();
    await voltar(dona);
    await sincronizar(dona);
    await abrirDoMenu(dona, 'Financeiro');
    await expect(juntoDe(dona, 'A RECEBER')).toContainText(EM_REAIS);
  });

  await test.step('Thursday: without signal the technician travels, arrives, works, photographs and has it signed', async () => {
    await agoraSao('2031-01-30 08:20');
    await tecnico.context().grantPermissions(['geolocation', 'camera']);
    await tecnico.context().setGeolocation({ latitude: -19.9386, longitude: -43.9355 });
    await receberAviso(tecnico, 'Novo atendimento');
    await tecnico.context().setOffline(true);
    await abrirDoMenu(tecnico, 'Minha jornada');
    await botao(tecnico, 'Abrir visita Câmeras da casa').click();
    await expect(texto(tecnico, 'Rua Pium-í, 812, Sion, Belo Horizonte')).toBeVisible();
    const abrirOrdem = async () => {
      await botao(tecnico, 'Mais ações ···').click();
      await botao(tecnico, 'Abrir ordem de serviço').click();
    };
    await abrirOrdem();
    await iniciarDeslocamento(tecnico);
    await expect(texto(tecnico, /R\$/)).toHaveCount(0); // prices are not among his rights
    await voltar(tecnico);

    await agoraSao('2031-01-30 08:55');
    await botao(tecnico, 'Cheguei').click();
    await botao(tecnico, 'Encerrar visita').waitFor();
    await abrirOrdem();
    await botao(tecnico, /iniciar serviço$/i).click();
    await botao(tecnico, 'Pausar').waitFor();
    await abrirAba(tecnico, 'Execução');
    await fotografarAntesEDepois(tecnico);

    await agoraSao('2031-01-30 11:10');
    await abrirAba(tecnico, 'Conclusão');
    await botao(tecnico, 'Coletar: Assinatura do cliente').click();
    await colherAssinatura(tecnico);
    await tecnico.getByRole('heading', { name: 'Serviço entregue' }).waitFor();
    await voltar(tecnico);
    await botao(tecnico, 'Encerrar visita').click();
    await botao(tecnico, 'Registrar resultado').click();
    await expect(texto(tecnico, 'A OS já está concluída.')).toBeVisible();
    await botao(tecnico, '‹ Minha jornada').click();
    await expect(texto(tecnico, '1 de 1 visita feita.')).toBeVisible();
    expect(noServico('os')).toMatchObject([{ status: 'agendada' }]);

    await agoraSao('2031-01-30 12:30');
    await tecnico.context().setOffline(false);
    const naFila = { timeout: 60_000 };
    await expect.poll(() => noServico('os_fotos'), naFila).toHaveLength(2);
    await expect.poll(() => noServico('agenda_visitas'), naFila).toMatchObject([{ status: 'concluido' }]);
  });

  await test.step('Friday, ten minutes before the month ends: the owner sees the work and issues the receipt', async () => {
    await agoraSao('2031-01-31 23:50');
    await receberAviso(dona, 'Serviço concluído');
    await abrirDoMenu(dona, /^Central de operações/);
    await abrirAba(dona, 'Fechamento');
    await botao(dona, /Saldo R\$ 2920,33/).click();
    await botao(dona, 'Registrar pagamento').click();
    await expect(campo(dona, 'Valor recebido')).toHaveValue('2.920,33');
    await botao(dona, 'Salvar').click();
    await botao(dona, 'Editar pagamento').waitFor();
    await abrirAba(dona, 'Conclusão');
    await expect(texto(dona, `Coletada, ${CLIENTE}`)).toBeVisible();
    await expect(texto(dona, '2 fotos')).toBeVisible();
    await abrirAba(dona, 'Histórico');
    await expect(juntoDe(dona, 'Receita')).toContainText(EM_REAIS);
    await voltar(dona);

    await sincronizar(dona);
    await botao(dona, /^Aprovados sem recibo/).click();
    await expect(juntoDe(dona, 'Valor do documento')).toContainText(EM_REAIS);
    await botao(dona, 'Emitir recibo').click();
    await expect(juntoDe(dona, 'Total a receber')).toContainText(EM_REAIS);
    await botao(dona, 'Emitir Recibo').click();
    await expect(juntoDe(dona, 'Valor pago')).toContainText(EM_REAIS);
    await botao(dona, 'Visualizar PDF').click();
    await expect(documento(dona).getByText(/^Declaramos que recebemos/)).toContainText(`${EM_REAIS}, em 31/01/2031`);
    await botao(dona, 'Cancelar').click();
    await voltar(dona);
  });

  await test.step('everybody sees the same amount', async () => {
    await sincronizar(dona);
    await expect(botao(dona, /^Faturamento do mês/)).toContainText(SEM_CENTAVOS);
    await expect(botao(dona, /^Aprovados sem recibo/)).toBeHidden();
    await botao(dona, /^Faturamento do mês/).click();
    await expect(juntoDe(dona, 'RECEBIDO')).toContainText(EM_REAIS);
    await expect(juntoDe(dona, 'A RECEBER')).toContainText('R$ 0,00');
    await abrirAba(dona, 'Relatórios');
    await expect(juntoDe(dona, 'REALIZADO')).toContainText(EM_REAIS);
    await conferirFunil(dona);
    await expect(juntoDe(dona, 'Faturado').first()).toContainText(SEM_CENTAVOS);

    const comissoes = { Venda: 'R$ 116,81', Instalação: 'R$ 87,61' };
    const conferirComissao = (page: Page, tipo: keyof typeof comissoes) =>
      expect(botao(page, new RegExp(`^${tipo}`))).toContainText(`30/01/2031${EM_REAIS}${comissoes[tipo]}`);
    await abrirDoMenu(dona, 'Comissões');
    await opcao(dona, 'Todos').click();
    await conferirComissao(dona, 'Venda');
    await conferirComissao(dona, 'Instalação');

    await sincronizar(vendedor);
    await abrirAba(vendedor, 'Orçamentos');
    await expect(doCliente(vendedor)).toContainText(`${EM_REAIS}Completa`);
    await expect(doCliente(vendedor)).not.toContainText('OS ainda não gerada');
    await conferirFunil(vendedor);
    await abrirDoMenu(vendedor, 'Comissões');
    await conferirComissao(vendedor, 'Venda');

    await sincronizar(tecnico);
    await abrirDoMenu(tecnico, 'Comissões');
    await conferirComissao(tecnico, 'Instalação');
  });

  await test.step('and the service holds each thing once', async () => {
    const cliente = noServico('clientes')[0];
    const orcamento = noServico('orcamentos')[0];
    const doTrabalho = { cliente_id: cliente?.id, id_orcamento: orcamento?.id };
    expect(noServico('clientes')).toMatchObject([{ nome: CLIENTE }]);
    expect(noServico('orcamentos')).toMatchObject([{ status: 'aprovado', pacote_aprovado_nome: 'Completa' }]);
    expect(noServico('os')).toMatchObject([
      { ...doTrabalho, status: 'concluida', valor_final: VALOR, valor_recebido: VALOR, assinado_por: CLIENTE },
    ]);
    expect(noServico('os_apontamentos')).toMatchObject([
      { tipo: 'deslocamento', fim: expect.stringMatching(/^2031-01-30.11:5/) },
      { tipo: 'trabalho', fim: expect.stringMatching(/^2031-01-30.14:1/) },
    ]);
    expect(noServico('recibos')).toMatchObject([{ ...doTrabalho, valor: VALOR, data_emissao: '2031-01-31' }]);
    expect(noServico('comissoes')).toMatchObject([
      { tipo: 'venda', valor_base: VALOR, valor_comissao: 116.81 },
      { tipo: 'instalacao', valor_base: VALOR, valor_comissao: 87.61 },
    ]);
  });
});
