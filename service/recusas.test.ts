import { request } from 'node:http';
import { emailsDe } from '@service/base/correio';
import { semControles } from '@service/base/terminal';
import { SENHA_DEMO, semearDemo } from '@service/demo';
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { criarAplicacao, criarServico, type Servico } from './servidor';

// What people may not do, tried by the request itself: the app's screens never make it.

type Corpo = Record<string, unknown>;

const ALHEIA = 901;
const MINHA = 902;
const visita = { titulo: 'Visita', data: '2031-01-03', tecnico_id: 1, status: 'agendado' };
const daAlheia = { origem_tipo: 'os', origem_id: ALHEIA };

let servico: Servico;
beforeAll(async () => {
  servico = await criarServico({ semear: semearDemo });
  const gravar = (tabela: string, id: number, dados: Corpo) => servico.armazem.gravar(1, tabela, { id, ...dados });
  gravar('os', ALHEIA, { titulo: 'De outro', tecnico_id: 2 });
  gravar('os', MINHA, { titulo: 'Do Cícero', tecnico_id: 1 });
  gravar('os_notas', 900, { os_id: MINHA, texto: 'Portão azul', autor_id: 1 });
  gravar('os_itens', 900, { os_id: MINHA, descricao: 'Cabo' });
  gravar('agenda_visitas', 900, { ...visita, data: '2031-01-04' });
  gravar('orcamentos', 900, { status: 'enviado', usuario_criador_id: 2, cliente_id: 900, total: 10 });
  gravar('orcamento_agendamentos', 900, { orcamento_id: 900, status: 'convertido', data_execucao: '2031-01-04' });
});
afterAll(() => servico.fechar());

async function pedir(metodo: string, caminho: string, corpo?: unknown, token = '') {
  const resposta = await fetch(`${servico.endereco}/api/app${caminho}`, {
    method: metodo,
    headers: { 'content-type': 'application/json', authorization: `Bearer ${token}` },
    body: corpo === undefined ? null : JSON.stringify(corpo),
  });
  return resposta.json();
}
const entrar = async (nome: string): Promise<string> =>
  (await pedir('POST', '/login', { login: `${nome}@demo.com.br`, senha: SENHA_DEMO })).token;

let enviadas = 0;
it.each<[string, string, string, string, Corpo, string]>([
  ['a new sign-in for the owner', 'helena', 'usuarios', 'update', { id: 1, email: 'h@demo.com.br' }, 'proprietário'],
  ['the owner’s deletion', 'helena', 'usuarios', 'delete', { id: 1 }, 'proprietário'],
  ['a visit for a colleague’s order', 'cicero', 'agenda_visitas', 'create', { ...visita, ...daAlheia }, 'alcance'],
  [
    'a new day for its booked visit',
    'cicero',
    'agenda_visitas',
    'create',
    { ...visita, ...daAlheia, agendamento_os: true },
    'alcance',
  ],
  ['one’s own visit turned to it', 'cicero', 'agenda_visitas', 'update', { id: 900, ...daAlheia }, 'alcance'],
  ['an item in a colleague’s order', 'cicero', 'os_itens', 'update', { id: 900, os_id: ALHEIA }, 'alcance'],
  ['other words for a colleague’s comment', 'cicero', 'os_notas', 'update', { id: 900, texto: 'Não' }, 'outra pessoa'],
  ['its deletion', 'cicero', 'os_notas', 'delete', { id: 900 }, 'outra pessoa'],
  ['a commission', 'rafael', 'comissoes', 'create', { id_usuario: 2, valor_comissao: 900 }, 'Somente o serviço'],
  [
    'another day for a booking that is an order by now',
    'rafael',
    'orcamento_agendamentos',
    'update',
    { id: 900, data_execucao: '2031-01-05' },
    'virou OS',
  ],
  ['an approved quote', 'rafael', 'orcamentos', 'update', { id: 900, status: 'aprovado' }, 'permissão'],
  ['a new quote, approved', 'rafael', 'orcamentos', 'create', { status: 'Aceito', total: 10 }, 'permissão'],
])('refuses a push with %s from %s', async (_que, quem, entity, operation, data, motivo) => {
  enviadas += 1;
  const item = { entity, operation, data, queue_id: enviadas, entity_id: -enviadas, temp_id: 't' };
  const { synced, erros } = await pedir('POST', '/push', [{ ...item, op_id: `f:${enviadas}` }], await entrar(quem));
  expect([synced, erros]).toEqual([[], [expect.objectContaining({ erro: expect.stringContaining(motivo) })]]);
});

it.each<[string, string, (resposta: Record<string, Corpo[]>) => Corpo[] | undefined]>([
  ['colleagues’ commissions', '/sync', ({ comissoes }) => comissoes?.filter(({ id_usuario }) => id_usuario !== 3)],
  ['who wrote to the company through its site', '/meu-site', ({ leads }) => leads],
])('a technician does not read %s', async (_que, caminho, lista) => {
  const ler = async (nome: string) => lista(await pedir('GET', caminho, undefined, await entrar(nome)));
  expect(await ler('marina')).not.toEqual([]);
  expect(await ler('cicero')).toEqual([]);
});

it('no address breaks over a body that is `null`', async () => {
  let token = '';
  const enviarNull = async (method: string, caminho: string) => {
    const headers = { authorization: `Bearer ${token}`, 'content-type': 'application/json' };
    return (await fetch(servico.endereco + caminho, { method, headers, body: 'null' })).status;
  };
  const quebrados: string[] = [];
  for (const { method, path } of criarAplicacao().app.routes) {
    if (!['POST', 'PUT', 'DELETE'].includes(method)) continue;
    const caminho = path.replace(/:\w+(\{\w+.*?\})?/g, '1');
    let status = await enviarNull(method, caminho);
    if (status === 401) {
      token = await entrar('marina'); // the address before it may have ended the session
      status = await enviarNull(method, caminho);
    }
    if (status >= 500) quebrados.push(`${method} ${path}`);
  }
  expect(quebrados).toEqual([]);
});

it.each<[string, RequestInit]>([
  ['named', { body: '{}', headers: { 'content-length': String(51 * 2 ** 20) } }],
  ['sent', { body: new Blob([new Uint8Array(51 * 2 ** 20)]).stream() }],
])('refuses a body of which too much is %s', async (_como, pedido) => {
  const { app } = criarAplicacao();
  expect((await app.request('/api/app/login', { method: 'POST', ...pedido })).status).toBe(413);
});

/** Answers the question by which a page knows the client. */
type Responder = (resposta: string) => Promise<number>;

async function aprovacao(): Promise<Responder> {
  const { link } = await pedir('GET', '/orcamentos/900/approval-link', undefined, await entrar('rafael'));
  return async (identidade) => {
    const selo = /name="selo" value="(\w+)"/.exec(await (await fetch(link)).text())?.[1] ?? '';
    const body = new URLSearchParams({ selo, nome: 'Ana', identidade });
    return (await fetch(link, { method: 'POST', body, redirect: 'manual' })).status;
  };
}

async function recebimento(): Promise<Responder> {
  const { id } = servico.armazem.gravar(1, 'os', { numero: 'OS-900', cliente_telefone: '(31) 99812-4407' });
  return async (telefone) => {
    const body = new URLSearchParams({ nome: 'Ana', telefone });
    return (await fetch(`${servico.endereco}/os/${id}/conclusao`, { method: 'POST', body })).status;
  };
}

it.each([
  ['approves a quote', aprovacao, '0000', '4407', 303],
  ['confirms a service', recebimento, '99812-0000', '99812-4407', 200],
])(
  'five guesses at who %s close the question for ten minutes, and nobody’s sign-in',
  async (_o_que, perguntar, errada, certa, aceita) => {
    vi.useFakeTimers({ toFake: ['Date'] });
    servico.armazem.gravar(1, 'clientes', { id: 900, nome: 'Ana', celular: '(31) 99812-4407' });
    const responder = await perguntar();
    for (let i = 0; i < 5; i++) expect(await responder(errada)).toBe(422);
    expect([await responder(certa), await entrar('rafael')]).toEqual([422, expect.any(String)]);
    vi.setSystemTime(Date.now() + 11 * 60_000);
    expect(await responder(certa)).toBe(aceita);
    vi.useRealTimers();
  },
);

it('mails a password’s link to its own page, whatever host the request names', async () => {
  const { hostname, port } = new URL(servico.endereco);
  const pedido = {
    hostname,
    port,
    path: '/api/app/password/send',
    method: 'POST',
    headers: { host: 'ladrao.example' },
  };
  await new Promise((fim) => request(pedido, fim).end('{"login":"marina@demo.com.br"}'));
  expect(emailsDe(servico.armazem, 'marina@demo.com.br').at(-1)?.texto).toContain(`: ${servico.endereco}/redefinir`);
});

it('a stranger’s text does not command the terminal', () => {
  expect(semControles('Ana\u001b[2J\u009b1A\r\nfim')).toBe('Ana\uFFFD[2J\uFFFD1A\uFFFD\nfim');
});
