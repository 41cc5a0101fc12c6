import { expect, test } from 'vitest';
import { type EventoDeAcompanhamento, type LinhaDoFechamento, OperacaoPainel } from './operacaoPainel';

const { distribuir, aplicarAcompanhamento, fechamento } = OperacaoPainel;
const equipe = [5, 7].map((id) => ({ id, nome: `T${id}` }));
const oito = { id: 1, data: '2030-01-02', tecnico_id: 5, janela_inicio: '08:00', duracao_prevista_min: 60 };
const segunda = { ...oito, id: 2, janela_inicio: '08:30', duracao_prevista_min: null, janela_fim: '10:00' };

test.each([
  ['the same person at the same time', {}, true],
  ['ranges that only touch', { janela_inicio: '09:00' }, false],
  ['a duration that ends before the window', { janela_inicio: '07:30', duracao_prevista_min: 30 }, false],
  ['somebody else', { tecnico_id: 7 }, false],
  ['somebody else with the first as auxiliary', { tecnico_id: 7, auxiliares_json: '["5"]' }, true],
  ['unreadable auxiliaries', { tecnico_id: 7, auxiliares_json: '[5' }, false],
  ['an hour of one digit', { janela_inicio: '8:00' }, false],
  ['a visit of any hour', { dia_inteiro: 1 }, false],
  ['a concluded visit', { status: 'concluido' }, false],
  ['another day', { data: '2030-01-03' }, false],
])('overlap with %s', (_caso, mudanca, marcadas) => {
  const visitas = distribuir([oito, { ...segunda, ...mudanca }], equipe).flatMap((coluna) => coluna.visitas);
  expect(visitas.map(({ conflito }) => conflito)).toEqual([marcadas, marcadas]);
});

test('a visit stands with its responsible technician, and one that the search hides still marks', () => {
  const visitas = [
    { id: 6, tecnico_id: 5, duracao_prevista_min: 90, status: 'concluido' },
    { ...oito, cliente_nome: 'JOÃO' },
    { ...segunda, tecnico_id: 12, auxiliares: [5, 12] },
    { id: 3, tecnico_id: 7, status: 'cancelado' },
    { id: 4, duracao_prevista_min: -5 },
  ];
  expect(distribuir(visitas, equipe)).toMatchObject([
    { nome: 'Sem responsável', minutos: 0, visitas: [{ id: 4 }] },
    { nome: 'T5', minutos: 60, visitas: [{ id: 1, compartilhada: false }, { id: 6 }] },
    { nome: 'T7', visitas: [] },
    { nome: 'Técnico #12', visitas: [{ id: 2, compartilhada: true }] },
  ]);
  expect(distribuir(visitas, equipe, ' joão ').flatMap((c) => c.visitas)).toMatchObject([{ id: 1, conflito: true }]);
});

const linha = (campos: Partial<LinhaDoFechamento>) =>
  ({ id: 1, status: 'concluida', visitas_abertas: 0, visitas_realizadas: 1, ...campos }) as LinhaDoFechamento;
const onde = (os: LinhaDoFechamento, eventos: EventoDeAcompanhamento[] = [], comValores = true) =>
  fechamento(aplicarAcompanhamento([os], eventos), comValores).flatMap(({ chave, itens }) =>
    itens.map(({ saldo }) => `${chave} ${saldo ?? ''}`.trim()),
  );

test.each([
  [{ valor_final: 100, valor_recebido: 99.99 }, ['receber 0.01']],
  [{ valor_final: 100, status: 'faturada' }, ['receber 100']],
  [{ valor_final: 100, valor_recebido: 150 }, ['recebidas 0']],
  [{ valor_final: null }, ['valor']],
  [{ status: 'cancelada' }, []],
  [{ status: 'pausada' }, ['entrega']],
  [{ status: 'pausada', retorno_necessario: 1 }, []],
  [{ status: 'pausada', visitas_abertas: 1 }, []],
  [{ status: 'pausada', pendencias_abertas: 1 }, []],
])('closing %o', (campos, grupos) => expect(onde(linha(campos))).toEqual(grupos));

test('only the last diagnosis of a piece of equipment counts, and hidden values hide their groups', () => {
  const diagnostico = (estado: string, dia: number, equipamento_chave = 'r:1') =>
    ({ os_id: 1, tipo: 'diagnostico', estado, equipamento_chave, em: `2030-01-0${dia}` }) as const;
  const os = linha({ valor_final: 10 });
  const resolvido = [diagnostico('resolvido', 2), diagnostico('aberto', 1), diagnostico('aberto', 3, '')];
  expect(onde(os, resolvido, false)).toEqual([]);
  const incerta = { os_id: 1, tipo: 'comunicacao', status: 'resultado_incerto' } as const;
  expect(onde(os, [...resolvido, diagnostico('aberto', 3), incerta])).toEqual([
    'receber 10',
    'diagnostico',
    'comunicacao',
  ]);
  expect(fechamento([], false).map(({ chave }) => chave)).toEqual(['entrega']);
});
