import { novoBanco } from '@tests/node/bancoDeTeste';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { Banco } from '@/core/db/banco';
import { cancelarAutoPush } from '@/core/db/fila';
import { inserir, type Registro } from '@/core/db/linhas';
import { resumoTrajeto } from '@/core/distancias';
import { type AgendaConfig, validarHorarios } from '@/negocio/agenda/configuracao';
import { checarConflitoAgenda } from '@/negocio/agenda/conflito';
import { feriadoEm, feriadosDoAno } from '@/negocio/agenda/feriados';
import { avisoDaData, proximosHorarios, slotsDoDia } from '@/negocio/agenda/horariosLivres';
import { alertar } from '@/platform/alertas';
import { capacidadePorDia, capacidadePorTecnico, mostraEquipe } from './capacidade';
import { lerParaEditar, salvar } from './editarConfiguracao';

vi.mock('@/platform/alertas', () => ({ alertar: vi.fn() }));

const SEGUNDA = '2026-03-02';
const SABADO = '2026-03-07';
const ANA = 1;
const BETO = 2;

let bd: Banco;
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 2, 7) });
  bd = await novoBanco();
  await inserir(bd, 'tecnicos', { id: ANA, nome: 'Ana' });
  await inserir(bd, 'tecnicos', { id: BETO, nome: 'Beto' });
});
afterEach(() => {
  vi.useRealTimers();
  cancelarAutoPush();
});

const visita = (janela_inicio: string, duracao_prevista_min: number, mais: Registro = {}) =>
  inserir(bd, 'agenda_visitas', {
    origem_tipo: 'avulsa',
    titulo: 'Alarme',
    data: SEGUNDA,
    janela_inicio,
    duracao_prevista_min,
    tecnico_id: ANA,
    ...mais,
  });
const trabalham = (modo: string) => inserir(bd, 'agenda_config', { id: 1, modo_equipe: modo });
/** Marked in the team's calendar. */
async function marcarFalta(tecnico_id: number, data: string, tipo = 'folga') {
  const membro_id = await inserir(bd, 'equipe_membros', { nome: 'X', tecnico_id });
  await inserir(bd, 'equipe_disponibilidade', { membro_id, data, tipo });
}

test('holidays move with Easter', () => {
  const dias = ['2026-02-17', '2026-04-03', '2025-06-19', '2026-12-25T08:00', '2000-04-21', '2026-04-05', 'abc', null];
  expect(dias.map(feriadoEm)).toEqual([
    ...['Carnaval', 'Sexta-feira Santa', 'Corpus Christi', 'Natal', 'Sexta-feira Santa'],
    ...[null, null, null],
  ]);
  expect(Object.keys(feriadosDoAno(2026)).slice(0, 4)).toEqual([
    '2026-01-01',
    '2026-02-17',
    '2026-04-03',
    '2026-04-21',
  ]);
});

describe('the settings', () => {
  test.each<[Partial<AgendaConfig>, string]>([
    [{ jornada_fim: '24:00' }, 'Informe o fim do expediente no formato 24 horas, como 07:00 (recebido: "24:00").'],
    [{ jornada_fim: '08:00' }, 'na mesma hora'],
    [{ jornada_fim: '07:00' }, 'vira a noite'],
    [{ almoco_inicio: '13:00', almoco_fim: '12:00' }, 'O almoço precisa terminar'],
    [{ almoco_inicio: '07:00', almoco_fim: '08:00' }, 'fora do expediente'],
    [{ almoco_inicio: '08:00', almoco_fim: '18:00' }, 'expediente inteiro'],
    [{ almoco_inicio: '', hora_min: '20:00', hora_max: '07:00' }, 'A grade'],
  ])('%j is refused', (horas, queixa) => {
    expect(validarHorarios({ jornada_inicio: '08:00', jornada_fim: '18:00', ...horas })).toContain(queixa);
  });

  test('only what the user changed, and may change, is queued', async () => {
    await inserir(bd, 'agenda_config', { id: 1, jornada_inicio: '07:30:00', mensagens: { atraso: 'Já vou' } });
    const lido = await lerParaEditar(bd);
    const edicao = { ...lido, lido, modelos: [{ chave: 'atraso', texto: 'Atrasei' }], podeAlterar: false };
    expect(await salvar(bd, edicao)).toBe(true);
    expect(await salvar(bd, { ...edicao, form: { ...lido.form, dias_semana: '' } })).toBe(false);
    expect(alertar).toHaveBeenCalledWith('Agenda', 'Escolha pelo menos um dia de trabalho.');
    await salvar(bd, { ...edicao, form: { ...lido.form, jornada_min: 480, mostrar_fds: 0 } });
    await salvar(bd, { ...edicao, mensagens: { atraso: ' Atrasei ' } });
    expect(await bd.getAllAsync('SELECT payload FROM sync_queue')).toEqual([
      { payload: '{"mostrar_fds":false}' },
      { payload: '{"_mensagens":{"atraso":""},"_textos":{"atraso":"Já vou"}}' },
    ]);
    expect(await bd.getFirstAsync('SELECT mostrar_fds, jornada_min, mensagens, _dirty FROM agenda_config')).toEqual({
      mostrar_fds: 0,
      jornada_min: null,
      mensagens: null,
      _dirty: 1,
    });
  });
});

describe('capacity', () => {
  test.each<[string, string, number, Registro, object]>([
    [SEGUNDA, '09:00', 60, {}, { livre: 480, manhaLivre: 180, pct: 11, rotulo: 'Estimativa · 8h livres' }],
    [SEGUNDA, '08:00', 429, {}, { nivel: 'livre', rotuloCurto: '~ Só à tarde' }],
    [SEGUNDA, '13:00', 430, {}, { nivel: 'quase', rotuloCurto: '~ Só de manhã' }],
    [SEGUNDA, '08:00', 540, { status: 'concluido' }, { nivel: 'lotado', rotuloCurto: '~ Lotado' }],
    [SEGUNDA, '08:00', 60, { tipo: 'cobranca' }, { ocupado: 0 }],
    [SABADO, '08:00', 90, {}, { nivel: 'fechado', rotulo: 'Estimativa · Fora do expediente · 1h30 marcadas' }],
  ])('%s with a visit at %s of %i minutes', async (dia, hora, minutos, mais, esperado) => {
    await trabalham('junta');
    await visita(hora, minutos, { data: `${dia}T00:00:00`, ...mais });
    expect((await capacidadePorDia(bd, SEGUNDA, SABADO))[dia]).toMatchObject(esperado);
  });

  test('a team adds up; an order counts once, an auxiliary for himself', async () => {
    await trabalham('independente');
    await marcarFalta(BETO, '2026-03-03', 'ferias');
    await marcarFalta(ANA, '2026-03-03', 'meio_periodo');
    await inserir(bd, 'os', { server_id: 7, data_prevista: SEGUNDA });
    await inserir(bd, 'os', { server_id: 8, data_prevista: SEGUNDA });
    await visita('09:00', 60, { origem_tipo: 'os', origem_id: 7, auxiliares_json: [BETO] });
    const dias = await capacidadePorDia(bd, SEGUNDA, '2026-03-03');
    expect(Object.values(dias).map((dia) => dia?.rotuloCurto)).toEqual([
      '~ 16h livres na equipe',
      '~ 9h livres na equipe',
    ]);
    const tecnicos = Object.values(await capacidadePorTecnico(bd, SEGUNDA));
    expect(tecnicos.map((t) => t?.medidor)).toEqual(['1h sem dono', 'Estimativa · 1h / 9h', 'Estimativa · 1h / 9h']);
  });

  test('until a way of working is chosen, the number of technicians tells: it is shown, and not stored', async () => {
    const mes = async () => (await capacidadePorDia(bd, SEGUNDA, SEGUNDA))[SEGUNDA]?.capacidade;
    expect([await mes(), await mostraEquipe(bd)]).toEqual([1080, true]);
    const lido = await lerParaEditar(bd);
    const form = { ...lido.form, mostrar_fds: 0 };
    await salvar(bd, { form, mensagens: {}, lido, modelos: [], podeAlterar: true });
    expect(await bd.getAllAsync('SELECT payload FROM sync_queue')).toEqual([{ payload: '{"mostrar_fds":false}' }]);
    expect([lido.form.modo_equipe, await mes()]).toEqual(['independente', 1080]);
    await bd.runAsync('UPDATE tecnicos SET ativo = 0 WHERE id = ?', [BETO]);
    expect([await mes(), await mostraEquipe(bd)]).toEqual([540, false]);
  });
});

describe('conflicts', () => {
  const checar = (...resto: [string | null, Parameters<typeof checarConflitoAgenda>[5]?]) =>
    checarConflitoAgenda(bd, { id: ANA, nome: 'Ana' }, SEGUNDA, resto[0], 60, resto[1]);

  test.each<[string, Registro, string]>([
    ['os', { numero: '7', data_prevista: SEGUNDA, hora_prevista: '10:00' }, 'OS #7 já ocupa Ana nesse dia'],
    ['agenda_compromissos', { titulo: 'Banco', data: SEGUNDA, hora: '10:00' }, 'Banco já ocupa Ana nesse dia às 10:00'],
    [
      'orcamento_agendamentos',
      { orcamento_id: 5, data_execucao: SEGUNDA, hora_inicio: '10:00' },
      'Agendamento do orçamento #12 já ocupa Ana nesse dia às 10:00',
    ],
    [
      'agenda_visitas',
      {
        origem_tipo: 'x',
        titulo: 'Cerca',
        data: SEGUNDA,
        janela_inicio: '10:00',
        tecnico_id: BETO,
        auxiliares_json: [ANA],
      },
      'Cerca já ocupa Ana nesse dia às 10:00',
    ],
  ])('%s at ten', async (tabela, linha, motivo) => {
    await inserir(bd, 'orcamentos', { id: 5, numero: '12' });
    const id = await inserir(bd, tabela, { tecnico_id: ANA, ...linha });
    const conflito = await checar('09:30');
    expect(conflito?.motivo).toBe(motivo);
    expect(await checar(null)).toEqual(conflito);
    expect(await checar('09:00')).toBeNull();
    expect(await checar('09:30', conflito && { fonte: conflito.fonte, id })).toBeNull();
  });

  test('a job reserved in a quote is in the way until its end', async () => {
    await inserir(bd, 'orcamentos', { id: 5 });
    const horario = { data_execucao: SEGUNDA, hora_inicio: '19:00', hora_fim: '23:00' };
    await inserir(bd, 'orcamento_agendamentos', { orcamento_id: 5, tecnico_id: ANA, ...horario });
    expect(await checar('22:30')).toMatchObject({ hora: '19:00' });
  });

  test('who is off is not free, whatever the hour; half a day off is no answer', async () => {
    await marcarFalta(ANA, SEGUNDA);
    expect(await checar('09:00')).toMatchObject({ motivo: 'Ana está de folga neste dia.' });
    const id = await visita('09:30', 60);
    expect(await checar('09:00'), 'a clash is told first').toMatchObject({ titulo: 'Alarme' });
    await bd.runAsync('DELETE FROM agenda_visitas WHERE id = ?', [id]);
    await bd.runAsync("UPDATE equipe_disponibilidade SET tipo = 'meio_periodo'");
    expect(await checar('09:00')).toBeNull();
    await inserir(bd, 'agenda_dias_nao_uteis', { data: SEGUNDA, descricao: 'Recesso' });
    expect((await checar('09:00'))?.motivo).toBe('A empresa não trabalha neste dia (Recesso).');
  });

  test('an order is not in the way of its own visit; a contract takes the day, also by name', async () => {
    const id = await inserir(bd, 'os', { server_id: 7 });
    await visita('09:00', 60, { origem_tipo: 'os', origem_id: 7 });
    expect(await checar('09:00', { fonte: 'os', id })).toBeNull();
    await inserir(bd, 'contrato_visitas', { contrato_id: 3, data_prevista: SEGUNDA, tecnico_id: ANA });
    expect((await checarConflitoAgenda(bd, { nome: ' Ana ' }, SEGUNDA, '17:00'))?.titulo).toBe('Visita do contrato #3');
    expect(await checarConflitoAgenda(bd, { id: ANA }, SEGUNDA, '17:00', 60, null, { tipo: 'lembrete' })).toBeNull();
  });
});

describe('free times', () => {
  const proximos = async (...pedido: Parameters<typeof proximosHorarios> extends [Banco, ...infer R] ? R : never) =>
    (await proximosHorarios(bd, ...pedido)).map((s) => `${s.diaLabel} ${s.hora} ${s.tecnicoNome ?? ''}`.trim());

  test('one a day, never in the past, at lunch or on a weekend', async () => {
    vi.setSystemTime(new Date(2026, 2, 5, 10, 30));
    await trabalham('sozinho');
    await visita('08:00', 180, { data: '2026-03-06' });
    expect(await proximos(60, null, null, 1)).toEqual(['Hoje 11:00']);
    expect(await proximos(90, null, null, 3)).toEqual(['Hoje 13:00', 'Amanhã 13:00', 'Seg, 9 de mar 08:00']);
  });

  test('people on their own are tried one by one, with auxiliaries and the way between addresses', async () => {
    await marcarFalta(BETO, '2026-03-03');
    await visita('08:00', 60, { latitude: 0, longitude: 0 });
    expect(resumoTrajeto(0, 0, 0, 0.1)).toBe('15,0 km · ~32 min');
    expect(await proximos(60, null, null, 3)).toEqual(['Hoje 09:00 Ana', 'Hoje 08:00 Beto', 'Amanhã 08:00 Ana']);
    expect(await proximos(60, BETO, null, 1, { lat: 0, lng: 0.1 }, [ANA])).toEqual(['Hoje 10:00 Beto']);
    await expect(proximos(60, BETO, null, 1, null, [9])).rejects.toThrow('Equipe auxiliar inválida ou inativa');
  });

  test.each([
    ['2026-12-24', '09:00', 'Véspera de feriado — amanhã é Natal. Muita gente emenda e remarca.'],
    ['2026-12-25', '09:00', '25/12 é feriado: Natal.'],
    [SABADO, '09:00', 'sábado não é dia de trabalho.'],
    [SEGUNDA, '17:30', 'Fora do expediente (08:00 às 18:00).'],
    [SEGUNDA, '11:30', 'Esse horário cai no almoço (12:00 às 13:00).'],
    ['2026-03-03', '09:00', 'Ana está de folga neste dia.'],
    [SEGUNDA, '11:00', undefined],
  ])('%s at %s', async (dia, hora, texto) => {
    await marcarFalta(ANA, '2026-03-03');
    expect((await avisoDaData(bd, dia, hora, ANA))?.texto).toBe(texto);
  });

  test('the half hours of a day', async () => {
    await visita('09:00', 60);
    await inserir(bd, 'os', {
      server_id: 7,
      data_prevista: SEGUNDA,
      hora_prevista: '14:00',
      duracao_prevista_min: 180,
    });
    const livres = async (tecnico?: number, tipo?: string) =>
      (await slotsDoDia(bd, SEGUNDA, tecnico, 60, { tipo })).flatMap(({ hora, livre }) => (livre ? hora : []));
    const livresDeAna = ['08:00', '10:00', '10:30', '11:00', '13:00', '13:30', '17:00'];
    expect(await livres(ANA), 'at 08:30 her next visit begins before this work ends').toEqual(livresDeAna);
    expect(await livres()).toEqual(['08:00', '08:30', ...livresDeAna.slice(1)]);
    expect(await livres(ANA, 'lembrete')).toHaveLength(16);
    vi.setSystemTime(new Date(2026, 2, 2, 13, 30));
    expect(await livres(), 'today, what is still to come').toEqual(['17:00']);
  });
});
