/*
 * Checks the rules for names and titles, the reading and grouping of orders, and the texts of a
 * trip. Each list case fills a fresh set of six orders, reads them through `carregarAcervo` and
 * compares ids or drawn entries. The day and the `agora` of the trips are fixed and passed in, so
 * the results do not depend on when the tests run.
 */
import { ligarTelefoneSemServico } from '@tests/node/telefoneSemServico';
import { describe, expect, test } from 'vitest';
import { inserir } from '@/core/db/linhas';
import { entradasDaLista, type Filtros, nomeProprio, type Ordenacao, tituloServico } from './regras';

// A particle stays small except as the first word, and a name in mixed case is left alone. `OS` is
// cut only when a dash follows: "OS 12" keeps its text, while "OS -" leaves nothing and reads as
// untitled.
test.each([
  [nomeProprio, 'JOÃO DA  SILVA ', 'João da Silva'],
  [nomeProprio, 'DE RUZIV', 'De Ruziv'],
  [nomeProprio, 'ana McCoy', 'ana McCoy'],
  [tituloServico, ' os – Troca do quadro', 'Troca do quadro'],
  [tituloServico, 'OS 12', 'OS 12'],
  [tituloServico, 'OS -', 'Sem título'],
])('%o reads "%s" as "%s"', (regra, texto, lido) => expect(regra(texto)).toBe(lido));

describe('on 12 March 2025', () => {
  const HOJE = '2025-03-12';
  async function carregar(filtros: Partial<Filtros> = {}, ordem: Ordenacao = 'padrao') {
    const { bd } = await ligarTelefoneSemServico();
    const ordens = [
      { data_prevista: '2025-03-12T14:00:00', cliente_nome: 'JOÃO DA SILVA', valor: 5 },
      { data_prevista: '2025-03-11', cliente_nome: 'Silva Vura', prioridade: 'urgente' },
      { data_prevista: '2026-01-05', tecnico_nome: '', criado_em: '2025-02-10' },
      { data_prevista: '' },
      { data_prevista: '2025-03-01', status: 'faturada', valor: 9, criado_em: '2025-02-09T23:00:00' },
      { data_prevista: '2025-03-12', _deleted: 1 },
    ];
    const padrao = { status: 'aberta', tecnico_nome: 'Ana', criado_em: '2025-03-01' };
    // Ids follow the position in the array, from 1 to 6, and each entry overrides the defaults of
    // `padrao`.
    for (const [i, os] of ordens.entries()) await inserir(bd, 'os', { id: i + 1, ...padrao, ...os });
    const { carregarAcervo } = await import('./acervo');
    const todos = { filtro: '', busca: '', periodo: '', ...filtros };
    return carregarAcervo(bd, { filtros: todos, ordem, hoje: HOJE, doTecnico: true, comEncerradas: false });
  }

  test('an order of this afternoon is of today and not late; closed ones fold away', async () => {
    // Orders 2 (late), 3 (no technician) and 4 (no date) make the 3 of `atencao`. Order 5 also has
    // a past date but is closed, so of these counts it enters only the total; order 6 is deleted
    // and enters none.
    const abertas = await carregar();
    const { contagens, proxima } = abertas;
    expect(contagens).toMatchObject({ total: 5, hoje: 1, atrasada: 1, proximas: 1, sem_data: 1, atencao: 3 });
    expect(proxima?.id).toBe(1);
    const lista = entradasDaLista(abertas, false);
    expect(lista.map((uma) => ('dia' in uma ? `${uma.dia.titulo}: ${uma.dia.sub}` : uma.key))).toEqual([
      ...['Atrasadas: A data prevista já passou', 'os-2', 'Hoje: quarta-feira, março', 'os-1'],
      ...['Segunda-feira: janeiro de 2026', 'os-3', 'Sem data: Ainda sem agendamento', 'os-4', 'encerradas'],
    ]);
    expect(lista.at(-1)).toMatchObject({ encerradas: 1 });
    const encerradas = await carregar({ filtro: 'concluidas_por_mim' });
    expect(entradasDaLista(encerradas, false)).toMatchObject([{ key: 'os-5' }]);
  });

  // Thirty days back is 2025-02-10: order 3, created that day, stays, and order 5, created an hour
  // before it began, goes. A trailing space is part of the search, so "silva " finds "Silva Vura"
  // but not a name ending in Silva; blanks alone filter nothing.
  test.each<[Partial<Filtros>, Ordenacao, number[]]>([
    [{ filtro: 'atrasada' }, 'padrao', [2]],
    [{ filtro: 'sem_tecnico' }, 'padrao', [3]],
    [{ filtro: 'concluidas_por_mim' }, 'padrao', [5]],
    [{ periodo: '30d' }, 'data', [2, 1, 3, 4]],
    [{ busca: 'joão' }, 'padrao', [1]],
    [{ busca: 'silva ' }, 'padrao', [2]],
    [{ busca: 'silva' }, 'prioridade', [2, 1]],
    [{ busca: ' ', filtro: 'meu_hoje' }, 'valor', [1]],
  ])('%o by %s', async (filtros, ordem, ids) =>
    expect((await carregar(filtros, ordem)).linhas.map(({ id }) => id)).toEqual(ids),
  );
});

test.each([
  [
    { ultima_em: -5, precisao_m: 100 },
    { recente: true, posicao: 'Última localização há 5 min' },
  ],
  [
    { ultima_em: -6, precisao_m: 101 },
    { recente: false, posicao: 'Última localização há 6 min · precisão baixa' },
  ],
  [{}, { tempo: '—', posicao: 'Sem posição recebida ainda', chegada: null, temMapa: false }],
  [
    { inicio: -125, eta_chegada: -9 },
    { tempo: '2h05', chegada: 'Chegada prevista às 09:51' },
  ],
  [{ eta_chegada: -11 }, { chegada: null }],
])('a trip with %o', async (campos, dito) => {
  await ligarTelefoneSemServico();
  const { descreverViagem } = await import('./viagens');
  const agora = new Date(2025, 2, 12, 10).getTime();
  // A negative number is an offset in minutes from `agora` and becomes an ISO time; others, such
  // as `precisao_m`, pass unchanged. A start of -125 is thus 07:55, shown as 2h05 at 10:00.
  const viagem = Object.entries(campos).map(([nome, n]) => [
    nome,
    n < 0 ? new Date(agora + n * 60_000).toISOString() : n,
  ]);
  expect(descreverViagem(Object.fromEntries(viagem), agora)).toMatchObject(dito);
});
