import { afterEach, expect, test, vi } from 'vitest';
import { AGENDA_CONFIG_PADRAO } from '@/negocio/agenda/configuracao';
import { type DadosDaMensagem, MENSAGENS, preencher, textosDaEmpresa } from '@/negocio/visitas/mensagens';
import { nomesJuntos } from '@/ui/textos/nomes';
import { duracaoDaOs, type Encaixe, horarioProposto, type OsParaAgendar } from './agendar/ordens';
import {
  colunasDoMes,
  dayHeaderLabel,
  diaNoPonto,
  rotuloDoPeriodo,
  semanaISO,
  semanasDoMes,
  somarMeses,
} from './calendario';
import { type Cliente, doCliente, escolherCliente, escolherTipo, formularioVazio } from './compromisso/formulario';
import { decodePolyline } from './detalhe/rota';
import { cabeNaJanela, juntar, resumoHoje } from './equipes/equipes';
import type { EventoAgenda } from './eventos';
import {
  caixaDe,
  colunasGrade,
  diasDaGrade,
  distribuirColunas,
  faixaDeHoras,
  meiasHoras,
  minutoEm,
} from './grade/colunas';

afterEach(() => vi.useRealTimers());

const evento = (hora: string | null, duracao_min = 60, mais: Partial<EventoAgenda> = {}): EventoAgenda => ({
  id: 1,
  fonte: 'compromisso',
  data: '2025-03-10',
  hora,
  duracao_min,
  titulo: '',
  subtitulo: '',
  cor: '',
  status: null,
  tecnico_id: null,
  tecnico_nome: null,
  ref_id: 1,
  ref_tela: 'compromisso',
  ...mais,
});

test.each([
  [somarMeses('2024-03-31', -1), '2024-02-29'],
  [somarMeses('2025-12-31', 2), '2026-02-28'],
  [semanaISO('2021-01-03'), 53],
  [semanaISO('2024-12-30'), 1],
  [dayHeaderLabel('2025-04-01', '2025-03-31'), 'AMANHÃ, TER 1'],
  [dayHeaderLabel('2025-03-07', '2025-03-31'), 'SEX, 7 MAR'],
  [rotuloDoPeriodo('2025-01-05', '2025-01-11'), '5–11 jan'],
  [rotuloDoPeriodo('2025-01-29', '2025-02-04'), '29 jan – 4 fev'],
  [diasDaGrade('2025-03-09', 'semana', 1, false).join(), '2025-03-03,2025-03-04,2025-03-05,2025-03-06,2025-03-07'],
  [diasDaGrade('2025-03-08', 'dia', 1, false).join(), '2025-03-08'],
])('the calendar gives %s for %s', (dado, esperado) => expect(dado).toBe(esperado));

test('a month that begins on a hidden Saturday, and where a card lands on it', () => {
  const semanas = semanasDoMes('2025-03-15', colunasDoMes(1, false));
  expect(semanas.map(({ semana, dias }) => `${semana} ${dias[0]?.slice(8)}`)).toEqual([
    '9 03',
    '11 10',
    '12 17',
    '13 24',
    '14 31',
  ]);
  const em = (x: number, y: number) => diaNoPonto(semanas, true, 300, x, y);
  expect([em(120, 60), em(20, 60), em(120, 220), em(120, -1), em(301, 60)]).toEqual([
    '2025-03-11',
    null,
    null,
    null,
    null,
  ]);
});

test.each([
  [['10:00', '10:00', '11:00'], '0/2 1/2 0/1'],
  [['09:00', '09:30', '10:00'], '0/2 1/2 0/2'],
  [['10:00', null, '09:00'], '0/1 0/1'],
])('events at %j share a column as %s', (horas, lugares) => {
  expect(
    distribuirColunas(horas.map((hora) => evento(hora)))
      .map(({ col, cols }) => `${col}/${cols}`)
      .join(' '),
  ).toBe(lugares);
});

test('blocks keep within the grid, and taps go to the nearest half hour', () => {
  const faixa = faixaDeHoras(null);
  const caixa = (hora: string, minutos: number) => caixaDe({ ev: evento(hora, minutos), col: 0, cols: 1 }, faixa, 100);
  expect([caixa('05:30', 60), caixa('23:00', 60), caixa('07:00', 5)]).toMatchObject([
    { top: 0, height: 54 },
    { top: 842, height: 22 },
    { top: 54, height: 22 },
  ]);
  expect([minutoEm(174, faixa), minutoEm(175.5, faixa)]).toEqual([540, 570]);
  expect(faixaDeHoras({ ...AGENDA_CONFIG_PADRAO, hora_min: '09:30', hora_max: '08:00' })).toEqual([9, 10]);
});

test('the dispatch shows an event under all who go, and that of an inactive technician under nobody', () => {
  const tecnicos = [1, 2].map((id) => ({ id, nome: `T${id} Silva`, iniciais: 'TS', cor: '' }));
  const eventos = [
    evento('09:00', 60, { tecnico_id: 1, auxiliares: [2] }),
    evento('10:00', 60, { id: 2, tecnico_id: 9 }),
  ];
  const colunas = colunasGrade([], eventos, { visao: 'despacho', hoje: '', tecnicos, porDia: {}, porTecnico: {} });
  expect(colunas.map((coluna) => `${coluna.label}:${coluna.eventos.map(({ id }) => id)}`)).toEqual([
    'T1:1',
    'T2:1',
    'Sem técnico:2',
  ]);
});

const encaixe = { data: '2026-03-04', hora: '08:00', fim: '12:00' } as Encaixe;
test.each<[string, Partial<OsParaAgendar>, string]>([
  ['as found', { data_prevista: '2026-03-05', encaixe }, '04 08:00'],
  ["on the agenda's day", { data_prevista: '2026-03-05', hora_prevista: '14:00' }, '03 09:00'],
  ['at the hour that it has on that day', { data_prevista: '2026-03-03', hora_prevista: '14:00' }, '03 14:00'],
])('an order is booked %s', (_, os, esperado) => {
  const { data, hora } = horarioProposto({ id: 1, ...os }, '2026-03-03');
  expect(`${data.slice(8)} ${hora}`).toBe(esperado);
  expect(duracaoDaOs({ id: 1, duracao_prevista_min: 90, ...os })).toBe(os.encaixe ? 240 : 90);
});

test("a day's half hours", () => {
  const lista = meiasHoras([evento('09:15', 30)], AGENDA_CONFIG_PADRAO).map(({ evento: ev, fechada }) =>
    ev ? 'x' : (fechada?.[0] ?? '.'),
  );
  expect(lista.join('')).toBe('FF..xx....AA..........FFFF');
});

test("a team's day", () => {
  const blocos = juntar([1, 2, 3], {
    1: [
      { ini: 540, fim: 600 },
      { ini: 840, fim: 900 },
    ],
    2: [{ ini: 570, fim: 660 }],
  });
  expect(cabeNaJanela(blocos, { ini: 630, fim: 690 })).toEqual({ cabe: false, texto: 'Ocupada até as 11h.' });
  expect(cabeNaJanela(blocos, { ini: 660, fim: 720 }).texto).toBe('Cabe: livre das 11h às 14h.');
  expect(cabeNaJanela([], { ini: 390, fim: 450 }).texto).toBe('Cabe: livre das 6h30 às 19h.');
  expect(resumoHoje(blocos)).toBe('Hoje: 2 visitas, livre a partir das 15h.');
  expect(resumoHoje([{ ini: 420, fim: 1140 }])).toBe('Hoje: 1 visita longa, dia cheio.');
  expect(nomesJuntos(['A', 'B', 'C'])).toBe('A, B e C');
});

const HOJE = '2024-05-10';
test.each<[string, DadosDaMensagem, string]>([
  [
    '{cliente}, {dia} às {hora}',
    { cliente: '$&Ana Lima', data: `${HOJE}T08:00`, hora: '14:00–16:00' },
    '$&Ana, 10/05 às 14:00–16:00',
  ],
  ['Oi, {cliente}!', { cliente: 'Seu Antônio Dias' }, 'Oi, Seu Antônio!'],
  [
    '{cliente} {tecnico} {empresa}\n {dia} {eta} {endereco} {x} ',
    {},
    'tudo bem o técnico no dia combinado o horário combinado combinado {x}',
  ],
  ['Passamos em {dia} às {hora}', { data: HOJE, hora: '11:30' }, 'Passamos em 10/05 às 11:30'],
  ['por volta de {eta}', { hora: '17:00', minutosViagem: 25 }, 'por volta de 15:15'],
  ['por volta de {eta}', { hora: '17:00', minutosViagem: 0 }, 'por volta de 17:00'],
])('the message "%s" with %j', (texto, dados, esperado) => {
  vi.useFakeTimers({ now: new Date(2024, 4, 10, 14, 50) });
  expect(preencher(texto, dados)).toBe(esperado);
});

test("only the company's own texts replace a template", () => {
  expect(textosDaEmpresa('{ilegível')).toEqual(MENSAGENS);
  expect(
    textosDaEmpresa('{"atraso":" Atrasei ","confirmar":"  "}').filter(({ texto }, i) => texto !== MENSAGENS[i]?.texto),
  ).toMatchObject([{ chave: 'atraso', texto: 'Atrasei' }]);
});

test("what the app wrote into an appointment follows its client; what people typed doesn't, nor does a title its type", () => {
  const vazio = formularioVazio('2026-03-02');
  const [joana, otavio] = [
    { id: 1, nome: 'Joana', endereco: 'Rua A' },
    { id: 2, nome: 'Otávio', endereco: 'Rua B' },
  ] as [Cliente, Cliente];
  const daJoana = escolherCliente(vazio, joana);
  expect(daJoana).toMatchObject({ titulo: 'Visita técnica · Joana', local: 'Rua A' });
  const semJoana = { ...daJoana, clienteId: null, clienteNome: '', doAnterior: doCliente(daJoana, joana) };
  const doOtavio = escolherCliente(semJoana, otavio);
  expect(doOtavio).toMatchObject({ titulo: 'Visita técnica · Otávio', local: 'Rua B' });
  expect(escolherTipo(escolherTipo(vazio, 'cobranca'), 'lembrete').titulo).toBe('Cobrança');

  const digitado = { titulo: 'Cobrar a entrada', local: 'Na obra' };
  expect(escolherCliente({ ...semJoana, ...digitado }, otavio)).toMatchObject(digitado);
});

test('an encoded polyline gives its points', () => {
  expect(decodePolyline('_p~iF~ps|U_ulLnnqC_mqNvxq`@').map(Object.values)).toEqual([
    [38.5, -120.2],
    [40.7, -120.95],
    [43.252, -126.453],
  ]);
});
