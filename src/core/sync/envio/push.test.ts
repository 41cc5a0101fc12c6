import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone, type Telefone } from '@tests/node/telefone';
import { beforeEach, expect, test, vi } from 'vitest';
import { configGet } from '@/core/db/config';
import { reenviarFalha, segurarAlteracao } from '@/core/sync/espera/falhas';

let servico: Servico;
let t: Telefone;
let semSinal: boolean;
/** The line is too slow for longer requests. */
let cabem: number;
/** Done while an answer is on its way. */
let durante: ((caminho: string) => Promise<unknown>) | undefined;
beforeEach(async () => {
  semSinal = false;
  cabem = Number.POSITIVE_INFINITY;
  durante = undefined;
  servico = await abrirServico();
  t = await ligarTelefone(servico.endereco, undefined, undefined, async (pedido, opcoes) => {
    if (semSinal) throw new TypeError('fetch failed');
    if (pedido instanceof Request && (await pedido.clone().text()).length > cabem)
      throw Object.assign(new Error('timeout'), { code: 'ECONNABORTED' });
    const resposta = await fetch(pedido, opcoes);
    await durante?.(pedido instanceof Request ? pedido.url : String(pedido));
    return resposta;
  });
});

const fila = () => t.ler('SELECT entidade, operacao, falha_permanente, erro_msg FROM sync_queue ORDER BY id');
const primeiraDaFila = async () => Number((await t.ler('SELECT min(id) AS id FROM sync_queue'))[0]?.id);

test('a deletion that the service refuses is undone, and the user learns why', async () => {
  await t.pull();
  const [aprovado = { id: 0 }] = await t.ler<{ id: number }>("SELECT id FROM orcamentos WHERE status = 'aprovado'");
  await t.bd.transacao(async (tx) => {
    await t.atualizar(tx, 'orcamentos', aprovado.id, { _deleted: 1, _dirty: 1 });
    await t.enqueueSync(tx, 'orcamentos', aprovado.id, 'delete', { id: aprovado.id });
  });
  await t.fullSync();
  expect(await t.ler(`SELECT _deleted FROM orcamentos WHERE id = ${aprovado.id}`)).toEqual([{ _deleted: 0 }]);
  expect(await fila()).toMatchObject([{ falha_permanente: 1, erro_msg: expect.stringContaining('está aprovado') }]);
});

test('an account that is gone there already counts as deleted', async () => {
  await t.enqueueSync(t.bd, 'contas_bancarias', 7, 'delete', { id: 7 });
  servico.falhas.preparar({ caminho: '/contas-bancarias/7', tipo: 'recusar', status: 404, corpo: {} });
  await t.push();
  expect(await fila()).toEqual([]);
});

test('what was sent on its own and may have arrived cannot be withdrawn as if it had not', async () => {
  const { desistirDeCriacaoPendente } = await import('@/core/sync/espera/falhas');
  const ids = [await t.criar('contas_bancarias', { apelido: 'Pix' }), await t.criar('projetos_2d', { nome: 'Planta' })];
  for (const caminho of ['/contas-bancarias', '/projetos']) servico.falhas.preparar({ caminho, tipo: 'perder' });
  const desistir = async () => {
    const [conta = 0, projeto = 0] = ids;
    return [
      await desistirDeCriacaoPendente(t.bd, 'contas_bancarias', conta),
      await desistirDeCriacaoPendente(t.bd, 'projetos_2d', projeto),
    ];
  };
  await t.fullSync();
  expect(await desistir()).toEqual(['enviado', 'enviado']);
  expect(await configGet(t.bd, 'last_sync')).not.toBeNull();
  for (const caminho of ['/contas-bancarias', '/projetos'])
    servico.falhas.preparar({ caminho, tipo: 'recusar', status: 422, corpo: { erro: 'Cheio' } });
  await t.push();
  expect(await desistir()).toEqual(['cancelado', 'cancelado']);
});

test('without signal a project only waits; five refusals set it aside', async () => {
  const projeto = { nome: 'Planta', dados: '{"v":1}', status: 'rascunho' };
  const id = await t.criar('projetos_2d', projeto);
  semSinal = true;
  for (let vez = 0; vez < 10; vez++) await t.push().catch(() => undefined);
  expect(await fila()).toMatchObject([{ entidade: 'projetos_2d', falha_permanente: 0 }]);
  semSinal = false;
  servico.falhas.preparar({
    caminho: '/projetos',
    tipo: 'recusar',
    status: 200,
    corpo: { ok: false, erro: 'Cheio' },
    vezes: 5,
  });
  for (let vez = 0; vez < 5; vez++) await t.push();
  expect(await fila()).toMatchObject([{ falha_permanente: 1, erro_msg: 'Cheio' }]);
  expect(await t.ler(`SELECT server_id FROM projetos_2d WHERE id = ${id}`)).toEqual([{ server_id: null }]);
});

test('a change never overtakes an earlier one of its record', async () => {
  const conta = await t.criar('contas_bancarias', { apelido: 'Pix' });
  const pedido = await t.criar('pedidos_compra', {}, { itens: [{ descricao: 'Cabo' }], enviar_para_aprovacao: true });
  await t.push();
  const [{ id = 0 } = {}] = await t.ler<{ id: number }>("SELECT id FROM contas_bancarias WHERE apelido = 'Pix'");
  expect(id).not.toBe(conta);
  for (const apelido of ['Antiga', 'Nova']) await t.mudar('contas_bancarias', id, { apelido });
  for (const dados of [
    { acao: 'aprovar', fornecedor: 'Casa do Fio' },
    { acao: 'status', status: 'enviado' },
  ])
    await t.enqueueSync(t.bd, 'pedidos_compra', pedido, 'update', dados);
  for (const caminho of ['/contas-bancarias', '/aprovar'])
    servico.falhas.preparar({ caminho, tipo: 'recusar', status: 503, corpo: {} });
  for (let vez = 0; vez < 2; vez++) await t.push();
  expect(await fila()).toEqual([]);
  expect(servico.armazem.ler(1, 'contas_bancarias', id)).toMatchObject({ apelido: 'Nova' });
  expect(servico.armazem.listar(1, 'pedidos_compra').at(-1)).toMatchObject({ status: 'enviado' });
});

test('what the user held back does not undo what was changed and sent since', async () => {
  await t.pull();
  const [{ id = 0 } = {}] = await t.ler<{ id: number }>('SELECT id FROM orcamentos');
  for (const mudanca of [{ anotacoes: 'Antiga', referencia: 'Portaria' }, { anotacoes: 'Nova' }])
    await t.mudar('orcamentos', id, mudanca);
  const [{ id: antiga = 0 } = {}] = await t.ler<{ id: number }>('SELECT min(id) AS id FROM sync_queue');
  await segurarAlteracao(t.bd, antiga);
  await t.push();
  await reenviarFalha(t.bd, antiga);
  await t.fullSync();
  expect(await t.ler(`SELECT anotacoes, referencia FROM orcamentos WHERE id = ${id}`)).toEqual([
    { anotacoes: 'Nova', referencia: 'Portaria' },
  ]);
});

test('a change held back after its answer got lost hides nothing that a colleague changed', async () => {
  await t.pull();
  await t.mudar('clientes', 1, { email: 'ana@exemplo.com' });
  const [{ id = 0 } = {}] = await t.ler<{ id: number }>('SELECT id FROM sync_queue');
  servico.falhas.preparar({ caminho: '/push', tipo: 'perder', vezes: 2 });
  await t.push();
  await segurarAlteracao(t.bd, id);
  const cliente = { id: 1, ...servico.armazem.ler(1, 'clientes', 1), observacoes: 'Tocar o interfone' };
  servico.armazem.gravar(1, 'clientes', cliente);
  await t.pull();
  await reenviarFalha(t.bd, id);
  await t.fullSync();
  expect(await t.ler('SELECT email, observacoes FROM clientes WHERE id = 1')).toEqual([
    { email: 'ana@exemplo.com', observacoes: 'Tocar o interfone' },
  ]);
});

test('a long queue empties by itself, a hundred changes at a time', async () => {
  const clientes = () => servico.armazem.listar(1, 'clientes').length;
  const antes = clientes();
  for (let i = 0; i < 120; i++) await t.criar('clientes', { nome: `Cliente ${i}` });
  (await import('@/core/db/fila')).cancelarAutoPush();
  await t.push();
  expect(clientes()).toBe(antes + 100);
  await vi.waitFor(() => expect(clientes()).toBe(antes + 120), { timeout: 15_000 });
});

test('on a slow line long changes go in small parts', async () => {
  const clientes = () => servico.armazem.listar(1, 'clientes').length;
  const antes = clientes();
  for (let i = 0; i < 8; i++) await t.criar('clientes', { nome: `Cliente ${i}`, observacoes: 'Longa '.repeat(500) });
  cabem = 8000;
  for (let vez = 0; vez < 8; vez++) await t.push();
  expect(clientes()).toBe(antes + 8);
});

test('creations that an older app queued get a key, and keep it when they go again', async () => {
  await t.criar('clientes', { nome: 'Iara' });
  const movimento = { catalogo_id: 1, tipo: 'entrada', quantidade: 1, estoque_antes: 2 };
  await t.enqueueSync(t.bd, 'catalogo_movimentacoes', 9, 'create', movimento);
  const chaves = () =>
    t.ler("SELECT payload ->> 'sync_chave' AS chave, payload ->> 'legado_requer_revisao' AS revisar FROM sync_queue");
  semSinal = true;
  await t.push().catch(() => undefined);
  const primeiras = await chaves();
  expect(primeiras).toEqual([
    { chave: expect.stringMatching(/^cliente-legado-\d+-\w+$/), revisar: null },
    { chave: expect.stringMatching(/^catalogo-\d+-\w+$/), revisar: 1 },
  ]);
  await t.push().catch(() => undefined);
  expect(await chaves()).toEqual(primeiras);
});

test('what is made for a client who was given up tells why it cannot go', async () => {
  const cliente_id = await t.criar('clientes', { nome: 'Iara' });
  const [{ id = 0 } = {}] = await t.ler<{ id: number }>('SELECT id FROM sync_queue');
  await t.descartarFalhaPermanente(t.bd, id);
  await t.criar('os', { titulo: 'Alarme', cliente_id });
  await t.mudar('clientes', cliente_id, { nome: 'Iara Lopes' });
  await t.push();
  const motivo = expect.stringContaining('só existe neste aparelho');
  expect(await fila()).toMatchObject(['os', 'clientes'].map((entidade) => ({ entidade, erro_msg: motivo })));
});

test('a client who was given up can still be deleted from the phone', async () => {
  const id = await t.criar('clientes', { nome: 'Iara' });
  await t.descartarFalhaPermanente(t.bd, await primeiraDaFila());
  await t.atualizar(t.bd, 'clientes', id, { _deleted: 1, _dirty: 1 });
  await t.enqueueSync(t.bd, 'clientes', id, 'delete', { id_local: true });
  await t.push();
  expect(await fila()).toEqual([]);
  expect(await t.ler(`SELECT _deleted, _dirty FROM clientes WHERE id = ${id}`)).toEqual([{ _deleted: 1, _dirty: 0 }]);
});

test.each([
  ['first', 1],
  ['second', 2],
])(
  'the %s of two lists of a new quote’s lines, held back and sent later, undoes no edit of a line',
  async (_qual, lugar) => {
    const orcamento_id = await t.criar('orcamentos', { titulo: 'Portaria' });
    const item = await t.inserir(t.bd, 'orcamento_itens', { orcamento_id, descricao: 'Câmera', _dirty: 1 });
    const lista = { itens: [{ local_id: item, descricao: 'Câmera' }] };
    for (let vez = 0; vez < 2; vez++) await t.enqueueSync(t.bd, 'orcamentos', orcamento_id, 'update', lista);
    const segurada = (await primeiraDaFila()) + lugar;
    await segurarAlteracao(t.bd, segurada);
    await t.push();
    await t.mudar('orcamento_itens', item, { descricao: 'Câmera dome' });
    await t.push();
    await reenviarFalha(t.bd, segurada);
    await t.fullSync();
    expect(await fila()).toEqual([]);
    expect(servico.armazem.listar(1, 'orcamento_itens').at(-1)).toMatchObject({ descricao: 'Câmera dome' });
  },
);

test('a line whose answer got lost does not show twice, and a colleague’s line comes once it is answered', async () => {
  await t.pull();
  const linhas = async () =>
    (await t.ler<{ d: string }>('SELECT descricao AS d FROM orcamento_itens WHERE orcamento_id = 1')).map(({ d }) => d);
  const antes = await linhas();
  await t.criar('orcamento_itens', { orcamento_id: 1, descricao: 'Sirene' });
  servico.armazem.gravar(1, 'orcamento_itens', { orcamento_id: 1, descricao: 'Cabo' });
  servico.falhas.preparar({ caminho: '/push', tipo: 'perder', vezes: 2 });
  await t.fullSync();
  expect((await linhas()).filter((linha) => linha === 'Sirene')).toHaveLength(1);
  await t.fullSync();
  expect((await linhas()).sort()).toEqual([...antes, 'Cabo', 'Sirene'].sort());
});

test('what is given up of a quote leaves it, so that everybody sees the same one', async () => {
  await t.pull();
  const itens = () => t.ler('SELECT id FROM orcamento_itens WHERE orcamento_id = 1 ORDER BY id');
  const antes = await itens();
  const item = { orcamento_id: 1, descricao: 'Câmera' };
  await t.criar('orcamento_itens', item);
  const [{ id = 0 } = {}] = await t.ler<{ id: number }>('SELECT id FROM sync_queue');
  const erros = [{ queue_id: id, erro: 'Item inválido.' }];
  servico.falhas.preparar({ caminho: '/push', tipo: 'recusar', status: 200, corpo: { erros } });
  await t.fullSync();
  expect(await itens()).toHaveLength(antes.length + 1);
  await t.descartarFalhaPermanente(t.bd, id);
  await t.fullSync();
  expect(await itens()).toEqual(antes);
});

test('a quote’s photo deleted during its upload is deleted at the service too', async () => {
  await t.pull();
  t.memoria.arquivos.set('file:///foto.jpg', Buffer.from('foto'));
  await t.inserir(t.bd, 'orcamento_fotos', { orcamento_id: 1, uri: 'file:///foto.jpg', _dirty: 1 });
  durante = async (caminho) =>
    caminho.endsWith('/fotos/upload') && t.bd.runAsync("DELETE FROM orcamento_fotos WHERE uri = 'file:///foto.jpg'");
  const antes = servico.armazem.filhos(1, 'orcamento_fotos', [1]);
  await t.fullSync();
  expect(servico.armazem.filhos(1, 'orcamento_fotos', [1])).toEqual(antes);
  expect(await fila()).toEqual([]);
});

const ultimoProjeto = () => servico.armazem.listar(1, 'projetos_2d').at(-1)?.id ?? 0;

test('photos of a quote that a colleague deleted leave nothing waiting', async () => {
  await t.fullSync();
  t.memoria.arquivos.set('file:///foto.jpg', Buffer.from('foto'));
  await t.inserir(t.bd, 'orcamento_fotos', { orcamento_id: 1, uri: 'file:///foto.jpg', _dirty: 1 });
  servico.armazem.excluir(1, 'orcamentos', 1);
  await t.fullSync();
  expect(await t.getPendingCount()).toBe(0);
  expect(await t.haAlgoNaoEnviado()).toBe(false);
});

test('a drawing that two people changed becomes two projects, each there once', async () => {
  const projeto = { nome: 'Planta', dados: '{"v":1}', status: 'rascunho' };
  const id = await t.criar('projetos_2d', projeto);
  await t.fullSync();
  const la = ultimoProjeto();
  const daColega = servico.armazem.ler(1, 'projetos_2d', la);
  servico.armazem.gravar(1, 'projetos_2d', { ...daColega, nome: 'Planta nova', revisao: 2 });
  await t.mudar('projetos_2d', id, { dados: '{"v":2}' });
  durante = async (caminho) => caminho.endsWith(`/projetos/${la}`) && t.pull(); // it brings the new project already
  await t.fullSync();
  expect(await t.ler(`SELECT server_id, nome FROM projetos_2d WHERE server_id >= ${la} ORDER BY server_id`)).toEqual([
    { server_id: la, nome: 'Planta nova' },
    { server_id: la + 1, nome: 'Planta (conflito)' },
  ]);
});

test.each([
  ['takes the form that the service gave it', undefined, { v: 1, equipamentos: [{}] }],
  ['gives way to what was drawn meanwhile', '{"v":2}', { v: 2 }],
])('a drawing that arrived, though its answer got lost and a pull passed it by, %s', async (_, desenhado, esperado) => {
  const id = await t.criar('projetos_2d', { nome: 'Planta', dados: '{"v":1}', status: 'rascunho' });
  await t.fullSync();
  const caminho = `/projetos/${ultimoProjeto()}`;
  const dados = '{"v":1,"equipamentos":[{"id_item_local":-77}]}';
  await t.mudar('projetos_2d', id, { dados, cliente_nome: 'De um cliente excluído' });
  servico.falhas.preparar({ caminho, metodo: 'POST', tipo: 'perder' });
  await t.push();
  await t.pull();
  durante = async (url) => {
    if (!desenhado || !url.endsWith(caminho)) return;
    durante = undefined;
    await t.mudar('projetos_2d', id, { dados: desenhado });
  };
  for (let vez = 0; vez < 2; vez++) await t.fullSync();
  const [aqui] = await t.ler(`SELECT json(dados) AS dados, cliente_nome FROM projetos_2d WHERE id = ${id}`);
  expect(aqui).toEqual({ dados: JSON.stringify(esperado), cliente_nome: null });
  expect(servico.armazem.listar(1, 'projetos_2d').at(-1)?.dados).toEqual(esperado);
});

test('a project that a colleague deleted while it was being drawn here is made anew', async () => {
  const id = await t.criar('projetos_2d', { nome: 'Planta', dados: '{"v":1}', status: 'rascunho' });
  await t.fullSync();
  const la = ultimoProjeto();
  servico.armazem.excluir(1, 'projetos_2d', la);
  await t.mudar('projetos_2d', id, { nome: 'Planta nova' });
  for (let vez = 0; vez < 2; vez++) await t.fullSync();
  expect(servico.armazem.listar(1, 'projetos_2d').slice(la - 1)).toMatchObject([{ id: la + 1, nome: 'Planta nova' }]);
  expect(await t.ler(`SELECT id, server_id, _dirty FROM projetos_2d WHERE server_id >= ${la}`)).toEqual([
    { id, server_id: la + 1, _dirty: 0 },
  ]);
  expect(await fila()).toEqual([]);
});

test('what is made after something was sent and deleted here is no repetition of it', async () => {
  await t.pull();
  t.memoria.arquivos.set('file:///foto.jpg', Buffer.from('foto'));
  const foto = { uri: 'file:///foto.jpg', _dirty: 1 };
  const fazer: Readonly<Record<string, () => Promise<unknown>>> = {
    contas_bancarias: () => t.criar('contas_bancarias', { apelido: 'Pix' }),
    pedidos_compra: () => t.criar('pedidos_compra', {}, { itens: [{ nome: 'Cabo' }] }),
    lancamentos: () => t.inserir(t.bd, 'lancamentos', { descricao: 'Café', data: '2030-01-02', _dirty: 1 }),
    orcamento_fotos: () => t.inserir(t.bd, 'orcamento_fotos', { ...foto, orcamento_id: 1 }),
    banco_fotos: () => t.inserir(t.bd, 'banco_fotos', foto),
  };
  const contar = () => Object.keys(fazer).map((tabela) => servico.armazem.listar(1, tabela).length);
  const antes = contar();
  for (let vez = 0; vez < 2; vez++) {
    for (const tabela of Object.keys(fazer)) {
      await t.bd.runAsync(`DELETE FROM ${tabela}`);
      await fazer[tabela]?.();
    }
    await t.push();
  }
  expect(contar()).toEqual(antes.map((total) => total + 2));
});

test('a photo that is too large for the line holds up no other', async () => {
  await t.pull();
  for (const [nome, bytes] of [
    ['Grande', 90_000],
    ['Pequena', 10],
  ] as const) {
    t.memoria.arquivos.set(`file:///${nome}.jpg`, Buffer.alloc(bytes, 'x'));
    await t.inserir(t.bd, 'banco_fotos', { nome, uri: `file:///${nome}.jpg`, _dirty: 1 });
  }
  cabem = 50_000;
  for (let vez = 0; vez < 2; vez++) await t.push();
  expect(servico.armazem.listar(1, 'banco_fotos').map(({ nome }) => nome)).toContain('Pequena');
});

test('a photo of the bank reaches its quote once, though every first answer is lost', async () => {
  await t.pull();
  t.memoria.arquivos.set('file:///foto.jpg', Buffer.from('foto'));
  const banco_local_id = await t.inserir(t.bd, 'banco_fotos', { nome: 'Rack', uri: 'file:///foto.jpg', _dirty: 1 });
  await t.inserir(t.bd, 'orcamento_fotos', { orcamento_id: 1, banco_local_id, uri: 'file:///foto.jpg', _dirty: 1 });
  const contar = () => [servico.armazem.listar(1, 'banco_fotos'), servico.armazem.filhos(1, 'orcamento_fotos', [1])];
  const antes = contar();
  for (const caminho of ['/banco-fotos', '/fotos/banco']) servico.falhas.preparar({ caminho, tipo: 'perder' });
  for (let vez = 0; vez < 5; vez++) await t.fullSync();
  expect(contar().map(({ length }) => length)).toEqual(antes.map(({ length }) => length + 1));
  const [, fotos = []] = contar();
  expect(
    await t.ler('SELECT server_id, enviada, _dirty FROM orcamento_fotos WHERE banco_local_id IS NOT NULL'),
  ).toEqual([{ server_id: fotos.at(-1)?.id, enviada: 1, _dirty: 0 }]);
  expect(await t.ler('SELECT id FROM orcamento_fotos WHERE orcamento_id = 1')).toHaveLength(fotos.length);
});

test('entries that have to wait do not hold up the others', async () => {
  const os = await t.criar('os', { titulo: 'Recusada', status: 'aberta' });
  await t.bd.runAsync('UPDATE sync_queue SET falha_permanente = 1');
  for (let i = 0; i < 60; i++) await t.criar('os_notas', { os_id: os, texto: `Nota ${i}` });
  await t.criar('clientes', { nome: 'Iara' });
  await t.push();
  expect(servico.armazem.listar(1, 'clientes').at(-1)).toMatchObject({ nome: 'Iara' });
  expect(await fila()).toHaveLength(61);
  expect(await t.ler('SELECT DISTINCT enviado, tentativas FROM sync_queue')).toEqual([{ enviado: 0, tentativas: 0 }]);
});

test('a refusal that is tried again each time is no reason to push on and on', async () => {
  for (const nome of ['Iara', 'Téo']) await t.criar('clientes', { nome });
  const erros = [{ queue_id: 1, erro: '[DEPENDENCIA_CLIENTE] Ainda não chegou.' }];
  servico.falhas.preparar({ caminho: '/push', tipo: 'recusar', status: 200, corpo: { erros }, vezes: 9 });
  await t.push();
  const timers = vi.spyOn(globalThis, 'setTimeout');
  await t.push();
  expect(timers.mock.calls.filter(([, ms]) => ms === 2500)).toEqual([]);
  timers.mockRestore();
});

test('a confirmation that cannot be stored does not keep the others from counting', async () => {
  for (const entidade of ['fornecedores', 'clientes']) await t.criar(entidade, { nome: 'Iara' });
  const local_id = await t.inserir(t.bd, 'orcamento_itens', { descricao: 'Câmera' });
  for (const tabela of ['fornecedores', 'orcamento_itens'])
    await t.bd.execAsync(
      `CREATE TRIGGER falha_${tabela} BEFORE UPDATE ON ${tabela} BEGIN SELECT RAISE(ABORT, 'falhou'); END`,
    );
  const id_map = [{ entity: 'orcamentos', filhos: [{ entity: 'orcamento_item_direto', local_id, real_id: 9 }] }];
  servico.falhas.preparar({ caminho: '/push', tipo: 'recusar', status: 200, corpo: { synced: [1, 2], id_map } });
  servico.falhas.preparar({ caminho: '/push', tipo: 'cair' });
  await t.push();
  expect(await fila()).toMatchObject([{ entidade: 'fornecedores' }]);
});

test('clients named by one answer take each their own name, also one that a pull had brought, and one that is gone', async () => {
  const ids: number[] = [];
  for (const nome of ['Iara', 'Téo', 'Noé', 'Zoé']) ids.push(await t.criar('clientes', { nome }));
  for (const cliente_id of ids) await t.criar('recibos', { cliente_id, valor: 9 });
  await t.inserir(t.bd, 'clientes', { id: 702, server_id: 702, nome: 'Téo' });
  await t.bd.runAsync("DELETE FROM clientes WHERE nome = 'Noé'");
  const id_map = ids.map((_, i) => ({ entity: 'clientes', temp_id: `clientes_${i + 1}`, real_id: 701 + i }));
  const corpo = { synced: [1, 2, 3, 4], id_map };
  servico.falhas.preparar({ caminho: '/push', tipo: 'recusar', status: 200, corpo });
  servico.falhas.preparar({ caminho: '/push', tipo: 'cair' });
  await t.push();
  expect(await t.ler('SELECT nome, server_id, _dirty FROM clientes WHERE server_id > 700 ORDER BY server_id')).toEqual([
    { nome: 'Iara', server_id: 701, _dirty: 0 },
    { nome: 'Téo', server_id: 702, _dirty: 0 },
    { nome: 'Zoé', server_id: 704, _dirty: 0 },
  ]);
  expect(await t.ler("SELECT payload ->> 'cliente_id' AS cliente FROM sync_queue ORDER BY id")).toEqual(
    [701, 702, 703, 704].map((cliente) => ({ cliente })),
  );
});

test('photos that fail again and again let the others pass, and no lack of signal counts against one', async () => {
  await t.pull();
  t.memoria.arquivos.set('file:///foto.jpg', Buffer.from('foto'));
  const foto = { uri: 'file:///foto.jpg', _dirty: 1 };
  for (let i = 0; i < 25; i++) await t.inserir(t.bd, 'orcamento_fotos', { ...foto, orcamento_id: 1 });
  await t.inserir(t.bd, 'orcamento_fotos', { ...foto, orcamento_id: 2 });
  await t.inserir(t.bd, 'catalogo_fotos_pendentes', { catalogo_id: 1, uri: foto.uri });
  servico.falhas.preparar({ caminho: '/orcamentos/1/', tipo: 'recusar', status: 404, corpo: {}, vezes: 99 });
  semSinal = true;
  for (let vez = 0; vez < 6; vez++) await t.push();
  semSinal = false;
  const antes = servico.armazem.filhos(1, 'orcamento_fotos', [2]).length;
  for (let vez = 0; vez < 2; vez++) await t.push();
  expect(servico.armazem.filhos(1, 'orcamento_fotos', [2])).toHaveLength(antes + 1);
  expect(await t.ler('SELECT id FROM catalogo_fotos_pendentes')).toEqual([]);
});

test('a purchase order waits for an item that the service has yet to learn of', async () => {
  const id_item_catalogo = await t.criar('catalogo', { descricao: 'Sensor', tipo: 'produto' });
  await t.criar('pedidos_compra', {}, { itens: [{ nome: 'Sensor', quantidade: 1, id_item_catalogo }] });
  for (let vez = 0; vez < 2; vez++) await t.push();
  const item = servico.armazem.listar(1, 'catalogo').at(-1);
  expect(servico.armazem.listar(1, 'pedido_compra_itens').at(-1)).toMatchObject({ id_item_catalogo: item?.id });
  expect(await fila()).toEqual([]);
});

test('a receipt that is gone does not hold up the others either', async () => {
  await t.enqueueSync(t.bd, 'recibos', 99, 'update', { id: 99 });
  await t.criar('clientes', { nome: 'Iara' });
  await t.push();
  expect(await fila()).toMatchObject([{ erro_msg: 'Recibo local não encontrado; operação preservada.' }]);
});

test.each([
  ['a page where an answer should be', '<!doctype html><title>Em manutenção</title>'],
  ['an answer that broke off', '{"ok":true,"id"'],
])('%s counts as none', async (_o_que, corpo) => {
  await t.pull();
  const antes = await configGet(t.bd, 'last_sync');
  await t.criar('contas_bancarias', { apelido: 'Pix' });
  await t.criar('clientes', { nome: 'Iara' });
  for (const caminho of ['/contas-bancarias', '/push', '/push', '/sync'])
    servico.falhas.preparar({ caminho, tipo: 'recusar', status: 200, corpo });
  await expect(t.fullSync()).rejects.toThrow();
  expect(await fila()).toHaveLength(2);
  expect(await configGet(t.bd, 'last_sync')).toBe(antes);
  expect(t.estado().syncEstado).toMatchObject({ semConexao: true });
});

test('an ended session stops the push and leaves the queue as it was', async () => {
  await t.criar('contas_bancarias', { banco_nome: 'Banco' });
  await t.criar('clientes', { nome: 'Iara' });
  const antes = await fila();
  servico.falhas.preparar({ caminho: '/contas-bancarias', tipo: 'recusar', status: 401, corpo: {}, vezes: 9 });
  await t.push().catch(() => undefined);
  expect(await fila()).toEqual(antes);
});
