import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { beforeEach, expect, test } from 'vitest';
import type { Registro } from '@/core/db/linhas';

let servico: Servico;
beforeEach(async () => {
  servico = await abrirServico();
});

/** A phone whose user works with orders and looks at what is pending. */
async function telefone(email: string) {
  const t = await ligarTelefone(servico.endereco, email);
  const [pendencias, detalhe, falhas, { salvarEdicaoOs }, { prepararResolucaoEdicao }] = await Promise.all([
    import('./alteracoes'),
    import('./detalhe'),
    import('@/core/sync/espera/falhas'),
    import('@/negocio/ordens/edicao'),
    import('@/core/sync/espera/conflitos'),
  ]);
  await t.pull();
  const os = async () => (await t.ler<Registro>('SELECT * FROM os WHERE server_id = 1'))[0] ?? {};
  return {
    ...t,
    ...detalhe,
    ...falhas,
    prepararResolucaoEdicao,
    os,
    pendencias: () => pendencias.getPendencias(t.bd),
    editar: async (novos: Registro) => salvarEdicaoOs(t.bd, Number((await os()).id), await os(), novos),
  };
}

test('an order that two people edited ends the same for both, as the second one chose', async () => {
  const marina = await telefone('marina@demo.com.br');
  const helena = await telefone('helena@demo.com.br');
  await marina.editar({ titulo: 'Oito câmeras', valor: 1450.5, bairro: 'Centro', descricao: 'Levar o DVR' });
  await helena.editar({ titulo: 'Câmeras e alarme', valor: 980, prioridade: 'urgente', exec_numero: '77' });
  await marina.fullSync();
  await helena.fullSync();

  const { falhas } = await helena.pendencias();
  const [recusada] = falhas;
  expect(recusada?.nome).toMatch(/^OS-\d{4}-/);
  expect(recusada?.perguntas.map(({ linhas: [linha] }) => [linha?.nome, linha?.local, linha?.atual])).toEqual([
    ['Título', 'Câmeras e alarme', 'Oito câmeras'],
    ['Valor estimado', 'R$\u00a0980,00', 'R$\u00a01.450,50'],
  ]);
  if (!recusada?.conflito) throw new Error('Nothing to settle.');
  await helena.prepararResolucaoEdicao(helena.bd, recusada.id, recusada.conflito, {
    titulo: 'local',
    valor: 'servidor',
  });
  await helena.fullSync();
  await marina.fullSync();

  const combinada = {
    titulo: 'Câmeras e alarme',
    valor: 1450.5,
    bairro: 'Centro',
    exec_numero: '77',
    prioridade: 'urgente',
    descricao: 'Levar o DVR',
  };
  expect(servico.armazem.ler(1, 'os', 1)).toMatchObject(combinada);
  for (const pessoa of [marina, helena]) {
    expect(await pessoa.os()).toMatchObject({ ...combinada, _dirty: 0 });
    expect(await pessoa.pendencias()).toMatchObject({ total: 0, esperando: [], falhas: [], travadas: [] });
  }
});

test('when the service’s version wins everywhere, what it changed besides arrives too', async () => {
  const marina = await telefone('marina@demo.com.br');
  const helena = await telefone('helena@demo.com.br');
  await marina.editar({ titulo: 'Câmeras', descricao: 'Levar o DVR' });
  await marina.fullSync();
  // Helena has had no signal since, and edits the order three days later.
  await helena.editar({ titulo: 'Alarme' });
  await helena.bd.runAsync("UPDATE sync_queue SET criado_em = datetime('now', '+3 days')");
  await helena.fullSync();
  const [recusada] = (await helena.pendencias()).falhas;
  if (!recusada?.conflito) throw new Error('Nothing to settle.');
  await helena.prepararResolucaoEdicao(helena.bd, recusada.id, recusada.conflito, { titulo: 'servidor' });
  expect((await helena.pendencias()).ultimaAtualizacao).not.toBeNull(); // the next pull brings all again, but this one was
  await helena.fullSync();
  expect(await helena.os()).toMatchObject({ titulo: 'Câmeras', descricao: 'Levar o DVR', _dirty: 0 });
});

test.each([
  ['local', { data: '2030-05-02', hora: '14:00' }, 'Bruna'],
  ['servidor', { data: '2030-05-03', hora: '10:00' }, 'Zeca'],
] as const)(
  'an appointment that two people moved and gave to new clients ends as one of them wanted: %s',
  async (escolha, horario, cliente) => {
    const marina = await telefone('marina@demo.com.br');
    const helena = await telefone('helena@demo.com.br');
    const inicial = { titulo: 'Vistoria', tipo: 'reuniao', data: '2030-05-02', hora: '10:00' };
    await marina.criar('agenda_compromissos', {
      ...inicial,
      cliente_id: await marina.criar('clientes', { nome: 'Iara' }),
    });
    for (const pessoa of [marina, helena]) await pessoa.fullSync();
    // Both phones call their new client -2 or -1; the service knows them by other names.
    const mudar = async (t: typeof marina, nome: string, novos: Registro) => {
      const [antes] = await t.ler<Registro & { id: number }>(
        "SELECT * FROM agenda_compromissos WHERE titulo = 'Vistoria'",
      );
      const campos = { ...novos, cliente_id: await t.criar('clientes', { nome }) };
      const _base = { data: antes?.data, hora: antes?.hora, cliente_id: antes?.cliente_id };
      await t.mudar('agenda_compromissos', antes?.id ?? 0, campos, {
        data: antes?.data,
        hora: antes?.hora,
        ...campos,
        _base,
      });
    };
    await mudar(helena, 'Zeca', { data: '2030-05-03' });
    await mudar(marina, 'Bruna', { hora: '14:00' });
    for (const pessoa of [helena, marina]) await pessoa.fullSync();

    const [recusada] = (await marina.pendencias()).falhas;
    expect(recusada?.perguntas.map(({ linhas }) => linhas.map(({ local, atual }) => [local, atual]))).toEqual([
      [
        ['02/05/2030', '03/05/2030'],
        ['14:00', '10:00'],
      ],
      [['Bruna', 'Zeca']],
    ]);
    if (!recusada?.conflito) throw new Error('Nothing to settle.');
    const escolhas = { data: escolha, hora: escolha, cliente_id: escolha };
    await marina.prepararResolucaoEdicao(marina.bd, recusada.id, recusada.conflito, escolhas);
    for (const pessoa of [marina, helena]) {
      await pessoa.fullSync();
      const lido = await pessoa.ler(
        "SELECT a.data, a.hora, c.nome FROM agenda_compromissos a JOIN clientes c ON c.id = cliente_id WHERE titulo = 'Vistoria'",
      );
      expect(lido).toEqual([{ ...horario, nome: cliente }]);
    }
  },
);

test('a refused deletion shows again with its reason, and what is held back stays here', async () => {
  const t = await telefone('marina@demo.com.br');
  const aprovado = servico.armazem.listar(1, 'orcamentos').find(({ status }) => status === 'aprovado');
  await t.atualizar(t.bd, 'orcamentos', Number(aprovado?.id), { _deleted: 1, _dirty: 1 });
  await t.enqueueSync(t.bd, 'orcamentos', Number(aprovado?.id), 'delete', { id: aprovado?.id });
  // The kind of person goes along with the name, changed or not.
  const edicao = { nome: 'Outro nome', tipo: 'pf', _base: { nome: 'Ana', tipo: 'pf' } };
  await t.mudar('clientes', 1, { nome: 'Outro nome' }, { id: 1, ...edicao });
  const { esperando } = await t.pendencias();
  expect(esperando.map(({ nome, mudancas }) => [nome, mudancas])).toEqual([
    ['Outro nome', ['Nome: Ana → Outro nome']],
    [expect.stringContaining(String(aprovado?.numero)), []],
  ]);
  await t.segurarAlteracao(t.bd, esperando[0]?.id ?? 0);
  for (let i = 0; i < 3; i++) await t.fullSync();

  expect(servico.armazem.ler(1, 'clientes', 1)?.nome).not.toBe('Outro nome');
  const { falhas } = await t.pendencias();
  expect(falhas.map(({ operacao, erro_msg }) => [operacao, erro_msg])).toEqual([
    ['update', expect.stringContaining('[SEGURADA]')],
    ['delete', expect.stringMatching(/orçamento/i)],
  ]);
  expect(await t.ler(`SELECT _deleted, _dirty FROM orcamentos WHERE id = ${aprovado?.id}`)).toEqual([
    { _deleted: 0, _dirty: 0 },
  ]);
});

test('a change is told in the words of people', async () => {
  const t = await telefone('marina@demo.com.br');
  const mudancasDe = async (entidade: string, payload: Registro) => {
    await t.enqueueSync(t.bd, entidade, 1, 'update', payload);
    return (await t.pendencias()).esperando[0]?.mudancas;
  };
  const horario = { dia_inteiro: 0, janela_inicio: '14:00', chegada_ate: '15:00:00', janela_fim: '16:00' };
  expect(await mudancasDe('agenda_visitas', { ...horario, motivo_codigo: 'outro' })).toEqual([
    'Dia inteiro: Não',
    'Chegada a partir de: 14:00',
    'Chegada até: 15:00',
    'Término previsto: 16:00',
    'Motivo: Outro',
  ]);
  expect(await mudancasDe('recibos', { valor: 200, data_servico: '2026-05-04' })).toEqual([
    'Valor: R$\u00a0200,00',
    'Data serviço: 04/05/2026',
  ]);
  const desfecho = { resultado: 'cliente_ausente', observacao: 'Toquei 3 vezes', registro_id: 'visita-1' };
  const ligacao = { canal: 'telefone', observacao: '' };
  expect(
    await mudancasDe('agenda_visitas', {
      resultado_visita_json: JSON.stringify(desfecho),
      confirmacao_cliente_json: JSON.stringify(ligacao),
    }),
  ).toEqual(['Resultado da visita: Cliente ausente · Toquei 3 vezes', 'Confirmação do cliente: Telefone']);
});

test('what waits for the user’s decision about another change says so', async () => {
  const t = await telefone('marina@demo.com.br');
  const cliente = await t.criar('clientes', { nome: 'Iara' });
  await t.bd.runAsync("UPDATE sync_queue SET falha_permanente = 1, erro_msg = 'CPF repetido.'");
  await t.criar('os', { titulo: 'Portão', cliente_id: cliente });
  await t.criar('os', { titulo: 'Alarme', cliente_id: 1 });
  await t.mudar('clientes', cliente, { nome: 'Iara Lopes' });
  expect((await t.pendencias()).esperando.map(({ nome, presa }) => [nome, presa])).toEqual([
    ['Iara Lopes', true],
    ['Alarme', false],
    ['Portão', true],
  ]);
  await t.inserir(t.bd, 'os_fotos', { os_id: 1, _dirty: 1, sync_erro: 'Foto ilegível.' });
  expect((await t.pendencias()).fotosParadas).toEqual([expect.stringMatching(/^OS-\d{4}-.* \(1\)$/)]);
});

test('rows that nothing will send are told apart from those that travel without the queue', async () => {
  const t = await telefone('marina@demo.com.br');
  await t.bd.execAsync(
    'UPDATE clientes SET _dirty = 1 WHERE id <= 20; UPDATE catalogo SET _dirty = 1 WHERE id IN (1, 2)',
  );
  await t.enqueueSync(t.bd, 'catalogo_movimentacoes', 1, 'create', { catalogo_id: 1, tipo: 'saida', quantidade: 1 });
  await t.inserir(t.bd, 'lancamentos', { tipo: 'despesa', descricao: 'Combustível', data: '2026-05-04', _dirty: 1 });
  const item = await t.inserir(t.bd, 'orcamento_itens', { orcamento_id: -1, descricao: 'Instalar câmera', _dirty: 1 });
  await t.enqueueSync(t.bd, 'orcamentos', -1, 'update', { itens: [{ local_id: item, descricao: 'Instalar câmera' }] });
  expect((await t.pendencias()).travadas).toEqual([
    { tabela: 'clientes', ids: [...Array(12)].map((_, i) => i + 1), total: -1 },
    { tabela: 'catalogo', ids: [2], total: 1 },
  ]);
});

test('the details of a change tell every field that it carries', async () => {
  const t = await telefone('marina@demo.com.br');
  const detalhar = async (payload: string, erro_msg: string | null) => {
    const fila = { entidade: 'os', entidade_id: 1, operacao: 'update', criado_em: '2026-05-04 15:30:00' };
    const id = await t.inserir(t.bd, 'sync_queue', { ...fila, payload, erro_msg, falha_permanente: 1 });
    const detalhe = await t.detalheFalha(t.bd, id);
    return detalhe && t.textoDetalhe(detalhe);
  };
  const longo = 'x'.repeat(81);
  const payload = { id: 1, titulo: '', ativo: true, valor: null, obs_interna: longo, _os_base: { titulo: 'A' } };
  expect(await detalhar(JSON.stringify(payload), '[DEPENDENCIA_OS] A ordem ainda não chegou.')).toBe(
    `Ordem de serviço · update
Feita em ${new Date('2026-05-04T15:30:00Z').toLocaleString('pt-BR', { dateStyle: 'short', timeStyle: 'short' })}.

O servidor recusou:
A ordem ainda não chegou.

O que esta alteração mudaria:
• titulo: (vazio)
• ativo: sim
• valor: —
• obs_interna: ${'x'.repeat(77)}…
• _os_base: {"titulo":"A"}`,
  );
  expect(await detalhar('{', null)).toMatch(/motivo não informado pelo servidor.*• conteúdo: não foi possível ler$/s);
  expect(await detalhar('[1]', null)).toMatch(/\(sem campos\)$/);
  expect(await t.detalheFalha(t.bd, 999)).toBeNull();
});

test('unsent photos of a project are not passed over, and it says what holds them up', async () => {
  const marina = await telefone('marina@demo.com.br');
  expect(await marina.pendencias()).toMatchObject({ tudoEnviado: true, fotosDeProjetos: [] });
  const nova = await marina.inserir(marina.bd, 'projetos_2d', { nome: 'Descartada' });
  const foto = { equip_uid: 'c1', uri: 'file:///sumiu.jpg', _dirty: 1 };
  for (const projeto_id of [nova, 1, 1, 2])
    await marina.inserir(marina.bd, 'projeto_equip_fotos', { ...foto, projeto_id });
  await marina.atualizar(marina.bd, 'projetos_2d', 2, { _deleted: 1 });
  const { total, tudoEnviado, fotosDeProjetos } = await marina.pendencias();
  expect([total, tudoEnviado, ...fotosDeProjetos.map(({ fotos, parado }) => [fotos, parado])]).toEqual([
    0,
    false,
    [1, 'descartado'],
    [2, null],
    [1, 'na lixeira'],
  ]);
});
