import { EMPRESA_DEMO } from '@service/demo';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { expect, test } from 'vitest';
import { diaCivilISO } from '@/core/datas';

// A client's name and telephone are corrected in one place, and read there by all open work.

const DIA = diaCivilISO();
const QUEM = { usuarioId: 3, podeOs: true, escopoOs: 'all' };
const ANTES = { nome: 'Ana Prata', celular: '(31) 90000-0001', endereco: 'Rua A' };
const DEPOIS = { nome: 'Ana Prado', celular: '(31) 90000-0002' };

/** A phone, with what its screens, papers and messages say. */
async function ligar(endereco: string, email?: string) {
  const fone = await ligarTelefone(endereco, email);
  const modulos = await Promise.all([
    import('./clientes'),
    import('./formulario'),
    import('@/features/ordens/formulario/formulario'),
    import('@/features/ordens/formulario/salvar'),
    import('@/features/ordens/linhas'),
    import('@/features/ordens/situacao'),
    import('@/features/visitas/agendarOs'),
    import('@/features/visitas/jornada/apresentacao'),
    import('@/features/visitas/jornada/jornada'),
  ]);
  const [clientes, ficha, formulario, salvar, linhas, situacao, agendar, apresentacao, jornada] = modulos;
  const { buscarNoAparelho } = await import('@/features/busca/busca');
  const { carregarEventos } = await import('@/features/agenda/eventos');
  const { carregarAcervo } = await import('@/features/operacao/acervo/acervo');
  const { lerDocumento } = await import('@/features/documentos/documento');
  const { blockCliente } = await import('@/features/documentos/modelo/abertura');
  const { html } = await import('@/ui/documentos/documento');
  const { lerLista } = await import('@/features/orcamentos/lista/consulta');
  const { lerLeads } = await import('@/features/pipeline/leads');
  const { bd } = fone;
  const ordem = async (titulo: string) =>
    (await bd.getFirstAsync<{ id: number }>('SELECT id FROM os WHERE titulo = ?', [titulo]))?.id ?? 0;
  const orcamento = async (referencia: string) =>
    (await bd.getFirstAsync<{ id: number }>('SELECT id FROM orcamentos WHERE referencia = ?', [referencia]))?.id ?? 0;
  const naOrdem = async (titulo: string) => {
    const os = await linhas.exigirOs(bd, await ordem(titulo));
    return `${os.cliente_nome}, ${os.cliente_telefone}`;
  };
  const noPapel = async (referencia: string) => {
    const documento = await lerDocumento(bd, await orcamento(referencia));
    return documento && html`${blockCliente('classic', documento.cliente, documento.orcamento)}`.texto;
  };
  return {
    ...fone,
    ...clientes,
    ...formulario,
    ...salvar,
    ...linhas,
    ...situacao,
    ...agendar,
    ordem,
    orcamento,
    async corrigir(mudanca: Partial<typeof ANTES>) {
      const id =
        (await bd.getFirstAsync<{ id: number }>("SELECT id FROM clientes WHERE nome LIKE 'Ana Pra%'"))?.id ?? 0;
      const antes = await clientes.buscarCliente(bd, id);
      if (!antes) throw new Error('The client is gone.');
      const dados = { ...ficha.abrirFormulario(antes), ...mudanca };
      const [cliente, enviado] = [ficha.paraGuardar(dados, [], antes), ficha.paraEnviar(dados)];
      await clientes.salvarCliente(bd, id, { antes: ficha.baseDaEdicao(antes), cliente, enviado });
    },
    /** Where the open work speaks of its client. */
    async dizeres() {
      const dia = await jornada.carregarJornada(bd, DIA, QUEM);
      const visita = dia.lista.find(({ titulo }) => titulo.startsWith('Portão'));
      const eventos = await carregarEventos(bd, DIA, DIA);
      const filtros = { filtro: '', busca: 'prado', periodo: '' } as const;
      const acervo = { filtros, ordem: 'padrao', hoje: DIA, doTecnico: false, comEncerradas: true } as const;
      const { linhas: lista } = await lerLista(bd);
      const id = await orcamento('Casa');
      const casa = await noPapel('Casa');
      return {
        'the order': await naOrdem('Portão'),
        'its visit, and the number that WhatsApp opens':
          visita && `${visita.cliente_nome}, ${apresentacao.foneDe(visita, dia)}`,
        'a title made of the name': eventos.some(({ titulo }) => titulo === `Avaliação · ${DEPOIS.nome}`),
        'the orders, found by the name': (await carregarAcervo(bd, acervo)).linhas.map(({ titulo }) => titulo).sort(),
        'the search': (await buscarNoAparelho(bd, 'ana prado', true)).map(({ tipo }) => tipo).sort(),
        'the quotes': lista.find((linha) => linha.id === id)?.cliente_nome,
        'the funnel': (await lerLeads(bd)).find((lead) => lead.id === id)?.cliente_nome,
        "the quote's paper": [DEPOIS.nome, DEPOIS.celular].every((texto) => casa?.includes(texto)),
        'what was typed': await naOrdem('Zelador'),
        'a closed order': await naOrdem('Antiga'),
        'an approved quote': lista.find(({ referencia }) => referencia === 'Loja')?.cliente_nome,
        'its paper': (await noPapel('Loja'))?.includes(ANTES.nome),
      };
    },
  };
}

const CERTO = {
  'the order': 'Ana Prado, (31) 90000-0002',
  'its visit, and the number that WhatsApp opens': 'Ana Prado, (31) 90000-0002',
  'a title made of the name': true,
  'the orders, found by the name': ['Portão'],
  'the search': ['agenda', 'agenda', 'cliente', 'orcamento', 'os'],
  'the quotes': 'Ana Prado',
  'the funnel': 'Ana Prado',
  "the quote's paper": true,
  'what was typed': 'Seu Zé, (31) 3333-4444',
  'a closed order': 'Ana Prata, (31) 90000-0002',
  'an approved quote': 'Ana Prata',
  'its paper': true,
};

async function comTrabalho() {
  const servico = await abrirServico();
  const t = await ligar(servico.endereco);
  await t.fullSync();
  const cliente = await t.criarCliente(t.bd, { tipo: 'pf', ...ANTES });
  const nova = { ...t.NOVA_OS, ...t.handleClienteChange(t.NOVA_OS, await t.lerCliente(t.bd, cliente)) };
  const digitado = { cliente_nome: 'Seu Zé', cliente_telefone: '(31) 3333-4444' };
  for (const os of [{ titulo: 'Portão' }, { titulo: 'Zelador', ...digitado }, { titulo: 'Antiga' }])
    await t.criarOs(t.bd, { ...nova, ...os }, EMPRESA_DEMO);
  await t.aplicarStatus(t.bd, await t.ordem('Antiga'), 'concluida');
  const doCliente = { cliente_id: cliente, cliente_nome: ANTES.nome };
  for (const [referencia, status] of [
    ['Casa', 'enviado'],
    ['Loja', 'aprovado'],
  ])
    await t.criar('orcamentos', { referencia, status, total: 10, ...doCliente });
  await t.criar('agenda_visitas', {
    origem_tipo: 'avaliacao',
    titulo: `Avaliação · ${ANTES.nome}`,
    status: 'agendado',
    data: DIA,
    ...doCliente,
  });
  await t.fullSync();
  await t.agendarOsLocal(t.bd, await t.ordem('Portão'), DIA, '14:00', 60, 1, 'Cícero', true);
  await t.fullSync();
  return { servico, t };
}

test('a renamed client is one unsent change, and all open work says so, here at once and then on every phone', async () => {
  const { servico, t } = await comTrabalho();
  const colega = await ligar(servico.endereco);
  await colega.fullSync();
  await t.corrigir({ nome: DEPOIS.nome });
  expect(await t.ler('SELECT entidade, operacao FROM sync_queue')).toEqual([
    { entidade: 'clientes', operacao: 'update' },
  ]);
  await t.corrigir({ celular: DEPOIS.celular });
  expect(await t.dizeres(), 'without signal').toEqual(CERTO);
  for (const fone of [t, colega, t]) await fone.fullSync();
  expect(await t.dizeres()).toEqual(CERTO);
  expect(await colega.dizeres(), "a colleague's phone").toEqual(CERTO);
  const novo = await ligar(servico.endereco);
  await novo.fullSync();
  const { 'the order': ordem, 'the quotes': orcamentos, 'what was typed': digitado } = await novo.dizeres();
  expect([ordem, orcamentos, digitado], 'a phone that never saw the former name').toEqual([
    CERTO['the order'],
    CERTO['the quotes'],
    CERTO['what was typed'],
  ]);
});

test('a technician who may not see clients calls the corrected number', async () => {
  const { servico, t } = await comTrabalho();
  await t.corrigir(DEPOIS);
  await t.fullSync();
  const cicero = servico.armazem.ler(EMPRESA_DEMO, 'usuarios', 3);
  servico.armazem.gravar(EMPRESA_DEMO, 'usuarios', { ...cicero, permissoes: ['os', 'agenda'], escopos: {} });
  const fone = await ligar(servico.endereco, 'cicero@demo.com.br');
  await fone.fullSync();
  expect(await fone.ler('SELECT 1 FROM clientes')).toEqual([]);
  expect(await fone.dizeres()).toMatchObject({
    'the order': 'Ana Prado, (31) 90000-0002',
    'its visit, and the number that WhatsApp opens': 'Ana Prado, (31) 90000-0002',
    'what was typed': 'Seu Zé, (31) 3333-4444',
  });
});

test('an edit of an order sends nothing of a name that its form only shows, and a closed order keeps it', async () => {
  const { t } = await comTrabalho();
  await t.corrigir({ nome: DEPOIS.nome });
  await t.fullSync();
  const id = await t.ordem('Portão');
  const editar = async (mudanca: object) => {
    const carregada = await t.exigirOs(t.bd, id);
    const inicial = t.abrirEdicao(carregada);
    const quem = { autor: { id: 1 }, gerencia: true, finaliza: true };
    await t.salvarOs(t.bd, id, { carregada, inicial, dados: { ...inicial, ...mudanca } }, quem);
    const [{ payload = '{}' } = {}] = await t.ler<{ payload: string }>(
      "SELECT payload FROM sync_queue WHERE entidade = 'os'",
    );
    await t.fullSync();
    expect(await t.ler('SELECT erro_msg FROM sync_queue')).toEqual([]);
    return JSON.parse(payload);
  };
  const { id: _, ...descricao } = await editar({ descricao: 'Trocar a mola' });
  expect(descricao).toEqual({ descricao: 'Trocar a mola', _os_base: { descricao: null } });
  expect(await editar({ cliente_telefone: '(31) 3333-4444' })).toMatchObject({
    cliente_telefone: '(31) 3333-4444',
    _os_base: { cliente_telefone: ANTES.celular },
  });
  await t.aplicarStatus(t.bd, id, 'concluida');
  await t.fullSync();
  await t.corrigir({ nome: 'Ana Prates' });
  await t.fullSync();
  expect((await t.dizeres())['the order']).toBe('Ana Prado, (31) 3333-4444');
});

test('open orders go where their client lives now, and their visits too; a street that was typed stays', async () => {
  const { t } = await comTrabalho();
  await t.atualizar(t.bd, 'os', await t.ordem('Portão'), { latitude: -19.9, longitude: -43.9 });
  await t.atualizar(t.bd, 'os', await t.ordem('Zelador'), { endereco: 'Rua C' });
  await t.corrigir({ endereco: 'Rua B' });
  const fila = 'SELECT entidade FROM sync_queue ORDER BY entidade';
  expect((await t.ler<{ entidade: string }>(fila)).map(({ entidade }) => entidade)).toEqual([
    'agenda_visitas',
    'clientes',
    'os',
  ]);
  expect(await t.ler('SELECT titulo, endereco, latitude FROM os WHERE cliente_id < 0 ORDER BY titulo')).toEqual([
    { titulo: 'Antiga', endereco: 'Rua A', latitude: null },
    { titulo: 'Portão', endereco: 'Rua B', latitude: null },
    { titulo: 'Zelador', endereco: 'Rua C', latitude: null },
  ]);
  expect(await t.ler("SELECT local FROM agenda_visitas WHERE titulo = 'Portão'")).toEqual([{ local: 'Rua B' }]);
});
