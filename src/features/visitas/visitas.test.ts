import { EMPRESA_DEMO } from '@service/demo';
import { novoBanco } from '@tests/node/bancoDeTeste';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { cancelarAutoPush } from '@/core/db/fila';
import { inserir, type Registro } from '@/core/db/linhas';
import { DESDE_O_INICIO } from '@/core/sync/espera/falhas';
import { carregarOperacao } from '@/negocio/operacao/dia';
import { fechada, visitasDaOs } from '@/negocio/visitas/visita';
import { agendarOsLocal } from './agendarOs';
import { registrarChegadaLocal } from './chegada';
import { carregarDetalheEvento } from './detalheDoEvento';
import { foneDe } from './jornada/apresentacao';
import { carregarJornada, carregarPartes } from './jornada/jornada';
import { confirmarClienteLocal, osJaEncerrada, registrarResultadoLocal } from './registros';

const DIA = '2030-03-05';
let bd: Banco;

beforeEach(async () => {
  bd = await novoBanco();
  await inserir(bd, 'tecnicos', { id: 1, nome: 'Ana', usuario_id: 11 });
  await inserir(bd, 'tecnicos', { id: 2, nome: 'Beto' });
});
afterEach(() => {
  cancelarAutoPush();
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

const os = (id: number, mais: Registro = {}) => inserir(bd, 'os', { id, server_id: id, numero: `OS-${id}`, ...mais });
const visita = (id: number, origem_id: number, mais: Registro = {}) =>
  inserir(bd, 'agenda_visitas', {
    id,
    server_id: id,
    origem_tipo: 'os',
    origem_id,
    titulo: `V${id}`,
    data: DIA,
    tecnico_id: 1,
    ...mais,
  });
const ler = (sql: string) => bd.getAllAsync<Registro>(sql);
const ids = (lista: readonly { id: number }[]) => lista.map(({ id }) => id);
const parcial = { registro_id: 'r', resultado: 'parcial', proxima_acao: 'Voltar', responsavel_nome: 'Ana' } as const;
const fila = async () =>
  (await carregarOperacao(bd, DIA, 'all', 1)).fila.map((um) => `${um.titulo} ${um.categoria}: ${um.motivo}`);

describe('the day’s operation', () => {
  test('shows each user what is theirs', async () => {
    await os(1, { tecnico_id: 2 });
    await visita(1, 1, { janela_inicio: '10:00' });
    await visita(2, 1, { tecnico_id: 2, auxiliares_json: '["1"]' });
    await visita(3, 1, { tecnico_id: 2, janela_inicio: '08:00' });
    const hoje = async (escopo: string, usuario: number, tecnico?: number) =>
      ids((await carregarOperacao(bd, DIA, escopo, usuario, true, 'all', tecnico)).hoje);
    expect([await hoje('all', 9), await hoje('team', 11), await hoje('own', 11)]).toEqual([[2, 3, 1], [2, 1], [1]]);
    expect(await hoje('all', 9, 2)).toEqual([2, 3]);
    expect(await carregarOperacao(bd, DIA, 'own', 9)).toMatchObject({ hoje: [], fila: [], equipe: [] });
    expect((await carregarOperacao(bd, DIA, 'all', 11, true, 'assigned')).hoje[0]?.os_local_id).toBeUndefined();
  });

  test('tells who is late, who is free, and what is still to be decided', async () => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${DIA}T10:00`) });
    await os(1);
    await os(2, { data_prevista: DIA });
    await os(3, { retorno_necessario: 1 });
    await os(4);
    const confirmada = { confirmado_cliente_em: 'ontem' };
    await visita(1, 4, { janela_inicio: '09:46', ...confirmada });
    await visita(2, 4, { janela_inicio: '09:44' });
    await inserir(bd, 'tecnicos', { id: 3, nome: 'Caio, que saiu', ativo: 0 });
    await visita(3, 4, { data: '2030-03-01', tecnico_id: 3 });
    await visita(4, 1, { janela_inicio: '07:00', status: 'concluido', tecnico_id: 2 });
    for (const erro of [{ falha_permanente: 1 }, { erro_msg: '[CONFLITO_AGENDA] ocupado' }])
      await inserir(bd, 'sync_queue', {
        entidade: 'agenda_visitas',
        entidade_id: 1,
        operacao: 'update',
        payload: {},
        ...erro,
      });

    const { atrasadas, equipe } = await carregarOperacao(bd, DIA, 'all', 1);
    expect(ids(atrasadas)).toEqual([3, 2]);
    expect(equipe.map(({ estado }) => estado)).toEqual(['Com atendimentos hoje', 'Sem atendimento atribuído hoje']);
    expect(await fila()).toEqual([
      'V3 equipe: Visita sem responsável',
      'V2 confirmacao: Registrar a resposta do cliente',
      'OS-1 agendamento: Preparar atendimento',
      'OS-2 equipe: Preparar atendimento',
      'OS-3 retorno: Retorno ainda sem visita programada',
    ]);
    const contexto = { escopoAgenda: 'all', usuarioId: 1, podeOs: true, escopoOs: 'all' };
    const detalhe = (id: number) => carregarDetalheEvento(bd, { fonte: 'agenda_visita', id, data: DIA }, contexto);
    expect(await detalhe(1)).toMatchObject({ os_local_id: 4, sincronizacao: 'Conflito precisa de decisão' });
    expect(await detalhe(99)).not.toHaveProperty('id');
  });

  test('a return that is booked for a colleague is not asked for again', async () => {
    await os(1, { retorno_necessario: 1, tecnico_id: 2, data_prevista: DIA });
    await inserir(bd, 'os_tecnicos', { os_id: 1, usuario_id: 11, id_tecnico: 1 });
    await visita(1, 1, { status: 'concluido', data: '2030-03-04', check_out_em: '2030-03-04 15:00:00' });
    const daAna = async () => [
      ...(await carregarOperacao(bd, DIA, 'team', 11, true, 'assigned')).fila,
      ...(await carregarOperacao(bd, DIA, 'all', 9, true, 'all', 1)).fila,
    ];
    expect(await daAna()).toMatchObject([{ categoria: 'retorno' }, { categoria: 'retorno' }]);
    await visita(2, 1, { tecnico_id: 2 });
    expect(await daAna()).toEqual([]);
  });

  test('nobody is asked about the booked visit of an order that was finished before its day', async () => {
    await os(1, { status: 'concluida' });
    await visita(1, 1, { tecnico_id: null });
    await visita(2, 1, { data: '2030-03-01' });
    await visita(3, 1, { tecnico_id: null, check_in_em: '2030-03-05 12:00:00', confirmado_cliente_em: 'ontem' });
    expect(await fila()).toEqual(['V3 equipe: Visita sem responsável']);
    const { atrasadas, hoje } = await carregarOperacao(bd, DIA, 'all', 1);
    expect([ids(atrasadas), ids(hoje)]).toEqual([[], [1, 3]]);
    await bd.runAsync('UPDATE agenda_visitas SET tecnico_id = 1 WHERE id = 1');
    const proxima = async () => (await carregarJornada(bd, DIA, { usuarioId: 11, podeOs: true, escopoOs: 'all' })).foco;
    expect(await proxima()).toBeNull();
    await bd.runAsync("UPDATE os SET status = 'aberta'");
    expect(await proxima()).toMatchObject({ id: 1 });
    await bd.runAsync('UPDATE agenda_visitas SET tecnico_id = NULL');
    expect(await fila(), 'reopened').toContain('V1 equipe: Visita sem responsável');
  });

  test('a visit needs somebody else once its technician is off on its day, unless he came all the same', async () => {
    await os(1);
    const confirmada = { confirmado_cliente_em: 'ontem' };
    await visita(1, 1, confirmada);
    await visita(2, 1, { data: '2030-03-06', ...confirmada });
    await visita(3, 1, { data: '2030-03-06', ...confirmada, check_in_em: '2030-03-06 12:00:00' });
    expect(await fila()).toEqual([]);
    await inserir(bd, 'agenda_dias_nao_uteis', { data: '2030-03-06', tecnico_id: 1 });
    expect(await fila()).toEqual(['V2 equipe: O responsável está de folga neste dia']);
  });

  test('a travel belongs to the local day on which it began', async () => {
    vi.stubEnv('TZ', 'America/Sao_Paulo');
    await os(1);
    await visita(1, 1);
    await visita(2, 1, { data: '2030-03-04', check_in_em: '2030-03-04 12:00:00' });
    await inserir(bd, 'os_apontamentos', {
      os_id: 1,
      tipo: 'deslocamento',
      inicio: '2030-03-05T01:00:00.000Z',
      fim: 'x',
    });
    const { lista, anteriores } = await carregarJornada(bd, DIA, { usuarioId: 11, podeOs: true, escopoOs: 'all' });
    expect(await Promise.all([...lista, ...anteriores].map((uma) => carregarPartes(bd, uma)))).toMatchObject([
      { visitaId: 1, teveDeslocamento: false, outrasVisitas: 1 },
      { visitaId: 2, teveDeslocamento: true },
    ]);
  });
});

describe('scheduling', () => {
  test.each([
    [DIA, '09:00', 14, 'Informe data, hora e duração válidas'],
    [DIA, '09:00', 30.5, 'Data ou duração inválida'],
    ['2030-02-29', '09:00', 60, 'Data ou duração inválida'],
    [DIA, '23:30', 30, 'O atendimento precisa terminar no mesmo dia'],
    [DIA, '09:00', 60, 'OS indisponível para agendamento'],
  ])('refuses %s %s for %d minutes', async (data, hora, duracao, queixa) => {
    await os(1, { status: 'faturada' });
    await expect(agendarOsLocal(bd, 1, data, hora, duracao, 1, 'Ana')).rejects.toThrow(queixa);
  });

  test('a confirmed visit that moves needs a new confirmation; one under way stays', async () => {
    await os(1);
    await visita(1, 1, { janela_inicio: '08:00', chegada_ate: '10:00', equipe_id: 5 });
    await confirmarClienteLocal(bd, { id: 1 }, 'telefone');
    await confirmarClienteLocal(bd, { id: 1 }, 'outro');
    expect(await ler('SELECT status FROM agenda_visitas JOIN sync_queue')).toEqual([{ status: 'confirmado' }]);
    expect(await agendarOsLocal(bd, 1, '2030-03-06', '13:30', 60, 2, 'Beto')).toBe(1);
    expect(await ler('SELECT * FROM agenda_visitas')).toMatchObject([
      { status: 'agendado', confirmado_cliente_em: null, chegada_ate: '15:30', janela_fim: '14:30', equipe_id: 5 },
    ]);
    await registrarChegadaLocal(bd, 1);
    expect(await agendarOsLocal(bd, 1, '2030-03-07', '09:00', 60, 2, 'Beto')).toBeLessThan(0);
  });

  test("a visit that the office books has the phone of its order's client", async () => {
    await inserir(bd, 'clientes', { id: 5, nome: 'Dona Zélia Prado', celular: '11 91234-5678' });
    await os(1, { cliente_id: 5, cliente_nome: 'Dona Zélia' });
    const id = await agendarOsLocal(bd, 1, DIA, '09:00', 60, 1, 'Ana');
    const quem = { usuarioId: 11, podeOs: true, escopoOs: 'all' };
    const dia = await carregarJornada(bd, DIA, quem);
    expect(dia.lista.map((uma) => foneDe(uma, dia))).toEqual(['11 91234-5678']);
    const evento = { fonte: 'agenda_visita', id, data: DIA };
    expect(await carregarDetalheEvento(bd, evento, { ...quem, escopoAgenda: 'all' })).toMatchObject({
      cli_nome: 'Dona Zélia',
      cli_fone: '11 91234-5678',
    });
  });

  test('a visit without a place takes place where its order does', async () => {
    await os(1, { latitude: -19.93, longitude: -43.94 });
    await visita(1, 1);
    await visita(2, 1, { latitude: -20.1, longitude: -44.2 });
    const quem = { usuarioId: 11, podeOs: true, escopoOs: 'all', escopoAgenda: 'all' };
    const detalhes = [1, 2].map((id) => carregarDetalheEvento(bd, { fonte: 'agenda_visita', id, data: DIA }, quem));
    expect(await Promise.all(detalhes)).toMatchObject([
      { latitude: -19.93, longitude: -43.94 },
      { latitude: -20.1, longitude: -44.2 },
    ]);
  });

  test('an unsent order moves its own visit, not that of the order whose name is its local id', async () => {
    await os(7, { server_id: null });
    await os(8, { server_id: 7 });
    await visita(1, 7);
    const propria = await agendarOsLocal(bd, 7, '2030-03-06', '09:00', 60, 1, 'Ana');
    expect(await agendarOsLocal(bd, 7, '2030-03-07', '09:00', 60, 1, 'Ana')).toBe(propria);
    expect(await agendarOsLocal(bd, 8, '2030-03-08', '09:00', 60, 1, 'Ana')).toBe(1);
    expect((await carregarOperacao(bd, DIA, 'all', 1)).visitasPermitidas).toMatchObject([
      { id: propria, os_local_id: 7, data: '2030-03-07' },
      { id: 1, os_local_id: 8, data: '2030-03-08' },
    ]);
  });
});

describe('on site', () => {
  test('two taps make one arrival, and a second result changes nothing', async () => {
    await os(1);
    await visita(1, 1);
    const chegadas = await Promise.all([registrarChegadaLocal(bd, 1), registrarChegadaLocal(bd, 1)]);
    expect(chegadas).toEqual(['registrada', 'ja_registrada']);
    await expect(registrarResultadoLocal(bd, { id: 1 }, { ...parcial, proxima_acao: ' ' })).rejects.toThrow(
      'próxima ação',
    );
    await expect(registrarResultadoLocal(bd, { id: 1 }, { ...parcial, retorno_data: '2030-02-30' })).rejects.toThrow(
      'Data desejada',
    );
    await registrarResultadoLocal(bd, { id: 1 }, { ...parcial, resultado: 'cliente_ausente' });
    await expect(registrarResultadoLocal(bd, { id: 1 }, parcial)).rejects.toThrow('já encerrada');
    await expect(confirmarClienteLocal(bd, { id: 1 }, 'outro')).rejects.toThrow('não pode ser confirmada');
    expect(await ler('SELECT v.status, motivo_codigo, motivo FROM agenda_visitas v JOIN os_pendencias')).toEqual([
      { status: 'cancelado', motivo_codigo: 'cliente_ausente', motivo: 'cliente' },
    ]);
    expect(await ler('SELECT id FROM sync_queue')).toHaveLength(2);
  });

  test('a next step that is left after the order was called done waits in no list', async () => {
    await os(1, { status: 'concluida' });
    await os(2);
    await visita(1, 1);
    await visita(2, 2);
    await visita(3, 3); // its order is not on this phone
    await visita(4, 1, { origem_tipo: 'avaliacao' });
    for (const id of [1, 2, 3, 4]) await registrarResultadoLocal(bd, { id }, parcial);
    expect(await fila()).toEqual(['OS-2 retorno: Voltar']);
    expect(await Promise.all([1, 2, 3, 4].map((id) => osJaEncerrada(bd, id)))).toEqual([true, false, false, false]);
  });

  test('a visit that the office has closed stays closed when an arrival without signal comes in after it', async () => {
    const servico = await abrirServico();
    const fone = await ligarTelefone(servico.endereco);
    await fone.fullSync();
    const osId = await fone.criar('os', { numero: 'OS-X', titulo: 'Portão', status: 'aberta' });
    const id = await agendarOsLocal(fone.bd, osId, DIA, '09:00', 60, 1, 'Cícero');
    await fone.fullSync();
    const noServico = () => servico.armazem.listar(EMPRESA_DEMO, 'agenda_visitas').find(({ data }) => data === DIA);
    const resultado_visita_json = JSON.stringify({ ...parcial, resultado: 'realizado' });
    servico.armazem.gravar(EMPRESA_DEMO, 'agenda_visitas', {
      ...noServico(),
      id: Number(noServico()?.id),
      status: 'concluido',
      resultado_visita_json,
    });
    const [{ id: local } = { id }] = await fone.ler<{ id: number }>(
      `SELECT id FROM agenda_visitas WHERE data = '${DIA}'`,
    );
    await registrarChegadaLocal(fone.bd, local);
    await fone.fullSync();
    expect(noServico()).toMatchObject({ status: 'em_execucao', check_in_em: expect.any(String) });
    expect((await visitasDaOs(fone.bd, osId)).map(fechada)).toEqual([true]);
  });

  test('a visit that was moved and closed without signal does not make the phone fetch everything again', async () => {
    const servico = await abrirServico();
    const fone = await ligarTelefone(servico.endereco);
    await fone.fullSync();
    const osId = await fone.criar('os', { numero: 'OS-X', titulo: 'Portão', status: 'aberta' });
    await agendarOsLocal(fone.bd, osId, DIA, '09:00', 60, 1, 'Cícero');
    await fone.fullSync();
    const id = await agendarOsLocal(fone.bd, osId, DIA, '15:00', 60, 1, 'Cícero');
    await registrarResultadoLocal(fone.bd, { id }, { ...parcial, resultado: 'realizado' });
    await fone.fullSync();
    expect(await configGet(fone.bd, 'last_sync')).not.toBe(DESDE_O_INICIO);
  });

  test('a partial visit and its return, all without signal, reach the service as one settled pendency', async () => {
    const servico = await abrirServico();
    const fone = await ligarTelefone(servico.endereco);
    await fone.fullSync();
    bd = fone.bd;
    const osId = await fone.criar('os', { numero: 'OS-X', titulo: 'Portão', status: 'aberta' });
    const primeira = await agendarOsLocal(bd, osId, DIA, '09:00', 60, 1, 'Cícero');
    await registrarResultadoLocal(bd, { id: primeira }, parcial);
    expect(await fila()).toContain('Portão retorno: Voltar');
    const retorno = await agendarOsLocal(bd, osId, '2030-03-06', '09:00', 60, 1, 'Cícero', false, true, null, primeira);
    await registrarResultadoLocal(bd, { id: retorno }, { registro_id: 'r2', resultado: 'realizado' });
    expect((await fila()).join()).not.toContain('Portão');

    await fone.fullSync();
    await fone.fullSync();
    const pendencias = servico.armazem
      .listar(EMPRESA_DEMO, 'os_pendencias')
      .filter(({ descricao }) => descricao === 'Voltar');
    expect(pendencias).toMatchObject([{ status: 'resolvida' }]);
    expect(await ler(`SELECT status, server_id, _dirty FROM os_pendencias WHERE os_id = ${osId}`)).toEqual([
      { status: 'resolvida', server_id: pendencias[0]?.id, _dirty: 0 },
    ]);
    expect(await ler('SELECT * FROM sync_queue')).toEqual([]);
  });
});
