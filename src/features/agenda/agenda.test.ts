import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { diaCivilISO, somarDias } from '@/core/datas';
import { type Dados, formularioVazio } from './compromisso/formulario';

/** A Monday on which the demo company has nothing. */
const DIA = '2090-03-06';

let servico: Servico;
const guardados = new Map<string, string>();
beforeEach(async () => {
  servico = await abrirServico();
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${somarDias(DIA, -14)}T09:00`) });
  guardados.clear();
  vi.stubGlobal('localStorage', {
    getItem: (chave: string) => guardados.get(chave) ?? null,
    setItem: (chave: string, valor: string) => guardados.set(chave, valor),
  });
});
afterEach(async () => {
  vi.useRealTimers();
});

const noServico = (tabela: string, campos: object) =>
  servico.armazem
    .listar(1, tabela)
    .filter((registro) => Object.entries(campos).every(([campo, valor]) => registro[campo] === valor));

/** The agenda's reminders on the phone's clock: "day of the month, hour". */
const lembretes = () =>
  Object.values<{ titulo: string; data: string }>(JSON.parse(guardados.get('lembretes') ?? '{}'))
    .filter(({ titulo }) => titulo === 'Compromisso em breve')
    .map(({ data }) => `${new Date(data).getDate()} ${new Date(data).toTimeString().slice(0, 5)}`);

async function ligar(email?: string) {
  const t = await ligarTelefone(servico.endereco, email);
  const app = {
    ...(await import('./compromisso/compromissos')),
    ...(await import('./compromisso/formulario')),
    ...(await import('./config/diasSemTrabalho')),
    ...(await import('./detalhe/rota')),
    ...(await import('./equipes/equipes')),
    ...(await import('./equipes/mudancas')),
    ...(await import('./eventos')),
    ...(await import('./gestao/membros')),
    ...(await import('./lembretes')),
    ...(await import('./mes/marcas')),
    ...(await import('./remarcar/remarcar')),
    ...(await import('./tela/pedidos')),
    ...(await import('@/features/visitas/agendarOs')),
  };
  await t.fullSync();
  const tecnicos = await (await import('./tecnicos')).carregarTecnicos(t.bd);
  const edicao = (dados: Partial<Dados>) => ({
    dados: { ...formularioVazio(DIA), titulo: 'Reunião', ...dados },
    tecnicos,
  });
  return {
    ...t,
    ...app,
    tecnicos,
    edicao,
    agendar: (dados: Partial<Dados>) => app.salvarCompromisso(t.bd, edicao(dados)),
    async evento(dia = DIA) {
      const [evento] = await app.carregarEventos(t.bd, dia, dia, 'calendario', tecnicos);
      if (!evento) throw new Error(`Nothing on ${dia}`);
      return evento;
    },
    fila: async () =>
      (await t.ler<{ payload: string }>('SELECT payload FROM sync_queue')).map(({ payload }) => JSON.parse(payload)),
  };
}

test('a day shows all five sources, filtered and in order; each moves by its card, unless it is closed', async () => {
  const g = (tabela: string, registro: object) => servico.armazem.gravar(1, tabela, { ...registro });
  g('contrato_visitas', { contrato_id: 1, data_prevista: DIA, status: 'pendente', tecnico_id: 2 });
  g('agenda_visitas', {
    origem_tipo: 'avaliacao',
    titulo: 'Telhado',
    status: 'confirmado',
    data: DIA,
    janela_inicio: '10:00',
    tecnico_id: 1,
    auxiliares_json: '[2]',
  });
  g('agenda_visitas', { origem_tipo: 'avaliacao', titulo: 'Desmarcada', status: 'cancelado', data: DIA });
  const t = await ligar();
  await t.agendar({ hora: '10:00' });
  const os = await t.criar('os', { numero: '77', status: 'aberta', data_prevista: DIA, hora_prevista: '14:00' });
  const orcamento = await t.criar('orcamentos', { numero: '5', cliente_nome: 'Ana' });
  await t.criar('orcamento_agendamentos', {
    orcamento_id: orcamento,
    data_execucao: DIA,
    hora_inicio: '08:00',
    hora_fim: '09:30',
    lembrete: 'hora:07:30',
    notif_id: 'antigo',
  });

  const eventos = await t.carregarEventos(t.bd, DIA, DIA);
  expect(eventos.map(({ hora, ref_tela, duracao_min }) => `${hora} ${ref_tela} ${duracao_min}`)).toEqual([
    '08:00 OrcamentoDetail 90',
    '10:00 compromisso 60',
    '10:00 avaliacao 60',
    '14:00 OSDetail 60',
    'null ContratoDetail 60',
  ]);
  expect(
    await t.carregarEventos(t.bd, DIA, DIA, 'calendario', t.tecnicos, { fonte: 'todos', tecnico: 2 }),
  ).toMatchObject([{ fonte: 'agenda_visita' }, { fonte: 'contrato_visita' }]);
  expect(await t.carregarEventos(t.bd, DIA, DIA, 'historico')).toHaveLength(6);
  expect(await t.lerMarcas(t.bd, DIA, '2090-03-07')).toEqual({
    [DIA]: ['#3b82f6', '#16a34a', '#0891b2', '#b45309', '#00B7C2'],
  });

  const data = '2090-03-08';
  for (const evento of eventos) await t.reagendarPorDrag(t.bd, evento, data, true);
  await t.fullSync();
  expect(guardados.get('lembretes')).toContain(new Date(`${data}T07:30`).toISOString());
  expect(await t.fila()).toEqual([]);
  expect(await t.carregarEventos(t.bd, DIA, DIA)).toEqual([]);
  // The order now stands there by the visit that the service made for it.
  expect((await t.carregarEventos(t.bd, data, data)).map(({ hora, status }) => `${hora} ${status}`)).toEqual([
    '08:00 nao_confirmado',
    '10:00 pendente',
    '10:00 agendado',
    '14:00 agendado',
    'null pendente',
  ]);

  await t.atualizar(t.bd, 'orcamentos', orcamento, { status: 'recusado' });
  const reservas = async (modo: 'calendario' | 'historico') =>
    (await t.carregarEventos(t.bd, data, data, modo)).filter(({ fonte }) => fonte === 'orcamento_agendamento').length;
  expect([await reservas('calendario'), await reservas('historico')], 'a refused quote is history').toEqual([0, 1]);
  expect((await t.lerMarcas(t.bd, data, data))[data], 'and still marks its day').toContain('#0891b2');

  await t.atualizar(t.bd, 'os', os, { status: 'faturada' });
  for (const evento of eventos.filter(({ fonte }) => fonte === 'os'))
    await expect(t.reagendarPorDrag(t.bd, evento, DIA)).rejects.toThrow('Esta OS não pode ser remarcada.');
});

test('a reminder follows its appointment: dragged, moved by a colleague, silenced, done', async () => {
  const t = await ligar();
  await t.agendar({ hora: '10:00', lembrete: 1440 });
  expect(lembretes()).toEqual(['5 10:00']);
  await t.reagendarPorDrag(t.bd, await t.evento(), '2090-03-07');
  expect(lembretes()).toEqual(['6 10:00']);

  await t.fullSync();
  const mudar = async (campos: object) => {
    const [reuniao] = noServico('agenda_compromissos', { titulo: 'Reunião' });
    servico.armazem.gravar(1, 'agenda_compromissos', { ...reuniao, ...campos });
    await t.fullSync();
    await t.reprogramarLembretesDaAgenda();
  };
  await mudar({ hora: '15:30' });
  for (const [lembretes_ativo, esperados] of [
    [0, []],
    [1, ['6 15:30']],
  ] as const) {
    await t.bd.runAsync('INSERT OR REPLACE INTO agenda_config (id, lembretes_ativo) VALUES (1, ?)', [lembretes_ativo]);
    await t.reprogramarLembretesDaAgenda();
    expect(lembretes()).toEqual(esperados);
  }
  vi.setSystemTime(new Date('2090-03-06T16:00')); // it has rung
  await t.reprogramarLembretesDaAgenda();
  await mudar({ data: '2090-03-10' });
  expect(lembretes()).toEqual(['9 15:30']);
  await t.concluirCompromisso(t.bd, (await t.evento('2090-03-10')).id);
  await t.agendar({ status: 'concluido' });
  await t.agendar({ lembrete: 0 });
  expect(lembretes()).toEqual([]);
});

test("the reminder of a quote's booking follows a colleague's change, and comes back after a new sign-in", async () => {
  const t = await ligar();
  const orcamento = await t.criar('orcamentos', { numero: '5', cliente_nome: 'Ana' });
  const descricao = 'Calhas';
  const reserva = { descricao, orcamento_id: orcamento, data_execucao: DIA, hora_inicio: '08:00' };
  const id = await t.criar('orcamento_agendamentos', reserva);
  await t.atualizar(t.bd, 'orcamento_agendamentos', id, { lembrete: 'hora:08:00', notif_id: 'um_dia:1440' });
  const avisos = () =>
    Object.values<{ titulo: string; data: string }>(JSON.parse(guardados.get('lembretes') ?? '{}'))
      .filter(({ titulo }) => titulo.startsWith('Lembrete às'))
      .map(({ titulo, data }) => `${diaCivilISO(new Date(data))} ${titulo.slice(-5)}`);
  await t.fullSync();
  await Promise.all([t.reprogramarLembretesDaAgenda(), t.reprogramarLembretesDaAgenda()]);
  expect(avisos()).toEqual([`${somarDias(DIA, -1)} 08:00`]);

  const mudar = async (campos: object) => {
    servico.armazem.gravar(1, 'orcamento_agendamentos', {
      ...noServico('orcamento_agendamentos', { descricao })[0],
      ...campos,
    });
    await t.fullSync();
    await t.reprogramarLembretesDaAgenda();
    return avisos();
  };
  expect(await mudar({ data_execucao: '2090-03-08', hora_inicio: '14:00' })).toEqual(['2090-03-07 14:00']);
  expect(await mudar({ status: 'cancelado' })).toEqual([]);
});

test('of hundreds of appointments, those of the coming days ring, and later ones when their time comes', async () => {
  const t = await ligar();
  const muitos = Array.from({ length: 520 }, (_, i) => ({
    titulo: `Longe ${i}`,
    data: somarDias(DIA, 30 + (i % 200)),
    hora: '10:00',
    notificacao_min: 60,
    notif_id: `longe:${i}`,
  }));
  await t.bd.transacao(async (tx) => {
    for (const compromisso of muitos) await t.inserir(tx, 'agenda_compromissos', compromisso);
  });
  await t.reprogramarLembretesDaAgenda();
  expect(lembretes()).toEqual([]);
  await t.agendar({ hora: '10:00', lembrete: 60 });
  expect(lembretes()).toEqual(['6 09:00']);
  vi.setSystemTime(new Date(`${somarDias(DIA, 29)}T09:00`));
  await t.reprogramarLembretesDaAgenda();
  expect(lembretes()).toContain(`${new Date(`${somarDias(DIA, 30)}T12:00`).getDate()} 09:00`);
});

test("without signal, too, a technician's reminder follows his visit", async () => {
  const [amanha, depois] = [1, 2].map((dias) => somarDias(diaCivilISO(), dias));
  const marcada = { origem_tipo: 'avulsa', titulo: 'Telhado', status: 'agendado', tecnico_id: 1, dia_inteiro: 0 };
  servico.armazem.gravar(1, 'agenda_visitas', { ...marcada, data: amanha, janela_inicio: '23:00' });
  const t = await ligar('cicero@demo.com.br');
  const { reprogramarLembretesVisitas } = await import('@/features/notificacoes/lembretesDeVisitas');
  await reprogramarLembretesVisitas();
  const avisos = () =>
    Object.values<{ titulo: string; corpo: string; data: string }>(JSON.parse(guardados.get('lembretes') ?? '{}'))
      .filter(({ corpo }) => corpo === 'Telhado')
      .map(({ titulo, data }) => `${titulo}: ${diaCivilISO(new Date(data))} ${new Date(data).getHours()}h`);
  expect(avisos()).toEqual([`Visita às 23:00: ${amanha} 22h`]);
  const [visita = { id: 0 }] = await t.ler<{ id: number }>("SELECT id FROM agenda_visitas WHERE titulo = 'Telhado'");
  const para = { data: depois ?? '', hora: '21:00', escolha: 'exato', chegadaAte: '' } as const;
  await t.remarcar(t.bd, visita, para, false);
  await vi.waitFor(() => expect(avisos()).toEqual([`Visita às 21:00: ${depois} 20h`]));
});

test('"Dia todo" takes the working day, also for conflicts and the reminder', async () => {
  const t = await ligar();
  await t.agendar({ hora: '16:00', tecnicoId: 1, lembrete: 0 });
  const diaTodo = { diaTodo: true, tecnicoId: 1, titulo: 'Obra' };
  expect(await t.conflitoDoCompromisso(t.bd, t.edicao(diaTodo))).toMatchObject({ hora: '16:00' });
  expect(await t.conflitoDoCompromisso(t.bd, t.edicao({ ...diaTodo, tipo: 'lembrete' }))).toBeNull();
  await t.agendar(diaTodo);
  expect(await t.evento()).toMatchObject({ titulo: 'Obra', hora: '08:00', duracao_min: 600 });
  expect(lembretes()).toEqual(['6 07:30']);
});

test("a colleague's message stays: a pull told of it while another waited here, or nobody could tell for a while", async () => {
  const { lerParaEditar, salvar } = await import('./editarConfiguracao');
  const modelos = ['atraso', 'chegada'].map((chave) => ({ chave, texto: '' }));
  const t = await ligar();
  const lido = await lerParaEditar(t.bd);
  await salvar(t.bd, { form: lido.form, mensagens: { atraso: 'Já vamos.' }, lido, modelos, podeAlterar: true });
  const dizer = (mensagens: object) => servico.armazem.gravarAjuste(1, 'agenda_config', { ...lido.form, mensagens });
  dizer({ chegada: 'Chegando.' });
  await t.pull();
  dizer({ chegada: 'Cheguei.' });
  servico.falhas.preparar({ caminho: '/sync', tipo: 'cair' });
  await t.push();
  await t.pull();
  await t.fullSync();
  const esperadas = { chegada: 'Cheguei.', atraso: 'Já vamos.' };
  expect(servico.armazem.lerAjuste(1, 'agenda_config')).toMatchObject({ mensagens: esperadas });
  const depois = await lerParaEditar(t.bd);
  expect(depois.mensagens).toEqual(esperadas);

  // No pull comes between what he says now and the next change here.
  dizer({ ...esperadas, chegada: 'Na porta.' });
  const mensagens = { ...esperadas, atraso: 'Dez minutos.' };
  await salvar(t.bd, { form: depois.form, mensagens, lido: depois, modelos, podeAlterar: true });
  await t.push();
  expect(servico.armazem.lerAjuste(1, 'agenda_config')).toMatchObject({
    mensagens: { chegada: 'Na porta.', atraso: 'Dez minutos.' },
  });
});

test('one changed setting comes back from the service with the others as they were', async () => {
  const t = await ligar();
  const { lerParaEditar, salvar } = await import('./editarConfiguracao');
  const lido = await lerParaEditar(t.bd);
  const form = { ...lido.form, jornada_min: 510 };
  await salvar(t.bd, { form, mensagens: {}, lido, modelos: [], podeAlterar: true });
  await t.fullSync();
  expect((await lerParaEditar(t.bd)).form).toEqual(form);
});

test('an edit writes only what the user changed', async () => {
  const t = await ligar();
  await t.agendar({ tecnicoId: 1 });
  await t.fullSync();
  const base = await t.lerCompromisso(t.bd, (await t.evento()).id);
  if (!base) throw new Error('not saved');
  const editar = (mudanca: Partial<Dados>) =>
    t.salvarCompromisso(t.bd, {
      base,
      tecnicos: t.tecnicos,
      dados: { ...t.abrirFormulario(base, t.tecnicos), ...mudanca },
    });
  await editar({});
  expect(await t.fila()).toEqual([]);

  servico.armazem.gravar(1, 'agenda_compromissos', {
    ...noServico('agenda_compromissos', { titulo: 'Reunião' })[0],
    local: 'Obra',
    duracao_min: 120,
  });
  await t.fullSync();
  await editar({ titulo: ' Vistoria ' });
  expect(await t.fila()).toEqual([
    { force: false, id: base.server_id, titulo: 'Vistoria', _base: { titulo: 'Reunião' } },
  ]);
  await editar({ hora: '14:00' });
  await t.fullSync();
  expect(noServico('agenda_compromissos', { titulo: 'Vistoria' })).toMatchObject([
    { hora: '14:00', local: 'Obra', duracao_min: 120 },
  ]);
});

test('an evaluation becomes a visit, whose window, confirmation and reminder follow a move', async () => {
  servico.armazem.gravarAjuste(1, 'agenda_config', { janela_chegada_padrao_min: 120, lembretes_ativo: true });
  const t = await ligar();
  await t.agendar({ tipo: 'avaliacao_orcamento', titulo: 'Telhado', hora: '08:00', tecnicoId: 1, lembrete: 60 });
  await t.agendar({ hora: '14:00', tecnicoId: 1, lembrete: 0 });
  await t.fullSync();
  const { id } = await t.evento();
  await t.atualizar(t.bd, 'agenda_visitas', id, { status: 'confirmado', confirmado_cliente_em: '2090-03-01' });
  const item = { id, tecnico_id: 1 };
  const para = { data: DIA, hora: '14:00', escolha: 'manter', chegadaAte: '10:00' } as const;
  await expect(t.remarcar(t.bd, item, { ...para, hora: '23:30', escolha: 'exato' }, false)).rejects.toThrow(
    'terminar no mesmo dia.',
  );
  await expect(t.remarcar(t.bd, item, { ...para, data: '2090-02-30' }, false)).rejects.toThrow(
    'Informe uma data válida.',
  );
  expect(await t.conflitoAoRemarcar(t.bd, item, para)).toMatchObject({ titulo: 'Reunião' });

  await t.remarcar(t.bd, item, para, true);
  const movida = {
    janela_inicio: '14:00',
    chegada_ate: '16:00',
    janela_fim: '15:00',
    status: 'agendado',
    confirmado_cliente_em: null,
  };
  expect(await t.ler(`SELECT * FROM agenda_visitas WHERE id = ${id}`)).toMatchObject([movida]);
  expect(lembretes()).toEqual(['6 13:00']);
  await t.fullSync();
  expect(noServico('agenda_visitas', { titulo: 'Telhado' })).toMatchObject([movida]);
});

test('an order without an hour, booked for eight, says so on another phone, and leaves the rest of the day free', async () => {
  const t = await ligar();
  const portao = { numero: '77', titulo: 'Portão', status: 'aberta', data_prevista: DIA, tecnico_id: 1 };
  const os = await t.criar('os', portao);
  await t.fullSync();
  expect(await t.evento()).toMatchObject({ hora: null });
  await t.agendarOsLocal(t.bd, os, DIA, '08:00', 60, 1, 'Cícero');
  await t.agendar({ hora: '10:00', tecnicoId: 1 });
  await t.fullSync();
  expect(await t.fila()).toEqual([]);
  const outro = await ligar();
  expect(await outro.carregarEventos(outro.bd, DIA, DIA)).toMatchObject([
    { titulo: 'Portão', hora: '08:00' },
    { titulo: 'Reunião', hora: '10:00' },
  ]);
});

test('what one person changes of an order without signal and then books is nobody else’s change', async () => {
  const t = await ligar();
  const { salvarEdicaoOs } = await import('@/negocio/ordens/edicao');
  const os = await t.criar('os', { numero: '77', titulo: 'Portão', status: 'aberta', data_prevista: DIA });
  await t.fullSync();
  let antes = DIA;
  for (const data_prevista of ['2090-03-08', '2090-03-09']) {
    await salvarEdicaoOs(t.bd, os, { data_prevista: antes }, { data_prevista });
    antes = data_prevista;
  }
  await t.agendarOsLocal(t.bd, os, '2090-03-10', '08:00', 60, 1, 'Cícero');
  for (let vez = 0; vez < 2; vez++) await t.fullSync();
  expect(await t.fila()).toEqual([]);
  expect(noServico('os', { titulo: 'Portão' })).toMatchObject([{ data_prevista: '2090-03-10T08:00:00' }]);
});

type Tecnico = { id: number; nome: string };
test.each<[string, (t: Awaited<ReturnType<typeof ligar>>, dia: string, tecnico: Tecnico) => Promise<unknown>]>([
  [
    'os',
    async (t, dia, { id, nome }) => {
      const [os = { id: 0 }] = await t.ler<{ id: number }>("SELECT id FROM os WHERE titulo = 'Portão'");
      await t.agendarOsLocal(t.bd, os.id, dia, '10:00', 60, id, nome);
    },
  ],
  [
    'avaliacao',
    async (t, data, tecnico) => {
      const [visita = { id: 0 }] = await t.ler<{ id: number }>("SELECT * FROM agenda_visitas WHERE titulo = 'Portão'");
      await t.remarcar(t.bd, visita, { data, hora: '10:00', escolha: 'manter', chegadaAte: '', tecnico }, false);
    },
  ],
])('a day that was refused, as the technician is busy, is sent with another one: %s', async (origem_tipo, marcar) => {
  const os = servico.armazem.gravar(1, 'os', { titulo: 'Portão', status: 'aberta' });
  const marcada = { data: DIA, dia_inteiro: 0, janela_inicio: '10:00', status: 'agendado', tecnico_id: 1 };
  servico.armazem.gravar(1, 'agenda_visitas', { titulo: 'Portão', origem_tipo, origem_id: os.id, ...marcada });
  const t = await ligar();
  const dia = somarDias(DIA, 1);
  const ocupado = { titulo: 'Medição', status: 'agendado', data: dia, hora: '10:00', duracao_min: 60, tecnico_id: 1 };
  servico.armazem.gravar(1, 'agenda_compromissos', ocupado);
  await marcar(t, dia, { id: 1, nome: 'Cícero' });
  await t.fullSync();
  expect(noServico('agenda_visitas', { titulo: 'Portão' })).toMatchObject([{ data: DIA }]);
  await marcar(t, dia, { id: 2, nome: 'Davi' });
  await t.fullSync();
  expect(noServico('agenda_visitas', { titulo: 'Portão' })).toMatchObject([{ data: dia, tecnico_id: 2 }]);
});

test("an order's date follows its visit; the route names records by the service's id, and they decide the view", async () => {
  const t = await ligar();
  const os = await t.criar('os', { numero: '77', status: 'aberta', data_prevista: `${DIA}T09:00:00` });
  expect(await t.atender(t.bd, { diaRota: DIA, abrirOs: os, editarVisita: true }, false)).toEqual({
    dia: DIA,
    visao: 'dia',
  });
  expect(await t.atender(t.bd, { abrirOs: os, editarVisita: true }, true)).toMatchObject({
    remarcar: { os_fallback: true, janela_inicio: '09:00' },
  });
  await t.fullSync();
  const visita = await t.evento();
  expect(await t.atender(t.bd, { diaRota: '2025-03-05', abrirVisita: visita.server_id ?? 0 }, true)).toEqual({
    dia: DIA,
    visao: 'operacao',
    detalhar: visita,
  });
  expect(await t.atender(t.bd, { diaRota: '2025-3-5', abrirVisita: 99_999 }, true)).toEqual({
    alerta: ['Atendimento indisponível', expect.any(String)],
  });

  await t.reagendarPorDrag(t.bd, visita, '2090-03-09');
  expect(await t.ler(`SELECT data_prevista, hora_prevista, _dirty FROM os WHERE id = ${os}`)).toEqual([
    { data_prevista: '2090-03-09', hora_prevista: '09:00', _dirty: 0 },
  ]);
});

test('teams and swaps change on the service at once, or not at all', async () => {
  const t = await ligar();
  const motivo = (tarefa: Promise<unknown>) => tarefa.catch((erro) => t.erroDe(erro, 'Recusada'));
  const equipes = async () =>
    (await t.carregarEquipes(t.bd)).map((equipe) => `${equipe.nome}: ${t.nomesDaEquipe(equipe)}`);
  const nova = { nome: 'Solar', cor: '#16a34a', membros: [3], responsavel_id: 3 };
  expect(await motivo(t.salvarEquipe(t.bd, undefined, nova))).toBe('Valdir Moreira já está em outra equipe.');
  servico.falhas.preparar({ caminho: '/equipes', tipo: 'cair' });
  expect(await motivo(t.excluirEquipe(t.bd, 1))).toBe('Sem conexão. Equipes só mudam com internet.');
  expect(await equipes()).toEqual(['Instalações: Cícero, Tainá e Valdir']);

  const [aberta] = await t.carregarEquipes(t.bd);
  // A colleague has put somebody into it since.
  servico.armazem.gravar(1, 'tecnicos', { nome: 'Lia', ativo: 1, equipe_id: aberta?.id });
  await t.salvarEquipe(t.bd, aberta, { ...nova, nome: 'Trio', membros: [1, 2], responsavel_id: 2 });
  await t.salvarEquipe(t.bd, undefined, nova);
  expect(await equipes()).toEqual(['Solar: Valdir', 'Trio: Tainá, Cícero e Lia']);
  await t.excluirEquipe(t.bd, 1);
  await t.fullSync();
  expect(await equipes()).toEqual(['Solar: Valdir']);

  const id = await t.criar('agenda_visitas', {
    origem_tipo: 'avaliacao',
    titulo: 'Telhado',
    data: DIA,
    janela_inicio: '10:00',
    tecnico_id: 1,
    auxiliares_json: '[2]',
  });
  const troca = { sai: 2, entra: 3, motivo: 'faltou', texto: null };
  const outra = { origem_tipo: 'avaliacao', titulo: 'Muro', data: DIA, janela_inicio: '10:30', tecnico_id: 3 };
  const noCaminho = await t.inserir(t.bd, 'agenda_visitas', outra);
  expect(await t.conflitoDaTroca(t.bd, id, { id: 3 })).toMatchObject({ titulo: 'Muro' });
  await t.bd.runAsync('DELETE FROM agenda_visitas WHERE id = ?', [noCaminho]);
  expect(await t.trocarPessoa(t.bd, id, troca)).toBe(false);
  await t.fullSync();
  await t.trocarPessoa(t.bd, (await t.evento()).id, troca);
  expect(await t.ocupacaoDoDia(t.bd, DIA)).toEqual({ 1: [{ ini: 600, fim: 660 }], 3: [{ ini: 600, fim: 660 }] });
  expect(noServico('agenda_visitas', { titulo: 'Telhado' })).toMatchObject([{ tecnico_id: 1, auxiliares_json: '[3]' }]);
});

test('days off made without signal reach their member; those removed before never arrive, and a removed one revives', async () => {
  const t = await ligar();
  const dados = {
    nome: ' Bia ',
    cargo: '',
    email: '',
    telefone: '',
    cor_agenda: '#00B7C2',
    status: 'ativo',
    tecnico_id: null,
  };
  const bia = await t.salvarMembro(t.bd, undefined, dados);
  const remover = async (dia: string) => t.removerFalta(t.bd, (await t.lerFaltas(t.bd, dia, dia))[0]?.id ?? 0);
  await t.marcarDisponib(t.bd, bia, DIA, 'folga');
  await t.marcarDisponib(t.bd, bia, '2090-03-07', 'ferias');
  await remover('2090-03-07');
  await t.adicionarDia(t.bd, DIA, '', null);
  await t.removerDia(t.bd, (await t.listarDias(t.bd)).at(-1)?.id ?? 0);
  await t.fullSync();
  const dela = () =>
    noServico('equipe_disponibilidade', { membro_id: noServico('equipe_membros', { nome: 'Bia' })[0]?.id });
  expect(dela()).toMatchObject([{ data: DIA, tipo: 'folga' }]);
  expect(noServico('agenda_dias_nao_uteis', { data: DIA })).toEqual([]);

  await remover(DIA);
  await t.marcarDisponib(t.bd, bia, DIA, 'meio_periodo');
  await t.fullSync();
  expect(dela()).toMatchObject([{ data: DIA, tipo: 'meio_periodo' }]);
  await remover(DIA);
  await t.fullSync();
  expect([dela(), await t.fila()]).toEqual([[], []]);
});

test('the way to an address: by road, and as the crow flies without an answer', async () => {
  const t = await ligar();
  const aqui = { latitude: -19.9, longitude: -43.9 };
  expect(await t.procurarEndereco('Rua das Acácias, 10, Recife')).toMatchObject({ latitude: expect.closeTo(-8.05, 0) });
  const la = { latitude: -19.98993, longitude: -43.9 };
  expect(await t.tracarRota(aqui, la)).toMatchObject({ aproximada: false, pontos: [aqui, la, la] });
  servico.falhas.preparar({ caminho: '/agenda/rota', tipo: 'cair' });
  expect(await t.tracarRota(aqui, la)).toMatchObject({ aproximada: true, dist: '13,5 km', tempo: '29 min' });
});
