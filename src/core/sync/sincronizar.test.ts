import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, expect, test, vi } from 'vitest';

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});

const noServico = (tabela: string) => servico.armazem.listar(1, tabela);

test('what was made offline reaches the service once, whole and tied together, though every first answer is lost', async () => {
  const t = await ligarTelefone(servico.endereco);
  await t.pull();
  const antes = Object.fromEntries(
    ['clientes', 'orcamentos', 'orcamento_pacotes', 'orcamento_itens', 'os', 'os_notas'].map((tabela) => [
      tabela,
      noServico(tabela).length,
    ]),
  );
  const cliente = await t.criar('clientes', { nome: 'Iara Lopes' });
  const orcamento = await t.criar('orcamentos', {
    numero: 'RASCUNHO-1',
    cliente_id: cliente,
    status: 'rascunho',
    total: 100,
  });
  const versao = await t.criar('orcamento_pacotes', { orcamento_id: orcamento, nome: 'Completa', ordem: 0 });
  const item = await t.criar(
    'orcamento_itens',
    { orcamento_id: orcamento, pacote_id: versao, descricao: 'Câmera', quantidade: 2, preco_unit: 50, total: 100 },
    { id_orcamento: orcamento, pacote_id: versao, descricao: 'Câmera', quantidade: 2, preco_unitario: 50, total: 100 },
  );
  const os = await t.criar('os', { numero: 'OS-LOCAL-1', titulo: 'Instalar', cliente_id: cliente, status: 'aberta' });
  const nota = await t.criar('os_notas', { os_id: os, texto: 'Levar escada', autor_nome: 'Marina' });
  await t.mudar('os_notas', nota, { texto: 'Levar escada alta' }, { id_filho_local: nota, texto: 'Levar escada alta' });

  for (let vez = 0; vez < 6; vez++) {
    if (vez % 2 === 0) servico.falhas.preparar({ caminho: '/push', tipo: 'perder', vezes: 2 });
    await t.fullSync().catch(() => undefined);
  }

  expect(await t.ler('SELECT * FROM sync_queue')).toEqual([]);
  expect(await t.haAlgoNaoEnviado()).toBe(false);
  for (const [tabela, total] of Object.entries(antes)) {
    expect(noServico(tabela), tabela).toHaveLength(total + 1);
    expect(await t.ler(`SELECT id FROM ${tabela}`), tabela).toHaveLength(total + 1);
  }
  const [clienteLa, orcamentoLa, versaoLa, itemLa, osLa, notaLa] = [
    'clientes',
    'orcamentos',
    'orcamento_pacotes',
    'orcamento_itens',
    'os',
    'os_notas',
  ].map((tabela) => noServico(tabela).at(-1));
  expect(orcamentoLa).toMatchObject({ cliente_id: clienteLa?.id });
  expect(versaoLa).toMatchObject({ orcamento_id: orcamentoLa?.id });
  expect(itemLa).toMatchObject({ orcamento_id: orcamentoLa?.id, pacote_id: versaoLa?.id });
  expect(osLa).toMatchObject({ cliente_id: clienteLa?.id });
  expect(notaLa).toMatchObject({ os_id: osLa?.id, texto: 'Levar escada alta' });
  expect(await t.ler(`SELECT server_id, orcamento_id, pacote_id FROM orcamento_itens WHERE id = ${item}`)).toEqual([
    { server_id: itemLa?.id, orcamento_id: orcamento, pacote_id: versao },
  ]);
  expect(await t.ler(`SELECT server_id, os_id FROM os_notas WHERE id = ${nota}`)).toEqual([
    { server_id: notaLa?.id, os_id: os },
  ]);
});

test('whatever the kind, a record made and changed without signal arrives once, though answers are lost', async () => {
  const t = await ligarTelefone(servico.endereco);
  await t.pull();
  const [{ id: catalogo_id = 0 } = {}] = await t.ler<{ id: number }>('SELECT id FROM catalogo');
  const [{ id: orcamento_id = 0 } = {}] = await t.ler<{ id: number }>('SELECT id FROM orcamentos');
  const cliente_id = await t.criar('clientes', { nome: 'Iara' });
  const kit_id = await t.criar('kits', { nome: 'Kit' });
  const membro_id = await t.criar('equipe_membros', { nome: 'Téo' });
  const categoria_id = await t.criar('catalogo_categorias', { nome: 'Sensores' });
  const os_id = await t.criar('os', { numero: 'L-1', titulo: 'Alarme', status: 'aberta', cliente_id });
  const dia = '2031-05-06';
  const registros: readonly (readonly [tabela: string, texto: string, mais: Record<string, unknown>])[] = [
    ['kit_itens', 'descricao', { kit_id, catalogo_id, quantidade: 2 }],
    ['equipe_disponibilidade', 'obs', { membro_id, data: dia }],
    ['catalogo_item_categoria', '', { catalogo_id, categoria_id }],
    ['fornecedores', 'nome', {}],
    ['agenda_dias_nao_uteis', 'descricao', { data: dia }],
    ['agenda_visitas', 'titulo', { origem_tipo: 'os', origem_os_local_id: os_id, data: dia }],
    ['agenda_compromissos', 'titulo', { data: dia, hora: '10:00', cliente_id, os_id }],
    ['os_apontamentos', 'obs', { os_id, inicio: `${dia}T08:00:00Z` }],
    ['os_tecnicos', 'funcao', { os_id, usuario_id: 2 }],
    ['garantias', 'observacoes', { cliente_id, id_os: os_id, data_inicio: dia }],
    ['contratos', 'titulo', { cliente_id }],
    ['empresa_clausulas', 'texto', { titulo: 'Prazo' }],
    ['condicoes_pagamento_favoritas', 'titulo', {}],
    ['pipeline_interacoes', 'descricao', { orcamento_id }],
    ['contas_bancarias', 'apelido', { banco_nome: 'Banco' }],
    ['projetos_2d', 'nome', { dados: '{"v":1}', status: 'rascunho', id_cliente: cliente_id }],
  ];
  const contar = () => registros.map(([tabela]) => noServico(tabela).length);
  const antes = contar();
  for (const [tabela, texto, mais] of registros) {
    const id = await t.criar(tabela, { ...mais, ...(texto && { [texto]: 'Antes' }) });
    if (texto) await t.mudar(tabela, id, { [texto]: 'Depois' });
  }

  for (let vez = 0; vez < 12; vez++) {
    if (vez % 2 === 0) servico.falhas.preparar({ caminho: '/', tipo: 'perder', vezes: 3 });
    await t.fullSync().catch(() => undefined);
  }

  expect(await t.ler('SELECT entidade, operacao, payload, erro_msg FROM sync_queue')).toEqual([]);
  expect(contar()).toEqual(antes.map((total) => total + 1));
  for (const [tabela, texto] of registros) {
    const la = noServico(tabela).at(-1);
    if (texto) expect(la, tabela).toMatchObject({ [texto]: 'Depois' });
    expect(await t.ler(`SELECT id FROM ${tabela}`), tabela).toHaveLength(noServico(tabela).length);
  }
  const osLa = noServico('os').at(-1);
  const clienteLa = noServico('clientes').at(-1);
  expect(noServico('agenda_visitas').at(-1)).toMatchObject({ origem_id: osLa?.id });
  expect(noServico('garantias').at(-1)).toMatchObject({ id_os: osLa?.id, cliente_id: clienteLa?.id });
  expect(noServico('projetos_2d').at(-1)).toMatchObject({ id_cliente: clienteLa?.id });
});

test('screens reload though sending failed, which is told afterwards; without an answer they do not', async () => {
  const t = await ligarTelefone(servico.endereco);
  const [{ ganchos, preencherGanchos }, { aoSincronizar }] = [await import('./ganchos'), await import('./eventos')];
  const { envios } = ganchos;
  const recarregar = vi.fn();
  const soltar = aoSincronizar(recarregar);
  const falhar = () => Promise.reject(new Error('Sem espaço.'));
  preencherGanchos({ envios: () => ({ ...envios(), antesDosLotes: [falhar] }) });
  await expect(t.fullSync()).rejects.toThrow('Sem espaço.');
  expect(recarregar).toHaveBeenCalledOnce();
  servico.falhas.preparar({ caminho: '/sync', tipo: 'recusar', status: 500, corpo: { erro: 'Em manutenção' } });
  await expect(t.fullSync()).rejects.toThrow('500');
  expect(t.estado().syncEstado).toMatchObject({ baixando: false, semConexao: false, erroDownload: 'Em manutenção' });
  soltar();
  preencherGanchos({ envios });
  await t.fullSync();
  expect(recarregar).toHaveBeenCalledOnce();
});

test('people see how much waits; what the service refused is told apart', async () => {
  const t = await ligarTelefone(servico.endereco);
  for (let i = 0; i < 5; i++) await t.criar('clientes', { nome: `Cliente ${i}` });
  await t.bd.runAsync('UPDATE sync_queue SET falha_permanente = 1 WHERE id > 3');
  await t.inserir(t.bd, 'os_fotos', { os_id: 1, uri: 'file:///foto.jpg' });
  await t.inserir(t.bd, 'orcamento_fotos', { orcamento_id: 1, uri: 'file:///foto.jpg' });
  await t.inserir(t.bd, 'orcamento_fotos', { orcamento_id: 1, uri: '/storage/foto.jpg' });
  expect(await t.getPendingCount()).toBe(5);
  expect((await t.getFalhasPermanentes()).map(({ id }) => id)).toEqual([5, 4]);
});
