import { describe, expect, test } from 'vitest';
import { ordenarParadas } from '@/features/deslocamentos/paradas';
import { promessaParaSalvar, textoChegada } from '@/negocio/visitas/promessa';
import { antesDeConcluir } from './jornada/apresentacao';
import { disponibilidade, type EntradaDisponibilidade } from './jornada/disponibilidade';
import { atrasoConfirmado, focoJornada, ordenarJornada } from './jornada/regras';

const JANELA = { janela_inicio: '08:00:00', chegada_ate: '10:00:00' };

test.each<[Parameters<typeof promessaParaSalvar>, string]>([
  [['exato', '08:00', '', 60], '08:00'],
  [['padrao', '09:00', '', 60], 'Entre 09:00 e 10:00'],
  [['manter', '13:30', '', 0, JANELA], 'Entre 13:30 e 15:30'],
  [['manter', '13:30', '', 0, { dia_inteiro: 1 }], 'A qualquer hora'],
  [['padrao', '09:00', '', 45], 'Padrão de chegada inválido.'],
  [['padrao', '21:00', '', 240], 'A janela de chegada precisa terminar no mesmo dia.'],
  [['janela', '09:00', '09:00', 0], 'O fim da chegada precisa ser depois do início.'],
  [['qualquer', '25:00', '', 0], 'Informe um horário válido (HH:MM).'],
])('the promise %j: %s', (escolha, esperado) => {
  if (esperado.endsWith('.')) expect(() => promessaParaSalvar(...escolha)).toThrow(esperado);
  else expect(textoChegada(promessaParaSalvar(...escolha))).toBe(esperado);
});

describe('a technician’s day', () => {
  test('goes by the clock, unless a route was saved', () => {
    const visitas = [
      { id: 1, dia_inteiro: 1, janela_inicio: '07:00' },
      { id: 2, server_id: 20, janela_inicio: '14:00' },
      { id: 3 },
      { id: -4, janela_inicio: '08:00:00' },
      { id: 5, server_id: 20 },
    ];
    const ids = (posicoes: { chave: string; ordem: number }[]) =>
      ordenarJornada(visitas, posicoes, ordenarParadas).map(({ id }) => id);
    expect(ids([])).toEqual([-4, 2, 3, 1]);
    expect(ids([{ chave: 'v:20', ordem: 1 }])).toEqual([2, -4, 3, 1]);
  });

  const feita = { id: 1, status: 'concluido', os_local_id: 1 };
  const aberta = { id: 2 };
  const outra = { id: 3, os_local_id: 3 };
  const noLocal = (id: number) => ({ id, check_in_em: '2030-01-01 10:00:00' });
  test.each([
    [[feita], null, undefined, null, []],
    [[{ ...noLocal(6), status: 'em_execucao', resultado_visita_json: '{}' }], null, undefined, null, []],
    [[feita, aberta, outra], 1, 2, 'proxima', []],
    [[feita, aberta, outra], 3, 3, 'deslocamento', []],
    [[aberta], 9, 2, 'proxima', [/não está na sua jornada/]],
    [[outra, noLocal(4), noLocal(5)], 3, 4, 'execucao', [/^2 atendimentos/, /para outra OS/]],
  ])('has one visit in focus (%#)', (visitas, viagem, id, motivo, avisos) => {
    const foco = focoJornada(visitas, viagem);
    expect([foco.foco?.id, foco.motivo]).toEqual([id, motivo]);
    expect(foco.inconsistencias).toEqual(avisos.map((aviso) => expect.stringMatching(aviso)));
  });

  test('is late only past the promised minute', () => {
    const visita = { data: '2030-03-05', ...JANELA };
    const as = (hora: string, mais = {}) => atrasoConfirmado({ ...visita, ...mais }, new Date(`2030-03-05T${hora}`));
    expect([as('10:00:59'), as('10:01'), as('07:00', { data: '2030-03-04' })]).toEqual([false, true, true]);
    const nunca = [{ dia_inteiro: 1 }, { check_in_em: 'x' }, { chegada_ate: null, janela_inicio: '9:00' }];
    expect(nunca.map((mais) => as('23:00', mais))).toEqual([false, false, false]);
  });

  const tarde = { id: 1, titulo: 'OS OS-7', data: '2030-03-05', janela_inicio: '14:00' };
  test.each<[Partial<EntradaDisponibilidade>, string]>([
    [{}, 'Livre: Livre até 12:00'],
    [{ agoraHm: '12:30' }, 'Almoço: Até 13:00. Próxima visita às 14:00'],
    [{ agoraHm: '14:59' }, 'Ocupado: OS-7 14:00–15:00, chegada ainda não registrada'],
    [{ agoraHm: '18:00' }, 'Fora da jornada: Jornada 08:00–18:00. Sem mais visitas hoje'],
    [{ jornada: null }, 'Sem jornada: Próxima visita às 14:00. Jornada não informada'],
    [{ diaSemana: 0 }, 'Não trabalha hoje: Fora dos dias de trabalho'],
    [{ diaSemana: 0, folga: true }, 'Folga: Indisponível hoje'],
    [{ folga: true, atrasadas: [tarde] }, 'Atrasado: Devia ter chegado em OS-7 às 14:00'],
    [{ atrasadas: [tarde], abertosAnteriores: [tarde] }, 'Atendimento aberto: OS-7 de 05/03 sem encerramento'],
    [{ visitas: [{ ...tarde, check_in_em: 'x' }] }, 'No local: Em OS-7 desde 09:55'],
    [{ visitas: [{ ...tarde, check_in_em: 'x' }], aCaminho: true }, 'A caminho: Deslocamento em curso'],
  ])('tells what somebody is doing: %j', (mais, esperado) => {
    const { rotulo, texto } = disponibilidade({
      visitas: [tarde],
      atrasadas: [],
      hora: () => '09:55',
      hojeIso: '2030-03-05',
      agoraHm: '10:00',
      jornada: { dias: '1, 2,3', inicio: '08:00:00', fim: '18:00', almocoInicio: '12:00', almocoFim: '13:00' },
      folga: false,
      diaSemana: 2,
      ...mais,
    });
    expect(`${rotulo}: ${texto}`).toBe(esperado);
  });

  test('offers to conclude the order only when nothing else is open', () => {
    const feito = { resultado: 'realizado' as const, outrasVisitas: 0, pendencias: 0 };
    expect(antesDeConcluir(feito, true)).toBeNull();
    expect(antesDeConcluir(feito, false)).toMatch('quem pode finalizar');
    expect(antesDeConcluir({ ...feito, outrasVisitas: 1, pendencias: 1 }, true)).toMatch('outra visita');
    expect(antesDeConcluir({ ...feito, resultado: 'parcial', outrasVisitas: 1 }, true)).toMatch('sem conclusão');
  });
});
