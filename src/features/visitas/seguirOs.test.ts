import { EMPRESA_DEMO } from '@service/demo';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { expect, test } from 'vitest';
import { diaCivilISO, somarDias } from '@/core/datas';
import type { Edicao } from '@/features/ordens/formulario/formulario';

// An order and its visit are one appointment: what the office changes on the one, every phone shows on the other.

const DIA = diaCivilISO();
const [QUINTA, SEXTA] = [somarDias(DIA, 3), somarDias(DIA, 4)];
const MARINA = { autor: { id: 1, nome: 'Marina' }, gerencia: true, finaliza: true };

async function ligar(endereco: string, email?: string) {
  const fone = await ligarTelefone(endereco, email);
  const t = {
    ...fone,
    ...(await import('@/features/clientes/clientes')),
    ...(await import('@/features/ordens/linhas')),
    ...(await import('@/features/ordens/situacao')),
    ...(await import('@/features/ordens/fechamento/fechamento')),
    ...(await import('@/features/ordens/formulario/formulario')),
    ...(await import('@/features/ordens/formulario/salvar')),
    ...(await import('@/core/sync/espera/conflitos')),
    ...(await import('./agendarOs')),
    ...(await import('@/negocio/visitas/seguirOs')),
  };
  const { carregarJornada } = await import('./jornada/jornada');
  const { foneDe } = await import('./jornada/apresentacao');
  await t.fullSync();
  const os = async () => Number((await t.ler<{ id: number }>("SELECT id FROM os WHERE titulo = 'Portão'"))[0]?.id);
  return {
    ...t,
    os,
    async editar(mudancas: Partial<Edicao>) {
      const carregada = await t.exigirOs(t.bd, await os());
      const inicial = t.abrirEdicao(carregada);
      await t.salvarOs(t.bd, carregada.id, { carregada, inicial, dados: { ...inicial, ...mudancas } }, MARINA);
    },
    /** What the technician's day still asks for. */
    async aFazer() {
      const dia = await carregarJornada(t.bd, DIA, { usuarioId: 3, podeOs: true, escopoOs: 'all' });
      return dia.lista
        .filter(({ titulo, status }) => titulo === 'Portão' && (status === 'agendado' || status === 'confirmado'))
        .map((v) => `${v.janela_inicio} ${v.cliente_nome}, ${foneDe(v, dia)}, ${v.local}`);
    },
    /** The day of the order, and that of its visit. */
    async dias() {
      const [linha] = await t.ler<{ os: string; visita: string }>(
        `SELECT substr(data_prevista, 1, 10) AS os, v.data AS visita FROM os
         JOIN agenda_visitas v ON v.origem_tipo = 'os' AND v.origem_id = os.server_id WHERE os.titulo = 'Portão'`,
      );
      return [linha?.os, linha?.visita];
    },
    /** Until nothing waits any more. */
    async sincronizar() {
      for (let vez = 0; vez < 4; vez++) await t.fullSync();
      expect(await t.ler('SELECT entidade, erro_msg FROM sync_queue')).toEqual([]);
    },
  };
}

/** The office's phone with an order that is booked for today, 14:00. */
async function comVisita() {
  const { endereco, falhas } = await abrirServico();
  const t = await ligar(endereco);
  const clientes = [];
  for (const [nome, celular, endereco] of [
    ['Ana', '31 90000-0001', 'Rua A'],
    ['Bia', '31 90000-0002', 'Rua B'],
  ])
    clientes.push(await t.criarCliente(t.bd, { nome, tipo: 'pf', celular, endereco }));
  const [ana = 0, bia = 0] = clientes;
  const daAna = t.handleClienteChange(t.NOVA_OS, await t.lerCliente(t.bd, ana));
  const id = await t.criarOs(t.bd, { ...t.NOVA_OS, ...daAna, titulo: 'Portão' }, EMPRESA_DEMO);
  await t.agendarOsLocal(t.bd, id, DIA, '14:00', 60, 1, 'Cícero', true);
  await t.sincronizar();
  return {
    ...t,
    id,
    falhas,
    daBia: async () => t.comCliente(await t.lerCliente(t.bd, bia)),
    outro: (email: string) => ligar(endereco, email),
  };
}

type Cena = Awaited<ReturnType<typeof comVisita>>;

test.each<[string, string[], (t: Cena) => Promise<unknown>]>([
  ['gets another hour', ['16:00 Ana, 31 90000-0001, Rua A'], (t) => t.editar({ hora_prevista: '16:00' })],
  ['has no date any more', [], (t) => t.editar({ data_prevista: '' })],
  [
    'gets another client and street',
    ['14:00 Bia, 31 90000-0002, Rua C'],
    async (t) => t.editar({ ...(await t.daBia()), endereco: 'Rua C' }),
  ],
  ['is cancelled', [], (t) => t.aplicarStatus(t.bd, t.id, 'cancelada')],
  ['is cancelled in the form', [], (t) => t.editar({ status: 'cancelada' })],
  [
    'is called off on site',
    [],
    (t) => t.registrarFechamento(t.bd, t.id, { resultado: 'cancelado_local', nota: '' }, true),
  ],
])('when an order %s, its visit follows: here at once, then on every phone', async (_, esperado, mudar) => {
  const t = await comVisita();
  await mudar(t);
  expect(await t.aFazer(), 'without signal').toEqual(esperado);
  await t.sincronizar();
  expect(await t.aFazer()).toEqual(esperado);
  expect(await (await t.outro('cicero@demo.com.br')).aFazer(), "the technician's phone").toEqual(esperado);
});

test.each<[string, string, (t: Cena, id: number, motivo: string) => Promise<unknown>]>([
  ['keeps his own', SEXTA, (t, id, motivo) => decidir(t, id, motivo, 'local')],
  ["takes the colleague's", QUINTA, (t, id, motivo) => decidir(t, id, motivo, 'servidor')],
  ['gives his edit up', QUINTA, (t, id) => t.descartarFalhaPermanente(t.bd, id)],
])(
  'two people give an order different days: the second one %s, and its visit stands there',
  async (_, dia, resolver) => {
    const t = await comVisita();
    const helena = await t.outro('helena@demo.com.br');
    await helena.editar({ data_prevista: QUINTA });
    await t.editar({ data_prevista: SEXTA });
    await helena.sincronizar();
    await t.fullSync();
    expect(await t.dias()).toEqual([SEXTA, SEXTA]);
    await helena.fullSync();
    expect(await helena.dias(), 'nothing has left yet').toEqual([QUINTA, QUINTA]);

    const [recusada] = await t.getFalhasPermanentes();
    await resolver(t, recusada?.id ?? 0, recusada?.erro_msg ?? '');
    const [os, visita] = await t.dias();
    expect(visita, 'at once').toBe(os);
    await t.sincronizar();
    await helena.sincronizar();
    for (const fone of [t, helena]) expect(await fone.dias()).toEqual([dia, dia]);
  },
);

async function decidir(t: Cena, id: number, motivo: string, escolha: 'local' | 'servidor') {
  const conflito = t.lerConflitoOs(motivo);
  if (!conflito) throw new Error('Nothing to decide.');
  const escolhas = Object.fromEntries(Object.keys(conflito.campos).map((campo) => [campo, escolha]));
  await t.decidirEdicao(t.bd, id, conflito, escolhas);
}

test.each<[string, (t: Cena) => Promise<unknown>]>([
  ['an order', async () => undefined],
  ['an order that is moved once more', (t) => t.alterarOs(t.bd, t.id, { hora_prevista: '17:00' })],
])('while %s waits for a decision, the office still hears of an arrival at its visit', async (_, mudar) => {
  const t = await comVisita();
  const helena = await t.outro('helena@demo.com.br');
  await helena.editar({ hora_prevista: '15:00' });
  await helena.sincronizar();
  await t.editar({ hora_prevista: '16:00' });
  await t.fullSync();
  await mudar(t);
  const [visita] = await t.ler<{ id: number }>("SELECT id FROM agenda_visitas WHERE titulo = 'Portão'");
  await t.mudar('agenda_visitas', visita?.id ?? 0, { status: 'em_execucao' });
  await t.fullSync();
  await helena.fullSync();
  expect(await helena.ler("SELECT status, janela_inicio FROM agenda_visitas WHERE titulo = 'Portão'")).toEqual([
    { status: 'em_execucao', janela_inicio: '15:00' },
  ]);
});

test('while an order waits for a decision, the office hears of the next visit that the technician books', async () => {
  const t = await comVisita();
  const helena = await t.outro('helena@demo.com.br');
  await helena.editar({ descricao: 'Motor' });
  await helena.sincronizar();
  await t.editar({ descricao: 'Trilho' });
  await t.fullSync();
  for (const status of ['em_andamento', 'pausada'] as const) await t.aplicarStatus(t.bd, t.id, status);
  await t.agendarOsLocal(t.bd, t.id, SEXTA, '10:00', 60, 1, 'Cícero', false, true);
  await t.fullSync();
  await helena.fullSync();
  const dias = "SELECT data FROM agenda_visitas WHERE titulo = 'Portão' ORDER BY data";
  expect(await helena.ler(dias)).toEqual([{ data: DIA }, { data: SEXTA }]);
});

test('an order that lost its hour gives its visit the one at which it is booked next; a promised "any time" stays', async () => {
  const t = await comVisita();
  const agendar = (escolha: 'manter' | 'qualquer') =>
    t.agendarOsLocal(t.bd, t.id, SEXTA, '10:00', 60, 1, 'Cícero', true, false, null, null, { escolha });
  const promessa = async () => {
    await t.sincronizar();
    return t.ler("SELECT data, dia_inteiro, janela_inicio FROM agenda_visitas WHERE titulo = 'Portão'");
  };
  await t.editar({ data_prevista: QUINTA, hora_prevista: '' });
  await agendar('manter');
  expect(await promessa()).toEqual([{ data: SEXTA, dia_inteiro: 0, janela_inicio: '10:00' }]);

  await agendar('qualquer');
  await t.editar({ data_prevista: QUINTA });
  expect(await promessa()).toEqual([{ data: QUINTA, dia_inteiro: 1, janela_inicio: null }]);
});

test('an order whose deletion the service refuses stands there with its appointment, on both phones', async () => {
  const t = await comVisita();
  const helena = await t.outro('helena@demo.com.br');
  await t.excluirOs(t.bd, t.id);
  const erros = (await t.ler('SELECT id AS queue_id FROM sync_queue')).map((um) => ({ ...um, erro: 'Tem recibo.' }));
  t.falhas.preparar({ caminho: '/push', tipo: 'recusar', status: 200, corpo: { ok: true, synced: [], erros } });
  for (const fone of [t, helena]) {
    await fone.fullSync();
    expect(await fone.exigirOs(fone.bd, await fone.os())).toMatchObject({ status: 'aberta' });
    expect(await fone.aFazer()).toEqual(['14:00 Ana, 31 90000-0001, Rua A']);
  }
});

test('an order that is opened again waits to be booked', async () => {
  const t = await comVisita();
  await t.editar({ status: 'cancelada' });
  await t.editar({ status: 'aberta' });
  const { carregarOperacao } = await import('@/negocio/operacao/dia');
  const { fila } = await carregarOperacao(t.bd, DIA, 'all', 1);
  expect(fila.filter(({ titulo }) => titulo === 'Portão')).toMatchObject([{ categoria: 'agendamento' }]);
});
