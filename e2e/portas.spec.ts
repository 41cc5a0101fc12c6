import type { Locator, Page } from '@playwright/test';
import { dia, momento } from '@service/base/dias';
import { notificar } from '@service/features/notificacoes/rotas';
import type { Servico } from '@service/servidor';
import {
  abrirDoMenu,
  botao,
  digitar,
  entrar,
  expect,
  responder,
  saudacao,
  sincronizar,
  test,
  voltarSemSair,
} from './apoio';
import { clienteNaLista, verCliente } from './gestos/clientes';

const CLIENTE = 'Abel Portas';
const OS = 'OS 7001';
const ORCAMENTO = 'Orçamento 7002';
const RECIBO = 'Recibo #7003';
const CENTRAL = 'Central de operações';

/** One record of each kind for one client, older than the demo's, so that they head the home page's lists. */
function semear({ armazem }: Servico) {
  const cliente_id = armazem.gravar(1, 'clientes', { nome: CLIENTE, tipo: 'pf', status: 'ativo' }).id;
  const gravar = (tabela: string, registro: object) =>
    armazem.gravar(1, tabela, { cliente_id, cliente_nome: CLIENTE, criado_em: momento(-900, '12:00'), ...registro }).id;
  const os_id = gravar('os', { numero: '7001', titulo: 'Trocar portas', status: 'aberta', data_prevista: dia(0) });
  for (const { id, data_prevista } of armazem.listar(1, 'os'))
    if (id !== os_id && String(data_prevista).startsWith(dia(0))) armazem.excluir(1, 'os', id);
  const orcamento_id = gravar('orcamentos', { numero: '7002', status: 'enviado', total: 90, validade: dia(-1) });
  gravar('recibos', { numero: '7003', status_recibo: 'em_atraso', valor: 90, data_emissao: dia(-900) });
  gravar('orcamentos', { numero: '7004', status: 'aprovado', total: 90 });
  gravar('os', { numero: '7005', titulo: 'Pintar portas', status: 'aberta', data_prevista: dia(-3) });
  gravar('pedidos_compra', { numero: 'PC-7006', status: 'pendente' });
  gravar('garantias', { status: 'ativa', data_inicio: dia(-90), data_fim: dia(3) });
  gravar('site_pedidos', { nome: CLIENTE, novo: true, created_at: momento(0, '09:00'), carrinho: [] });
  gravar('projetos_2d', { nome: 'Planta das portas', status: 'rascunho' });
  gravar('catalogo', { descricao: 'Sensor de portas', tipo: 'produto', ativo: 1 });
  const contrato_id = gravar('contratos', { titulo: 'Contrato das portas', status: 'ativo' });
  gravar('contrato_visitas', { contrato_id, data_prevista: dia(0), status: 'agendada' });
  gravar('orcamento_agendamentos', { orcamento_id, data_execucao: dia(0), status: 'agendado' });
  const visita = { origem_tipo: 'os', origem_id: os_id, status: 'agendado', tecnico_id: 1 };
  gravar('agenda_visitas', { ...visita, titulo: 'Visita das portas', data: dia(0) });
  return { os_id, orcamento_id };
}

/** Also opens the lists, which from then on lie beneath whatever opens in their stacks. */
async function comecar(page: Page, servico: Servico) {
  const ids = semear(servico);
  await entrar(page);
  await sincronizar(page);
  for (const lista of ['Orçamentos', 'Recibos', 'Compras', 'Clientes']) {
    await abrirDoMenu(page, lista);
    await titulo(page, lista).waitFor();
    await page.getByRole('tab', { name: 'Início' }).click();
  }
  return ids;
}

const titulo = (page: Page, name: string | RegExp) => page.getByRole('heading', { name, exact: true }).first();

type Porta = {
  /** The buttons to press, or what else opens the door. */
  por: (string | RegExp)[] | (() => Promise<unknown>);
  /** The heading of what opens, or something else that only it shows. */
  abre: string | RegExp | Locator;
  /** What "back" asks first, and the answer. */
  pergunta?: [string, string];
  /** Headings that "back" passes on its way: a sheet's page, or the list to which a screen's own way back leads. */
  via?: string[];
};

async function atravessar(page: Page, origem: Locator, portas: Porta[]) {
  for (const { por, abre, pergunta, via = [] } of portas)
    await test.step(`to ${abre}`, async () => {
      if (Array.isArray(por)) for (const nome of por) await botao(page, nome).first().click();
      else await por();
      const aberto = typeof abre === 'string' || abre instanceof RegExp ? titulo(page, abre) : abre;
      await expect(aberto).toBeVisible();
      await voltarSemSair(page);
      if (pergunta) await responder(page, ...pergunta);
      for (const parada of via) {
        await expect(page.getByRole('dialog')).toBeHidden();
        await expect(titulo(page, parada)).toBeVisible();
        await voltarSemSair(page);
      }
      await expect(origem).toBeVisible();
    });
}

test('from the home page’s cards and its day', async ({ page, servico }) => {
  await comecar(page, servico);
  const escolha = { modo: 'manual', selecionados: ['proxima_visita', 'orc_esperando', 'a_receber', 'garantias'] };
  await page.evaluate((texto) => localStorage.setItem('dash-cards-prefs:v1:1:1', texto), JSON.stringify(escolha));
  await page.reload();
  await atravessar(page, saudacao(page), [
    { por: [/^Próxima visita, .*Abel Portas/], abre: OS, via: [CENTRAL] },
    { por: ['Ver itens: Orçamentos esperando', /^Abel Portas, 7002/], abre: ORCAMENTO },
    { por: [/^Orçamentos esperando, /], abre: 'Orçamentos' },
    { por: ['Ver itens: A receber', /^Abel Portas, 7003/], abre: RECIBO, via: ['Recibos'] },
    { por: [/^Garantias vencendo, \d+, /], abre: 'Central de garantias' },
    { por: [/^7001 Abel Portas/], abre: OS, via: [CENTRAL] },
  ]);
});

test('from the pending items', async ({ page, servico }) => {
  await comecar(page, servico);
  const folha = page.getByRole('dialog').getByText(CLIENTE).first();
  const TIPOS: [tipo: string, busca: string, portas: Porta[]][] = [
    ['Pedidos do site', CLIENTE, [{ por: ['Responder pedido'], abre: folha, via: ['Pedidos do site'] }]],
    [
      'Orçamentos vencidos',
      CLIENTE,
      [
        { por: ['Ver detalhes'], abre: ORCAMENTO },
        { por: ['Revisar validade'], abre: /7002/ },
      ],
    ],
    [
      'Serviços atrasados',
      CLIENTE,
      [
        { por: ['Ver detalhes'], abre: 'OS 7005', via: [CENTRAL] },
        { por: ['Reagendar'], abre: 'Editar dados' },
      ],
    ],
    ['Compras pendentes', '7006', [{ por: ['Conferir compra'], abre: 'PC-7006' }]],
    [
      'Aprovados sem recibo',
      CLIENTE,
      [{ por: ['Emitir recibo'], abre: 'Novo Recibo', pergunta: ['Descartar recibo?', 'Descartar'], via: ['Recibos'] }],
    ],
    ['Recibos a receber', CLIENTE, [{ por: ['Conferir recebimento'], abre: RECIBO, via: ['Recibos'] }]],
    ['Garantias vencendo', CLIENTE, [{ por: ['Revisar garantia'], abre: folha, via: ['Garantias'] }]],
  ];
  for (const [tipo, busca, portas] of TIPOS) {
    await botao(page, new RegExp(`^${tipo}, \\d+ pendências?`)).click();
    await digitar(page, 'Buscar cliente ou número', busca);
    await botao(page, 'Buscar').click();
    await expect(botao(page, 'Ver detalhes')).toHaveCount(1);
    await atravessar(page, titulo(page, 'Precisa de você'), portas);
    await voltarSemSair(page);
  }
  await expect(saudacao(page)).toBeVisible();
});

test('from a client’s history', async ({ page, servico }) => {
  await comecar(page, servico);
  await verCliente(page, CLIENTE);
  await clienteNaLista(page, CLIENTE).click();
  await atravessar(page, botao(page, 'Editar cliente'), [
    { por: [/^#7001/], abre: OS, via: [CENTRAL] },
    { por: [/^#7002/], abre: ORCAMENTO },
    { por: [/^#7004/], abre: 'Orçamento 7004' },
    { por: [/^#7003/], abre: RECIBO, via: ['Recibos'] },
    { por: ['Nova OS'], abre: 'Nova Ordem de Serviço' },
    { por: () => page.getByRole('link', { name: 'Ver pipeline →' }).click(), abre: 'Pipeline CRM' },
  ]);
});

test('from the search, whose results open the page of their kind', async ({ page, servico }) => {
  await comecar(page, servico);
  await abrirDoMenu(page, 'Buscar em todos os modulos');
  const campo = page.getByRole('textbox', { name: 'Buscar em todos os módulos' });
  await campo.fill('portas');
  const TIPOS = {
    Cliente: 'Clientes',
    Orçamento: 'Orçamentos',
    'Ordem de serviço': CENTRAL,
    Recibo: 'Recibos',
    Agenda: 'Agenda',
    Catálogo: /^Produtos/,
    Projeto: 'Projetos 2D',
  };
  const portas = Object.entries(TIPOS).map(([tipo, abre]) => ({ por: [new RegExp(` ${tipo}( ·|$)`)], abre }));
  await atravessar(page, campo, portas);
});

test('from the agenda', async ({ page, servico }) => {
  await comecar(page, servico);
  await page.getByRole('tab', { name: 'Agenda' }).click();
  await botao(page, 'Mês').click();
  const evento = (texto: string | RegExp) => () => page.getByText(texto).filter({ visible: true }).first().click();
  await atravessar(page, titulo(page, 'Agenda'), [
    { por: evento(/^Orç\. #7002/), abre: ORCAMENTO },
    { por: evento(`Visita preventiva — ${CLIENTE}`), abre: page.getByText('Contrato das portas') },
    { por: () => evento('Visita das portas')().then(() => botao(page, 'Abrir OS').click()), abre: OS, via: [CENTRAL] },
  ]);
});

test('from a notification, in the phone’s tray or under the bell', async ({ page, servico }) => {
  servico.armazem.gravarAjuste(0, 'brovelabook_liberado', true);
  const [post] = servico.armazem.listar(0, 'rede_posts');
  const url = `/rede/post/${post?.id}`;
  notificar(servico.armazem, 1, 1, { tipo: 'rede_comentario', titulo: 'Das portas', corpo: 'Ótimo!', dados: { url } });
  const { os_id, orcamento_id } = await comecar(page, servico);
  const toque = (detail: object) => () =>
    page.evaluate((detail) => dispatchEvent(new CustomEvent('toque-notificacao', { detail })), detail);
  await atravessar(page, saudacao(page), [
    { por: toque({ tipo: 'orcamento_aprovado', orcamento_id }), abre: ORCAMENTO },
    { por: toque({ tipo: 'os_atribuida', os_id }), abre: OS, via: [CENTRAL] },
    { por: toque({ tipo: 'plataforma_novidade' }), abre: 'Novidades' },
    { por: toque({ url: '/mensagens?abrir=2' }), abre: 'Mensagens', via: ['Rede'] },
    { por: [/^Notificações, /, /Das portas/], abre: 'Publicação', via: ['Rede'] },
  ]);
});

test('from the "+" sheet', async ({ page, servico }) => {
  servico.armazem.gravarAjuste(0, 'brovelabook_liberado', true);
  await comecar(page, servico);
  const portas: [atalhos: string[], porta: Omit<Porta, 'por'>][] = [
    [['Novo orçamento', 'Venda'], { abre: /^Orçamento n\. /, via: ['Orçamentos'] }],
    [['Emitir recibo'], { abre: 'Novo Recibo', pergunta: ['Descartar recibo?', 'Descartar'], via: ['Recibos'] }],
    [['Novo cliente'], { abre: 'Novo Cliente', pergunta: ['Descartar cliente?', 'Descartar'], via: ['Clientes'] }],
    [['Novo compromisso'], { abre: 'Novo compromisso', via: ['Agenda'] }],
    [['Novo post na rede'], { abre: 'Nova publicação', via: ['Rede'] }],
    [['Novo lançamento'], { abre: 'Novo Lançamento', via: ['Financeiro'] }],
    [['Novo projeto'], { abre: 'Novo Projeto', via: ['Projetos 2D'] }],
    [['Novo pedido de compra'], { abre: 'Nova Solicitação' }],
  ];
  await atravessar(
    page,
    saudacao(page),
    portas.map(([atalhos, porta]) => ({ ...porta, por: ['Criar novo', ...atalhos] })),
  );
});
