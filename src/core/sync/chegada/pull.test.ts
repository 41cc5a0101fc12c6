import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone, type Telefone } from '@tests/node/telefone';
import { beforeEach, expect, test, vi } from 'vitest';
import { configSet } from '@/core/db/config';
import { PRIMEIRO_ID_DAQUI } from '@/core/db/ids';

let servico: Servico;
let t: Telefone;
beforeEach(async () => {
  servico = await abrirServico();
  t = await ligarTelefone(servico.endereco);
});

/** The next pull gets this answer. */
async function receber(corpo: Record<string, unknown>) {
  servico.falhas.preparar({ caminho: '/sync', tipo: 'recusar', status: 200, corpo });
  await t.pull(true);
}

test('a record finds its row by the id that the service gave, and a free one where that is taken', async () => {
  await t.inserir(t.bd, 'clientes', { id: 17, server_id: 5, nome: 'Ana' });
  await t.inserir(t.bd, 'clientes', { id: 18, nome: 'Antiga' });
  await t.inserir(t.bd, 'clientes', { id: -3, server_id: 19, nome: 'Feita aqui' });
  await t.inserir(t.bd, 'clientes', { id: -4, server_id: 20, nome: 'Em edição', _dirty: 1 });
  await t.inserir(t.bd, 'os', { id: 7, server_id: 70 });
  const nomes = ['Bia', 'Caio', 'Dora', 'Eva'];
  await receber({
    clientes: [...nomes.map((nome, i) => ({ id: 17 + i, nome })), null, { id: 0 }, { nome: 'Sem id' }],
    os: [{ id: 7, titulo: 'Alarme', cliente_id: 17, coluna_nova: 1 }],
    os_notas: [
      { id: 1, os_id: 7, texto: 'Nota' },
      { id: 2, os_id: 99, texto: 'De outra OS' },
    ],
  });
  expect(await t.ler('SELECT id, server_id, nome FROM clientes ORDER BY server_id')).toEqual([
    { id: 17, server_id: 5, nome: 'Ana' },
    { id: -5, server_id: 17, nome: 'Bia' },
    { id: 18, server_id: 18, nome: 'Caio' },
    { id: -3, server_id: 19, nome: 'Dora' },
    { id: -4, server_id: 20, nome: 'Em edição' },
  ]);
  expect(await t.ler('SELECT id, server_id, cliente_id FROM os WHERE server_id = 7')).toEqual([
    { id: PRIMEIRO_ID_DAQUI, server_id: 7, cliente_id: -5 },
  ]);
  expect(await t.ler('SELECT os_id, texto FROM os_notas')).toEqual([{ os_id: PRIMEIRO_ID_DAQUI, texto: 'Nota' }]);
});

test('a deletion finds its row in the same way', async () => {
  const linhas = [{ id: 17, server_id: 5 }, { id: 18 }, { id: -3, server_id: 17 }, { id: 19, _dirty: 1 }];
  const tabelas = ['clientes', 'os', 'projetos_2d'];
  for (const tabela of tabelas) for (const linha of linhas) await t.inserir(t.bd, tabela, linha);
  const excluidos = [17, 18, 19];
  await receber({ clientes_excluidos: excluidos, os_excluidas_ids: excluidos, projetos_2d_excluidos: excluidos });
  for (const tabela of tabelas)
    expect(await t.ler(`SELECT id FROM ${tabela} WHERE _deleted = 0 ORDER BY id`), tabela).toEqual([
      { id: 17 },
      { id: 19 },
    ]);
});

test('a key that a record lacks leaves its column alone, and a client’s confirmation survives', async () => {
  const visita = { id: 4, origem_tipo: 'manual', titulo: 'Revisão', data: '2030-01-02', status: 'agendada' };
  await receber({ agenda_visitas: [{ ...visita, cliente_nome: 'Ana' }] });
  const confirmada = { status: 'confirmada', confirmado_cliente_em: '2030-01-01T10:00:00Z' };
  await receber({ agenda_visitas: [{ ...visita, ...confirmada, data: '2030-01-03' }] });
  expect(await t.ler('SELECT data, cliente_nome, status, confirmado_cliente_em FROM agenda_visitas')).toEqual([
    { data: '2030-01-03', cliente_nome: 'Ana', ...confirmada },
  ]);
});

test('an appointment that the service sends without a title stands in its day, and follows its changes', async () => {
  const dia = { data: '2030-01-02', origem_tipo: 'os' };
  await receber({
    agenda_visitas: [
      { id: 4, ...dia },
      { id: 5, titulo: null, ...dia },
      { id: 6, titulo: 'Revisão', ...dia },
    ],
    agenda_compromissos: [{ id: 7, titulo: null, data: dia.data }],
  });
  await receber({ agenda_visitas: [5, 6].map((id) => ({ id, titulo: null, ...dia, data: '2030-01-03' })) });
  await receber({ agenda_visitas: [{ id: 6, titulo: 'Revisão', ...dia }] });
  await receber({ agenda_visitas: [{ id: 6, ...dia, data: '2030-01-04' }] });
  expect(await t.ler('SELECT id, titulo, data FROM agenda_visitas ORDER BY id')).toEqual([
    { id: 4, titulo: 'Atendimento', data: '2030-01-02' },
    { id: 5, titulo: 'Atendimento', data: '2030-01-03' },
    { id: 6, titulo: 'Revisão', data: '2030-01-04' },
  ]);
  expect(await t.ler('SELECT titulo, data FROM agenda_compromissos')).toEqual([{ titulo: '', data: '2030-01-02' }]);
});

test.each([
  ['agenda_compromissos', 'tipo', 'outro', { titulo: 'Ligar', data: '2030-01-02' }],
  ['agenda_visitas', 'origem_tipo', '', { titulo: 'Revisão', data: '2030-01-02' }],
  ['equipamentos_instalados', 'modelo', 'Equipamento', { id_cliente: 1, fabricante: 'Intelbras' }],
  ['os_pendencias', 'descricao', 'Pendência', { os_id: 1, motivo: 'material' }],
])('a record of %s is there though the service left out its %s', async (tabela, coluna, valor, dados) => {
  const ausente = { id: 901, ...dados };
  await receber({
    clientes: [{ id: 1, nome: 'Ana' }],
    os: [{ id: 1 }],
    [tabela]: [ausente, { ...ausente, id: 902, [coluna]: null }],
  });
  expect(await t.ler(`SELECT ${coluna} AS valor FROM ${tabela}`)).toEqual([{ valor }, { valor }]);
});

test('a known record that tells nothing but its id stops no pull', async () => {
  const cargo = { id: 5, nome: 'Técnico' };
  await receber({ cargos: [cargo] });
  await receber({ cargos: [{ id: 5 }], pipeline_colunas: [{ id: 1, nome: 'Novos' }] });
  expect(await t.ler('SELECT id, nome FROM cargos UNION ALL SELECT id, nome FROM pipeline_colunas')).toEqual([
    cargo,
    { id: 1, nome: 'Novos' },
  ]);
});

test('an installed equipment that waits here takes that its model is gone at the service', async () => {
  const antes = { modelo: 'Dome', observacoes: '' };
  const ficha = { id: 9, id_cliente: 1, modelo: 'Dome', observacoes: 'Trocar a fonte' };
  await t.inserir(t.bd, 'equipamentos_instalados', { ...ficha, antes, _dirty: 1 });
  await receber({ equipamentos_instalados: [{ ...ficha, modelo: null, observacoes: null }] });
  expect(await t.ler('SELECT modelo, observacoes FROM equipamentos_instalados')).toEqual([
    { modelo: 'Equipamento', observacoes: 'Trocar a fonte' },
  ]);
});

test('a kit that lost its last line loses it here too', async () => {
  await t.pull();
  const linhas = () => t.ler('SELECT 1 FROM kit_itens WHERE kit_id = 1');
  expect(await linhas()).not.toEqual([]);
  for (const { id } of servico.armazem.filhos(1, 'kit_itens', [1])) servico.armazem.excluir(1, 'kit_itens', id);
  await t.pull();
  expect(await linhas()).toEqual([]);
});

test('what the service has never named is not missing there', async () => {
  const tabelas = ['os_notas', 'os', 'kits', 'empresa_clausulas'];
  await t.inserir(t.bd, 'os', { id: 1, server_id: 1 });
  await t.criar('os_notas', { os_id: 1, texto: 'Ainda não enviada' });
  for (const tabela of tabelas.slice(1)) await t.inserir(t.bd, tabela, {}); // their creations were given up
  const nenhum = { os_notas: [], kits: [], empresa_clausulas: [], ids_vigentes: { os: [] } };
  await receber({ os: [{ id: 1 }], os_fotos_completas_os_ids: [1], ...nenhum });
  const contar = tabelas.map((tabela) => `SELECT count(*) AS n FROM ${tabela}`);
  expect(await t.ler(contar.join(' UNION ALL '))).toEqual([1, 2, 1, 1].map((n) => ({ n })));
});

test('the lines of a receipt keep their order and find room beside those of an older app', async () => {
  for (const id of [1, 2]) await t.inserir(t.bd, 'recibos', { id, server_id: id });
  await t.inserir(t.bd, 'recibo_pagamentos', { id: 5, recibo_id: 1, valor: 1 });
  for (const valor of [2, 3]) await t.inserir(t.bd, 'recibo_pagamentos', { recibo_id: 1, valor });
  await receber({ recibo_pagamentos: [5, 4].map((id) => ({ id, recibo_id: 2, valor: 10 * id })) });
  expect(await t.ler('SELECT recibo_id AS de, valor FROM recibo_pagamentos ORDER BY recibo_id, id')).toEqual([
    ...[1, 2, 3].map((valor) => ({ de: 1, valor })),
    ...[50, 40].map((valor) => ({ de: 2, valor })),
  ]);
});

test('a clause that waits here stands once when a colleague has saved it from the quote’s own text', async () => {
  const clausula = { orcamento_id: 1, titulo: 'Prazo', texto: '30 dias' };
  const antiga = { id: 7, orcamento_id: 1, titulo: 'Foro', texto: 'Contagem' };
  await receber({ orcamentos: [{ id: 1 }] });
  for (const { titulo, texto } of [clausula, antiga]) {
    const id = await t.inserir(t.bd, 'orcamento_clausulas', { orcamento_id: 1, titulo, texto, _dirty: 1 });
    await t.enqueueSync(t.bd, 'orcamento_clausulas', id, 'create', clausula);
  }
  // This one was deleted here and made anew: it is not the one that waits.
  await t.enqueueSync(t.bd, 'orcamento_clausulas', 7, 'delete', { id: 7 });
  await receber({ orcamento_clausulas: [{ ...clausula, id: 8 }, antiga] });
  expect(await t.ler('SELECT titulo, server_id, _dirty FROM orcamento_clausulas ORDER BY titulo')).toEqual([
    { titulo: 'Foro', server_id: null, _dirty: 1 },
    { titulo: 'Prazo', server_id: 8, _dirty: 0 },
  ]);
  expect(await t.ler('SELECT operacao FROM sync_queue')).toEqual([{ operacao: 'create' }, { operacao: 'delete' }]);
});

test('lines of which one cannot be stored take nothing away', async () => {
  const linha = { nome: 'Cabo', quantidade: 1 };
  for (const id of [1, 2, 3]) {
    await t.inserir(t.bd, 'pedidos_compra', { id, server_id: id });
    await t.inserir(t.bd, 'pedido_compra_itens', { ...linha, id_pedido: id });
  }
  const nova = { ...linha, nome: 'Fita' };
  const recebidas = [
    { ...nova, id: 11, id_pedido: 1 },
    { ...nova, id: 12, id_pedido: 1, nome: null },
    { ...nova, id: 13, id_pedido: 2 },
  ];
  await receber({ pedido_compra_itens: [...recebidas, null] });
  await receber({ pedidos_compra: [{ id: 3 }], pedido_compra_itens: null });
  expect(await t.ler('SELECT id_pedido AS de, nome FROM pedido_compra_itens ORDER BY id_pedido')).toEqual([
    { de: 1, nome: 'Cabo' },
    { de: 2, nome: 'Fita' },
    { de: 3, nome: 'Cabo' },
  ]);
});

test('drawings, cash entries and settings of quotes keep what is newer here', async () => {
  for (const id of [1, 2]) await t.inserir(t.bd, 'projetos_2d', { id, server_id: id, nome: 'Daqui', revisao: 3 });
  for (const id of [5, 6]) {
    const lancamento = { id, server_id: id, descricao: 'Café', data: '2030-01-02', _dirty: id === 6 };
    await t.inserir(t.bd, 'lancamentos', lancamento);
  }
  for (const id of [8, 9]) await t.inserir(t.bd, 'orcamentos', { id: -id, server_id: id, _dirty: 1 });
  await t.bd.runAsync("INSERT INTO orcamento_config (orcamento_id, valor, _dirty) VALUES (-9, '{}', 1)");
  await receber({
    projetos_2d: [1, 2].map((id) => ({ id, nome: 'De lá', revisao: id + 1, id_cliente: 77 })),
    lancamentos: [5, 6, 7].map((id) => ({ id, deleted_at: '2030-01-03T00:00:00Z' })),
    orcamento_config: [8, 9].map((orcamento_id) => ({ orcamento_id, mostrar_fotos: true })),
  });
  expect(await t.ler('SELECT nome, id_cliente, id_cliente_remoto AS la FROM projetos_2d ORDER BY id')).toEqual([
    { nome: 'Daqui', id_cliente: null, la: null },
    { nome: 'De lá', id_cliente: null, la: 77 },
  ]);
  expect(await t.ler('SELECT id, _deleted FROM lancamentos ORDER BY id')).toEqual([
    { id: 5, _deleted: 1 },
    { id: 6, _deleted: 0 },
  ]);
  expect(await t.ler('SELECT orcamento_id, valor FROM orcamento_config ORDER BY 1')).toEqual([
    { orcamento_id: -9, valor: '{}' },
    { orcamento_id: -8, valor: '{"mostrar_fotos":true}' },
  ]);
});

test('what was read here stays read; news from before this phone do not count as unread', async () => {
  const aviso = (id: number) => ({ id, tipo: 'os', titulo: 'Aviso', corpo: '', lida: false });
  await receber({ notificacoes: [aviso(1), aviso(2), aviso(-1)] });
  await t.bd.runAsync('UPDATE notificacoes SET lida = 1 WHERE id = 1');
  await receber({ notificacoes: [aviso(1), aviso(2), aviso(-1), aviso(-2)] });
  const lidas = await t.ler<{ id: number }>('SELECT id FROM notificacoes WHERE lida = 1 ORDER BY id');
  expect(lidas.map(({ id }) => id)).toEqual([-1, 1]);
});

test('lost rights take their records along, regained ones bring all of them back', async () => {
  const contar = async () => (await t.ler<{ n: number }>('SELECT count(*) AS n FROM orcamentos'))[0]?.n;
  t = await ligarTelefone(servico.endereco, 'rafael@demo.com.br');
  await t.pull();
  const antes = await contar();
  expect(antes).toBeGreaterThan(0);
  await receber({ minhas_permissoes: ['clientes'], sou_proprietario: false, last_sync: new Date().toISOString() });
  expect(await contar()).toBe(0);
  const { preencherGanchos } = await import('@/core/sync/ganchos');
  const parar = async () => {
    preencherGanchos({ aplicarOrdemPull: async () => {} });
    throw new Error('O aparelho desligou.');
  };
  preencherGanchos({ aplicarOrdemPull: parar });
  await expect(t.pull()).rejects.toThrow('desligou');
  await t.pull();
  expect(await contar()).toBe(antes);
});

test.each([
  ['may use another module', `permissoes = replace(permissoes, '"os",', '')`, 'os', 'id'],
  ['sees everybody’s work', `escopos = '{"os":"own"}'`, 'os', 'id'],
  ['may see prices', 'ver_valores = 0', 'catalogo', 'preco'],
])('who %s gets what has not changed since, too', async (_quem, antes, tabela, coluna) => {
  t = await ligarTelefone(servico.endereco, 'helena@demo.com.br');
  const contar = () => t.ler(`SELECT count(${coluna}) AS n FROM ${tabela}`);
  await t.pull();
  const tudo = await contar();
  await t.bd.execAsync(`UPDATE meu_acesso SET ${antes}; UPDATE catalogo SET preco = NULL; DELETE FROM os`);
  expect(await contar()).not.toEqual(tudo);
  await t.pull();
  expect(await contar()).toEqual(tudo);
});

test.each([
  ['quote', 'orcamentos', 'orcamento_fotos', { orcamento_id: 91 }],
  ['project', 'projetos_2d', 'projeto_equip_fotos', { projeto_id: 91, equip_uid: 'e1' }],
])('a %s of which a photo waits stays with a user who lost the right to it', async (_o_que, tabela, fotos, ligacao) => {
  for (const id of [90, 91]) await t.inserir(t.bd, tabela, { id, server_id: id });
  await t.inserir(t.bd, fotos, { ...ligacao, uri: 'file:///foto.jpg', _dirty: 1 });
  await receber({ minhas_permissoes: ['clientes'], sou_proprietario: false });
  expect(await t.ler(`SELECT id FROM ${tabela}`)).toEqual([{ id: 91 }]);
});

test('orders out of reach go once their photos are sent, also if the phone’s clock was years ahead', async () => {
  await t.pull();
  for (const id of [998, 999]) await t.inserir(t.bd, 'os', { id, server_id: id });
  await t.inserir(t.bd, 'os_fotos', { os_id: 998, uri: 'file:///foto.jpg', _dirty: 1 });
  await configSet(t.bd, 'vigentes_em', String(Date.now() + 1e11));
  await t.pull();
  expect(await t.ler('SELECT id FROM os WHERE id > 900')).toEqual([{ id: 998 }]);

  const { ganchos } = await import('@/core/sync/ganchos');
  const apagar = vi.spyOn(ganchos, 'limparCopiaFoto');
  await receber({ os_excluidas_ids: [998] });
  expect(await t.ler('SELECT id FROM os_fotos WHERE os_id = 998')).toEqual([]);
  expect(apagar).toHaveBeenCalledWith('file:///foto.jpg');
});

test('parts of an order that an older app left behind go, but nothing that waits to be sent', async () => {
  await t.inserir(t.bd, 'os', { id: 7, server_id: 7 });
  const notas = [{ id: 1 }, { id: 40, server_id: 90 }, { id: 12, server_id: 90 }, { id: 2, _dirty: 1 }];
  for (const nota of notas) await t.inserir(t.bd, 'os_notas', { os_id: 7, ...nota });
  await receber({ os: [] });
  expect(await t.ler('SELECT id FROM os_notas ORDER BY id')).toEqual([{ id: 2 }, { id: 12 }]);
});

test('layouts of documents are kept, but for one with a change that still waits', async () => {
  await t.enqueueSync(t.bd, 'pdf_layout_config', 0, 'update', { salvar_como_modelo: true });
  const ruins = { 0: {}, '-3': {}, '1.5': {}, abc: {}, 8: [] };
  await receber({ pdf_layout: { global: { cor: 'azul' }, overrides: { '007': { cor: 'verde' }, ...ruins } } });
  const guardados = await t.ler("SELECT chave, valor FROM app_config WHERE chave LIKE 'pdf_layout%'");
  const valor = '{"config":{"cor":"verde"},"hasOverride":true,"salvarComoModelo":false}';
  expect(guardados).toEqual([{ chave: 'pdf_layout_config_7', valor }]);
});

test('a wish for everything that comes up during the first pull is not forgotten', async () => {
  const [{ preencherGanchos }, { pedirTudo }] = [
    await import('@/core/sync/ganchos'),
    await import('@/core/sync/espera/falhas'),
  ];
  preencherGanchos({
    async aplicarOrdemPull() {
      await t.bd.runAsync('DELETE FROM orcamento_itens WHERE id = 1');
      await pedirTudo(t.bd);
    },
  });
  await t.pull();
  preencherGanchos({ aplicarOrdemPull: async () => {} });
  await t.pull();
  expect(await t.ler('SELECT id FROM orcamento_itens WHERE id = 1')).toHaveLength(1);
});

test('a quote whose edit is given up during a pull comes whole with the next one', async () => {
  await t.pull();
  const total = () => t.ler('SELECT total FROM orcamentos WHERE id = 1');
  const antes = await total();
  await t.mudar('orcamentos', 1, { total: -1 });
  const [{ id = 0 } = {}] = await t.ler<{ id: number }>('SELECT id FROM sync_queue');
  const { preencherGanchos } = await import('@/core/sync/ganchos');
  preencherGanchos({ aplicarOrdemPull: () => t.descartarFalhaPermanente(t.bd, id) });
  await t.pull();
  preencherGanchos({ aplicarOrdemPull: async () => {} });
  await t.pull();
  expect(await total()).toEqual(antes);
});

test('reminders are booked anew also after a pull that brought nothing', async () => {
  const { ganchos } = await import('@/core/sync/ganchos');
  const lembrar = vi.spyOn(ganchos, 'reprogramarLembretesVisitas');
  servico.falhas.preparar({ caminho: '/sync', tipo: 'cair' });
  await expect(t.pull()).rejects.toThrow();
  expect(lembrar).toHaveBeenCalledOnce();
});

test.each(['aplicarAtendimentoPull', 'cacheImagemLocalDetalhe'])(
  'signing out in the middle of a pull leaves nothing of the account (%s)',
  async (momento) => {
    const { preencherGanchos } = await import('@/core/sync/ganchos');
    let saida: Promise<unknown> | undefined;
    preencherGanchos({
      async [momento]() {
        expect(await t.ler('SELECT id FROM clientes')).not.toEqual([]);
        saida ??= t.encerrarSessao({ apagarDados: true, avisarServidor: false });
      },
    });
    await expect(t.pull()).rejects.toThrow();
    await saida;
    for (const tabela of ['clientes', 'catalogo', 'os', 'orcamentos', 'app_config'])
      expect(await t.ler(`SELECT * FROM ${tabela}`), tabela).toEqual([]);
  },
);

const SEM_LISTAS = { last_sync: '2030-01-01T00:00:00Z', clientes: null };
const NENHUMA = ['{"clientes":[{"id":1,"nome":"An', '', [], {}, { ok: false, erros: {} }, SEM_LISTAS];
test.each(NENHUMA.map((corpo) => [corpo]))('a first answer like %j counts as none', async (corpo) => {
  servico.falhas.preparar({ caminho: '/sync', tipo: 'recusar', status: 200, corpo });
  await expect(t.pull()).rejects.toThrow('não respondeu');
  expect(t.estado().syncEstado).toMatchObject({ baixando: false, semConexao: true });
  await t.pull();
  expect(await t.ler('SELECT id FROM clientes')).not.toEqual([]);
});

test('who waits for a fresh pull shares it with others', async () => {
  const pedidos: string[] = [];
  t = await ligarTelefone(servico.endereco, undefined, undefined, (pedido, opcoes) => {
    pedidos.push(new URL(pedido instanceof Request ? pedido.url : pedido).pathname);
    return fetch(pedido, opcoes);
  });
  await Promise.all([t.pull(), t.pull(), t.pull(true), t.pull(true)]);
  expect(pedidos.filter((caminho) => caminho.endsWith('/sync'))).toHaveLength(2);
});
