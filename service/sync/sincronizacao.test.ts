import { criarEmpresa } from '@service/base/contas';
import { SENHA_DEMO, semearDemo } from '@service/demo';
import { criarServico, type Servico } from '@service/servidor';
import fc from 'fast-check';
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { COLUNAS } from '@/core/db/esquema';
import { TABELAS } from './tabelas';

type Corpo = Record<string, unknown>;
type Pedido = { entity: string; entity_id: number; operation: string; data: Corpo };

const MARINA = 'marina@demo.com.br';
const HELENA = 'helena@demo.com.br';

let servico: Servico;
beforeEach(async () => {
  servico = await criarServico({ semear: semearDemo });
});
afterEach(() => servico.fechar());

/** A phone as far as the service sees it: a signed-in user and numbered changes. */
async function telefone(email: string, aparelho = email) {
  let token = '';
  const pedir = async (metodo: string, caminho: string, corpo?: unknown) => {
    const resposta = await fetch(`${servico.endereco}/api/app${caminho}`, {
      method: metodo,
      headers: { 'content-type': 'application/json', authorization: `Bearer ${token}` },
      body: corpo === undefined ? null : JSON.stringify(corpo),
    });
    return { status: resposta.status, ...(await resposta.json()) };
  };
  ({ token } = await pedir('POST', '/login', { login: email, senha: SENHA_DEMO }));
  let fila = 0;
  const item = (pedido: Pedido) => {
    fila += 1;
    const { entity, entity_id } = pedido;
    return {
      ...pedido,
      queue_id: fila,
      temp_id: `${entity}_${fila}`,
      op_id: `${aparelho}:${entity}:${entity_id}:${fila}`,
    };
  };
  return {
    pedir,
    item,
    puxar: (query = '') => pedir('GET', `/sync${query}`),
    enviar: (...itens: unknown[]) => pedir('POST', '/push', itens),
    mudar: (...pedidos: Pedido[]) => pedir('POST', '/push', pedidos.map(item)),
  };
}
const mudanca = (entity: string, entity_id: number, operation: string, data: Corpo = {}): Pedido => ({
  entity,
  entity_id,
  operation,
  data,
});

const doId = (registros: Corpo[], id: number) => registros.find((registro) => registro.id === id);

it('ties records together that a phone made offline, also when the first answer is lost', async () => {
  const { item, enviar, puxar } = await telefone(MARINA);
  const linha = { local_id: -7, descricao: 'Câmera', quantidade: 2, preco_unitario: 10 };
  const itens = [
    mudanca('clientes', -1, 'create', { nome: 'Iara Lopes', sync_chave: 'cliente-1' }),
    mudanca('orcamentos', -5, 'create', { numero: 'RASCUNHO-X', cliente_id: -1, cliente_local_id: -1 }),
    mudanca('orcamento_pacotes', -6, 'create', { orcamento_id: -5, nome: 'Completa', ordem: 1 }),
    mudanca('orcamentos', -5, 'update', { id: -5, itens: [{ ...linha, pacote_id: null, pacote_local_id: -6 }] }),
  ].map(item);
  const primeira = await enviar(...itens);
  expect(primeira).toMatchObject({ synced: [1, 2, 3, 4], erros: [] });
  expect(await enviar(...itens)).toEqual(primeira);

  const [cliente, orcamento, versao, { filhos }] = primeira.id_map;
  const recebido = await puxar();
  const { numero, real_id } = orcamento;
  expect(numero).toMatch(/^ORC-/);
  expect(doId(recebido.orcamentos, real_id)).toMatchObject({ numero, cliente_id: cliente.real_id });
  expect(recebido.orcamento_itens.filter((i: Corpo) => i.orcamento_id === real_id)).toEqual([
    expect.objectContaining({ id: filhos[0].real_id, preco_unit: 10, pacote_id: versao.real_id }),
  ]);
});

describe('two people edit one record', () => {
  const endereco = { endereco: 'Rua dos Ipês', numero: '40' };
  const cliente = (campos: Corpo, base: Corpo) =>
    mudanca('clientes', 1, 'update', { id: 1, server_id: 1, ...campos, _base: base });
  const os = (campos: Corpo, base: Corpo) => mudanca('os', 1, 'update', { id: 1, ...campos, _os_base: base });

  it.each([
    ['different fields', cliente({ email: 'a@b.com' }, { email: null }), cliente({ ie: '12' }, { ie: null }), []],
    ['the same field alike', cliente({ ie: '12' }, { ie: null }), cliente({ ie: 12 }, { ie: '' }), []],
    ['the same field', cliente({ ie: '12' }, { ie: null }), cliente({ ie: '13' }, { ie: null }), ['ie']],
    [
      'parts of one address',
      cliente({ endereco: 'Rua B', numero: '40' }, endereco),
      cliente({ endereco: 'Rua dos Ipês', numero: '41' }, endereco),
      ['endereco', 'numero'],
    ],
    [
      'one order',
      os({ titulo: 'A' }, { titulo: 'Passagem de cabo (ponto)' }),
      os({ titulo: 'B' }, { titulo: '?' }),
      ['titulo'],
    ],
  ])('%s', async (_caso, primeira, segunda, campos) => {
    const marina = await telefone(MARINA);
    const helena = await telefone(HELENA);
    expect(
      (await marina.mudar({ ...primeira, data: { ...primeira.data, _base: undefined, _os_base: undefined } })).erros,
    ).toEqual([]);
    const { erros } = await helena.mudar(segunda);
    expect(Object.keys(erros[0]?.os_conflito.campos ?? {})).toEqual(campos);
  });

  it('nobody is in conflict with what the phone worked out for itself', async () => {
    const { mudar } = await telefone(MARINA);
    const novo = { nome: 'Iara', celular: '31 9', celular_whatsapp: 1, whatsapp_numero: null, tags: null };
    const { id_map } = await mudar(mudanca('clientes', -1, 'create', { ...novo, sync_chave: 'c' }));
    const id = id_map[0].real_id;
    const base = { celular: '31 9', celular_whatsapp: 1, whatsapp_numero: '31 9', tags: '[]', status: 'ativo' };
    const dados = { ...base, celular: '31 8', whatsapp_numero: null, tags: '["vip"]', status: 'inativo', _base: base };
    expect((await mudar(mudanca('clientes', -1, 'update', { id, server_id: id, ...dados }))).erros).toEqual([]);
  });
});

describe('what a user may see and do', () => {
  it('a technician gets the orders that are his, and learns when one no longer is', async () => {
    const cicero = await telefone('cicero@demo.com.br');
    const marina = await telefone(MARINA);
    const antes = await cicero.puxar();
    expect(antes).not.toHaveProperty('orcamentos');
    expect(antes.catalogo).toBeUndefined();
    const alheia = servico.armazem.gravar(1, 'os', { numero: 'OS-9', titulo: 'De outro', tecnico_id: 2 });
    expect(antes.os.length).toBeGreaterThan(0);
    expect(antes.os.map(({ id }: { id: number }) => id)).not.toContain(alheia.id);
    expect((await cicero.puxar(`?since=${antes.last_sync}`)).os).toEqual([]);
    const nota = mudanca('os_notas', 900, 'create', { os_id: alheia.id, texto: 'Oi' });
    expect((await cicero.mudar(nota)).erros[0].erro).toContain('alcance');

    const equipe = { os_id: alheia.id, usuario_id: 3, usuario_nome: 'Cícero Batista', funcao: 'executor' };
    const { id_map } = await marina.mudar(mudanca('os_tecnicos', 901, 'create', equipe));
    const depois = await cicero.puxar(`?since=${antes.last_sync}`);
    expect(depois.os.map(({ id }: Corpo) => id)).toEqual([alheia.id]);
    await marina.mudar(mudanca('os_tecnicos', 901, 'delete', { id: id_map[0].real_id }));
    expect((await cicero.puxar(`?since=${depois.last_sync}&vigentes=1`)).ids_vigentes.os).not.toContain(alheia.id);
  });

  it('new rights bring the records that changed long ago', async () => {
    const rafael = await telefone('rafael@demo.com.br');
    const { last_sync, recibos } = await rafael.puxar();
    expect(recibos).toBeUndefined();
    const usuario = servico.armazem.ler(1, 'usuarios', 2);
    servico.armazem.gravar(1, 'usuarios', { ...usuario, permissoes: ['recibos'], _exceto: ['valores_ver'] });
    const resposta = await rafael.puxar(`?since=${last_sync}`);
    expect(resposta.recibos.length).toBeGreaterThan(0);
    const minhas_permissoes = ['recibos', 'projetos', 'garantias', 'comissoes'];
    expect(resposta).toMatchObject({ minhas_permissoes, pode_ver_valores: false });
  });

  it('refuses what belongs to another company, to another module, or to nobody', async () => {
    const marina = await telefone(MARINA);
    const cicero = await telefone('cicero@demo.com.br');
    const alheio = servico.armazem.gravar(2, 'clientes', { nome: 'De outra empresa' });
    const editar = mudanca('clientes', 5, 'update', { id: alheio.id, server_id: alheio.id, nome: 'Meu' });
    expect((await marina.mudar(editar)).erros).toHaveLength(1);
    const ligar = mudanca('orcamentos', -1, 'create', { cliente_id: alheio.id });
    expect((await marina.mudar(ligar)).erros[0].erro).toContain('[DEPENDENCIA_CLIENTE]');
    const promover = mudanca('usuarios', 3, 'update', { id: 3, is_admin: 1, proprietario: true });
    expect((await cicero.mudar(promover)).erros).toHaveLength(1);
    await marina.mudar(promover);
    expect(servico.armazem.ler(1, 'usuarios', 3)).toMatchObject({ is_admin: 1 });
    expect(servico.armazem.ler(1, 'usuarios', 3)).not.toHaveProperty('proprietario');
    expect(servico.armazem.ler(2, 'clientes', alheio.id)).toMatchObject({ nome: 'De outra empresa' });
  });
});

it('managers decide how the company works, everybody how the agenda looks', async () => {
  const marina = await telefone(MARINA);
  const cicero = await telefone('cicero@demo.com.br');
  const { synced, erros } = await cicero.mudar(
    mudanca('agenda_config', 1, 'update', { vista_padrao: 'semana' }),
    mudanca('agenda_config', 1, 'update', { vista_padrao: 'mes', modo_equipe: 'junta' }),
    mudanca('rota_config', 1, 'update', { km_por_litro: 9 }),
  );
  expect([synced, erros.length]).toEqual([[1], 2]);
  await marina.mudar(mudanca('rota_config', 1, 'update', { km_por_litro: 9 }));
  const rota = { km_por_litro: 9, preco_combustivel: 6, padrao: { km_por_litro: false, preco_combustivel: true } };
  expect(await marina.puxar()).toMatchObject({ rota_config: rota, agenda_config: { vista_padrao: 'semana' } });
  expect((await cicero.puxar()).rota_config).not.toHaveProperty('preco_combustivel');
});

it('a part that changed brings its whole with all its parts, and a deleted whole takes them along', async () => {
  const { mudar, puxar } = await telefone(MARINA);
  const { last_sync, os_checklist } = await puxar();
  const linhas = os_checklist.filter(({ os_id }: Corpo) => os_id === 2);
  await mudar(mudanca('os_checklist', linhas[0].id, 'delete', { id: linhas[0].id }));
  const resposta = await puxar(`?since=${last_sync}`);
  expect(resposta.os.map(({ id }: Corpo) => id)).toEqual([2]);
  expect(resposta.os_checklist).toEqual(linhas.slice(1));

  await mudar(mudanca('os', 2, 'delete', { id: 2 }));
  const fim = await puxar(`?since=${resposta.last_sync}`);
  expect(fim).toMatchObject({ os: [], os_excluidas_ids: [2] });
  expect(fim).not.toHaveProperty('os_checklist');
  expect((await mudar(mudanca('os_notas', 900, 'create', { os_id: 2, texto: 'Oi' }))).erros[0].erro).toContain(
    'excluído',
  );
});

it('one technician is in one place at a time, unless the user insists', async () => {
  const { mudar } = await telefone(MARINA);
  const as = (hora: string, mais: Corpo = {}) => ({
    titulo: 'Medição',
    tipo: 'reuniao',
    data: '2030-05-02',
    hora,
    duracao_min: 60,
    tecnico_id: 1,
    ...mais,
  });
  const criar = async (id: number, dados: Corpo) =>
    (await mudar(mudanca('agenda_compromissos', id, 'create', dados))).erros.map(({ erro }: Corpo) => erro);
  expect(await criar(900, as('09:00'))).toEqual([]);
  expect(await criar(901, as('10:00'))).toEqual([]);
  expect(await criar(902, as('09:30'))).toEqual([
    '[CONFLITO_AGENDA] Medição já ocupa Cícero Batista nesse dia às 09:00.',
  ]);
  expect(await criar(903, as('09:30', { tipo: 'lembrete' }))).toEqual([]);
  expect(await criar(904, as('09:30', { tecnico_id: 2 }))).toEqual([]);
  expect(await criar(902, as('09:30', { force: true }))).toEqual([]);
});

it('two people who schedule one order move the same visit', async () => {
  const marina = await telefone(MARINA);
  const helena = await telefone(HELENA);
  const { id: os } = servico.armazem.gravar(1, 'os', { titulo: 'Alarme', status: 'aberta' });
  const visita = { origem_tipo: 'os', origem_id: os, titulo: 'Alarme', janela_inicio: '08:00', agendamento_os: true };
  const { id_map } = await marina.mudar(mudanca('agenda_visitas', -1, 'create', { ...visita, data: '2030-06-03' }));
  const depois = await helena.mudar(mudanca('agenda_visitas', -9, 'create', { ...visita, data: '2030-06-04' }));
  expect(depois.id_map).toMatchObject([{ real_id: id_map[0].real_id }]);
  const outra = { ...visita, data: '2030-06-05', agendamento_os: false };
  await helena.mudar(mudanca('agenda_visitas', -10, 'create', outra));
  const { agenda_visitas } = await marina.puxar();
  const dias = agenda_visitas.filter(({ origem_id }: Corpo) => origem_id === os).map(({ data }: Corpo) => data);
  expect(dias).toEqual(['2030-06-04', '2030-06-05']);
});

it('what waits for a refused or missing record is told so, and everything else goes on', async () => {
  const { mudar } = await telefone(MARINA);
  const { synced, erros } = await mudar(
    mudanca('orcamentos', -5, 'create', { cliente_id: -1, cliente_local_id: -1 }),
    mudanca('orcamento_itens', -6, 'create', { id_orcamento: -5, descricao: 'Câmera' }),
    mudanca('orcamento_itens', -7, 'create', { id_orcamento: -50, descricao: 'Câmera' }),
    mudanca('planetas', 1, 'create', {}),
    mudanca('clientes', 2, 'update', { id: 2, server_id: 2, ie: '1' }),
  );
  expect(synced).toEqual([5]);
  expect(erros.map(({ queue_id, erro }: Corpo) => [queue_id, String(erro).split(' ')[0]])).toEqual([
    [1, '[DEPENDENCIA_CLIENTE]'],
    [2, '[DEPENDENCIA_CLIENTE]'],
    [4, 'Este'],
  ]);
});

it.each([
  ['no list', { itens: [] }],
  ['an incomplete item', [{ queue_id: 1 }]],
  ['too many items', Array.from({ length: 51 }, () => ({}))],
])('answers %s with a sentence and keeps running', async (_caso, corpo) => {
  const { pedir, puxar } = await telefone(MARINA);
  expect(await pedir('POST', '/push', corpo)).toMatchObject({ status: 422, message: expect.stringContaining('50') });
  expect(await puxar('?since=ontem')).toMatchObject({ status: 422 });
  expect((await puxar()).clientes).toHaveLength(servico.armazem.listar(1, 'clientes').length);
});

it('whatever a phone sends, the service answers and goes on', async () => {
  const { enviar, puxar } = await telefone(MARINA);
  const valor = fc.oneof(
    fc.jsonValue({ maxDepth: 2 }),
    fc.integer({ min: -3, max: 30 }),
    fc.constantFrom('os', 'entrada', '2030-01-01', '09:00', '[1', '{"resultado":"parcial"}', { toString: false }),
    fc.array(fc.record({ local_id: fc.integer(), descricao: fc.jsonValue(), valor: fc.jsonValue() }), { maxLength: 2 }),
  );
  const marcas = ['itens', 'pagamentos', 'composicao', 'sync_chave', '_base', '_os_base', 'cliente_local_id', 'senha'];
  const mudancaDe = (entity: string) =>
    fc.record({
      queue_id: fc.nat(),
      entity: fc.constant(entity),
      temp_id: fc.string(),
      op_id: fc.uuid(),
      entity_id: fc.oneof(fc.integer({ min: -5, max: 40 }), fc.string()),
      operation: fc.constantFrom('create', 'update', 'delete'),
      data: fc.dictionary(fc.constantFrom('id', ...marcas, ...(COLUNAS.get(entity)?.keys() ?? [])), valor, {
        maxKeys: 12,
      }),
    });
  const item = fc
    .constantFrom(...Object.keys(TABELAS), 'agenda_config', 'rota_config', 'orcamento_aprovacao_manual')
    .chain(mudancaDe)
    // Deleting or blocking her own account would rightly end Marina's session.
    .filter(({ entity, operation }) => entity !== 'usuarios' || operation !== 'delete');
  const [marina = {}] = servico.armazem.listar(1, 'usuarios').filter(({ email }) => email === MARINA);
  const tudoBem = async (itens: unknown[]) => {
    expect(await enviar(...itens)).toMatchObject({ status: 200 });
    servico.armazem.gravar(1, 'usuarios', marina);
    expect(await puxar()).toMatchObject({ status: 200 });
  };
  await fc.assert(fc.asyncProperty(fc.array(item, { minLength: 1, maxLength: 9 }), tudoBem), { numRuns: 60 });
});

it.each(['cargos', 'tecnicos', 'equipes', 'equipe_membros'])('lets only managers change %s', async (tabela) => {
  const mudancas = ['create', 'update', 'delete'].map((operacao) =>
    mudanca(tabela, -1, operacao, { id: 1, nome: 'X' }),
  );
  expect(await (await telefone('cicero@demo.com.br')).mudar(...mudancas)).toMatchObject({
    synced: [],
    erros: { length: 3 },
  });
  expect(await (await telefone(HELENA)).mudar(...mudancas)).toMatchObject({ synced: [1, 2, 3] });
});

it('makes nobody an operator of the platform at his own request', async () => {
  const { mudar } = await telefone(MARINA);
  await mudar(mudanca('usuarios', 1, 'update', { id: 1, cargo: 'Dona', acesso_plataforma: 'admin' }));
  const usuario = servico.armazem.ler(1, 'usuarios', 1);
  expect([usuario?.cargo, usuario?.acesso_plataforma]).toEqual(['Dona', undefined]);
});

it('gives a new company nothing of one whose last account was deleted', async () => {
  const fundar = (email: string) => criarEmpresa(servico.armazem, { nome: 'Ana', email, senha: SENHA_DEMO }, {}, {});
  const { id, email } = fundar('ana@exemplo.com');
  const ultimas = [mudanca('clientes', -1, 'create', { nome: 'Iara' }), mudanca('usuarios', id, 'delete', { id })];
  expect(await (await telefone(email)).mudar(...ultimas)).toMatchObject({ synced: [1, 2] });
  const seguinte = await telefone(fundar('bia@exemplo.com').email);
  expect((await seguinte.puxar()).clientes).toEqual([]);
});
