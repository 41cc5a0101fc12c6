/*
 * Checks which reminders end up stored on the device, for quotes and for a technician's visits. A
 * map stands in for `localStorage`, and the tests read the reminders back from it, so they judge
 * the stored result and not the calls made. Most run at a fixed noon with a prepared database; the
 * last one pulls from a service opened for the test, on the real clock.
 */
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { getDb } from '@/core/db/conexao';
import { inserir } from '@/core/db/linhas';
import { persistAuth } from '@/core/session/login';
import { avancarEpoca } from '@/core/session/sessao';
import { usuarioDaResposta } from '@/core/session/usuario';
import { agendar } from '@/platform/notificacoes';
import { scheduleAgendamentoNotif } from './lembretes';
import { reprogramarLembretesVisitas } from './lembretesDeVisitas';

const guardados = new Map<string, string>();
/**
 * Told of every value written, which lets a test act at the very moment a reminder is stored.
 */
const aoGuardar = vi.fn();
beforeEach(() => {
  guardados.clear();
  // A reset also drops the behaviour one test gives this mock, which would otherwise go on ending
  // the session in later tests.
  aoGuardar.mockReset();
  vi.stubGlobal('localStorage', {
    getItem: (chave: string) => guardados.get(chave) ?? null,
    setItem: (chave: string, valor: string) => {
      guardados.set(chave, valor);
      aoGuardar(valor);
    },
  });
  // Noon on 10 March 2025, local time, as months count from zero. Only `Date` is faked; timers
  // stay real, so asynchronous work that depends on them still proceeds.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2025, 2, 10, 12) });
});
afterEach(() => vi.useRealTimers());

type Guardado = { titulo: string; corpo: string; data: string; canal: string; dados: { tipo: string } };
/**
 * Reads the stored object and keeps the reminders of one kind; with nothing stored yet the result
 * is empty.
 */
const lembretes = (tipo: string) =>
  Object.values<Guardado>(JSON.parse(guardados.get('lembretes') ?? '{}')).filter(({ dados }) => dados.tipo === tipo);
/** Day of the month and clock time. */
const quando = ({ data }: { data: string }) => {
  // Uses local time, like the faked present, so the expected texts hold in whatever zone the tests
  // run.
  const dia = new Date(data);
  return `${dia.getDate()}, ${dia.toTimeString().slice(0, 5)}`;
};

// All rows are for a quote on the 11th. An hour before an afternoon gives 12:00, so that period
// starts at 13:00. A day before the morning is already past at noon on the 10th, so nothing is
// stored; `2h` yields nothing either.
test.each([
  ['hora:15:30', 'manha', '11, 15:30', 'Lembrete às 15:30'],
  ['hora:cedo', 'manha', '11, 08:00', 'Lembrete às cedo'],
  ['1h', 'tarde', '11, 12:00', 'Lembrete 1 hora antes'],
  ['24h', 'noite', '10, 19:00', 'Lembrete 24 horas antes'],
  ['10min', 'outro', '11, 08:50', 'Lembrete 10 minutos antes'],
  ['24h', 'manha', undefined, undefined], // yesterday
  ['2h', 'manha', undefined, undefined],
])('a quote’s reminder %s of the period %s', async (lembrete, periodo, esperado, titulo) => {
  const id = await scheduleAgendamentoNotif('ORC-1', '2025-03-11', periodo, lembrete, 'Instalação');
  const [guardado] = lembretes('agendamento');
  // The returned id has to agree with the store: present when a reminder was kept, empty when none
  // was.
  expect(Boolean(id)).toBe(esperado !== undefined);
  expect(guardado && quando(guardado)).toBe(esperado);
  expect(guardado?.titulo).toBe(titulo);
  if (guardado) expect(guardado.corpo).toBe('Orçamento #ORC-1 — Instalação');
});

describe('the technician’s visits', () => {
  // User 3 is tied to technician 1 through `usuario_id` in `preparar`, and that link is what makes
  // the visit below this user's own.
  const CICERO = usuarioDaResposta({
    usuario: { id: 3, nome: 'Cícero Batista', email: 'cicero@demo.com.br' },
    empresa: { id: 1, nome: 'Duarte' },
  });
  // Earns a reminder as it stands, so a row that changes one field shows what that field alone
  // does.
  const VISITA = {
    id: 5,
    titulo: 'Trocar câmera',
    local: 'Rua das Flores, 10',
    data: '2025-03-11',
    janela_inicio: '14:00',
    tecnico_id: 1,
    origem_tipo: 'os',
    status: 'agendado',
  };
  // Empties the tables first, since the database outlives a single test, then signs the user in
  // and stores two older reminders. `config` left out means that there is no settings row at all,
  // which differs from an empty one.
  const preparar = async (config: object | undefined, visita: object) => {
    const bd = await getDb();
    for (const tabela of ['agenda_visitas', 'agenda_config', 'tecnicos']) await bd.execAsync(`DELETE FROM ${tabela}`);
    await inserir(bd, 'tecnicos', { id: 1, nome: 'Cícero', usuario_id: 3 });
    await inserir(bd, 'tecnicos', { id: 2, nome: 'Tainá', usuario_id: null });
    await inserir(bd, 'agenda_visitas', { ...VISITA, ...visita });
    if (config) await inserir(bd, 'agenda_config', { id: 1, ...config });
    await persistAuth('token', CICERO, false);
    const antigo = { titulo: '', corpo: '', data: new Date(2025, 2, 12), canal: '' };
    // Left over from an earlier run, for the 12th: rescheduling has to remove it. The quote's
    // reminder after it has to survive.
    await agendar({ ...antigo, id: 'antigo', dados: { tipo: 'visita_1h' } });
    await agendar({ ...antigo, id: 'orcamento', dados: { tipo: 'agendamento' } });
  };

  // The visit starts at 14:00 on the 11th, so `24h_1h` gives 14:00 on the 10th and 13:00 on the
  // 11th. Moved to 11:00, the first of the two would fall an hour before the present and is
  // dropped. The 17th, seven days ahead, still counts; the 18th does not.
  test.each<[string, object | undefined, object, string[]]>([
    ['an hour before where there are no settings', undefined, {}, ['11, 13:00']],
    ['as usual where the settings leave it open', {}, {}, ['11, 13:00']],
    ['a day and an hour before', { lembrete_padrao: '24h_1h' }, {}, ['10, 14:00', '11, 13:00']],
    ['only what is still to come', { lembrete_padrao: '24h_1h' }, { janela_inicio: '11:00' }, ['11, 10:00']],
    ['up to the seventh day', undefined, { data: '2025-03-17T00:00:00Z' }, ['17, 13:00']],
    ['not on the eighth', undefined, { data: '2025-03-18' }, []],
    ['not when switched off', { lembretes_ativo: 0 }, {}, []],
    ['not without a time', undefined, { janela_inicio: '' }, []],
    ['not when booked from a quote', undefined, { origem_tipo: 'orcamento' }, []],
    ['not when done', undefined, { status: 'concluido' }, []],
    ['not when deleted', undefined, { _deleted: 1 }, []],
    ['not when another’s', undefined, { tecnico_id: 2 }, []],
  ])('%s', async (_nome, config, visita, esperados) => {
    await preparar(config, visita);
    await reprogramarLembretesVisitas();
    const novos = lembretes('visita_1h');
    expect(novos.map(quando)).toEqual(esperados);
    for (const { corpo } of novos) expect(corpo).toBe('Trocar câmera — Rua das Flores, 10');
    // Only the visits' reminders are replaced; the quote's one is still there.
    expect(lembretes('agendamento')).toHaveLength(1);
  });

  test('sound and vibration are the channel’s', async () => {
    await preparar({ lembrete_som: 0, lembrete_vibrar: 1 }, {});
    await reprogramarLembretesVisitas();
    // Preparing again does not clear the reminders, so the one made for visit 5 is still stored
    // beside the older one. That is why the next check asks only that its channel be among them.
    await preparar({ lembrete_som: 0, lembrete_vibrar: 0 }, { id: 6 });
    expect(lembretes('visita_1h').map(({ canal }) => canal)).toContain('agendamentos_sem_som');
    await reprogramarLembretesVisitas();
    // Exactly one is left, for visit 6: rescheduling replaced the earlier ones and took the
    // channel from the new settings.
    expect(lembretes('visita_1h').map(({ canal }) => canal)).toEqual(['agendamentos_sem_som_sem_vibracao']);
  });

  test('a session that ends meanwhile leaves none behind', async () => {
    await preparar({ lembrete_padrao: '24h_1h' }, {});
    // Ends the session just after a reminder of this visit has been stored, in the middle of the
    // rescheduling.
    aoGuardar.mockImplementation((valor: string) => {
      if (valor.includes('visita-5')) avancarEpoca();
    });
    await reprogramarLembretesVisitas();
    // Without this check the empty result below would also pass if nothing had been scheduled in
    // the first place.
    expect(aoGuardar).toHaveBeenCalledWith(expect.stringContaining('visita-5'));
    expect(lembretes('visita_1h')).toEqual([]);
  });

  test('two overlapping pulls leave one set', async () => {
    vi.useRealTimers();
    const servico = await abrirServico();
    const telefone = await ligarTelefone(servico.endereco, 'cicero@demo.com.br');
    const [{ preencherGanchos }, doTelefone] = await Promise.all([
      import('@/core/sync/ganchos'),
      import('./lembretesDeVisitas'),
    ]);
    const corridas: Promise<void>[] = [];
    // Wraps the real rescheduling to keep hold of each run, so that the test can wait for the runs
    // themselves and not only for the pulls.
    preencherGanchos({
      reprogramarLembretesVisitas: () => {
        const corrida = doTelefone.reprogramarLembretesVisitas();
        corridas.push(corrida);
        return corrida;
      },
    });
    await Promise.all([telefone.pull(), telefone.pull(true)]);
    await Promise.all(corridas);
    // Shows that both pulls really set off a rescheduling; with a single run there would be no
    // overlap to test.
    expect(corridas).toHaveLength(2);
    const visitas = lembretes('visita_1h').map(({ dados }) => JSON.stringify(dados));
    // An empty list has no duplicates either, so there must be at least one reminder for the next
    // check to mean anything.
    expect(visitas.length).toBeGreaterThan(0);
    // A set drops repeats: two reminders with the same data would make it smaller than the list.
    expect(new Set(visitas).size).toBe(visitas.length);
  });
});
