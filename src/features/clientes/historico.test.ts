/*
 * Checks how a client's history is cut down to what a user may see. bancoComHistorico fills a
 * fresh database with one client's quotes, orders, receipts and equipment, and the tests read it
 * back through historicoClienteLocal under different access. The first test compares ids and
 * counts for each scope; the second looks at order, limit, lead origin and hidden values.
 */
import { novoBanco } from '@tests/node/bancoDeTeste';
import { expect, test } from 'vitest';
import { inserir } from '@/core/db/linhas';
import { historicoClienteLocal } from './historico';

const CLIENTE = 1;
const EU = 7;
const TECNICO = 70;
const OUTRO = 8;
/**
 * The day is padded to two digits so that the dates, compared as text, sort by time. It holds for
 * n from 1 to 31.
 */
const dia = (n: number) => `2025-03-${String(n).padStart(2, '0')}T12:00:00.000Z`;

async function bancoComHistorico() {
  const bd = await novoBanco();
  await inserir(bd, 'tecnicos', { id: TECNICO, nome: 'Eu', usuario_id: EU });
  const tabelas = {
    orcamentos: [
      { id: 1, usuario_criador_id: EU, status: 'aprovado', total: 100, origem_lead: 'Google' },
      { id: 2, usuario_criador_id: OUTRO, status: 'faturado', total: 200, origem_lead: 'Feira' },
      { id: 3, usuario_criador_id: EU, status: 'aceito', total: 300 },
      { id: 4, usuario_criador_id: EU, status: 'aprovado', _deleted: 1 },
    ],
    os: [
      { id: 1, orcamento_id: 1, valor: 10 },
      { id: 2, orcamento_id: 2 },
      { id: 3, server_id: 30, tecnico_id: TECNICO },
      { id: 4 },
      { id: 5, server_id: 3 },
    ],
    recibos: [{ id: 1, valor: 0 }],
  };
  // A row's id is also its day, so a higher id is a newer row. The row is spread last and can
  // override the client and the date.
  for (const [tabela, linhas] of Object.entries(tabelas))
    for (const linha of linhas) await inserir(bd, tabela, { cliente_id: CLIENTE, criado_em: dia(linha.id), ...linha });
  // An order of another client, which no expected list contains.
  await inserir(bd, 'os', { id: 99, cliente_id: 2 });
  await inserir(bd, 'os_tecnicos', { os_id: 4, usuario_id: EU });
  // id_os is matched with an order's server_id, or with its id when it has none. So 30 means order
  // 3, and 3 means order 5, whose server_id is 3. That is why the assigned scope, with orders 3
  // and 4, sees equipment 1 but not 2.
  const equipamentos = [
    { id: 1, id_os: 30 },
    { id: 2, id_os: 3 },
    { id: 3, id_os: null },
    { id: 4, id_os: 30, status: 'removido' },
  ];
  for (const equipamento of equipamentos)
    await inserir(bd, 'equipamentos_instalados', { id_cliente: CLIENTE, modelo: 'Câmera', ...equipamento });
  return bd;
}

/**
 * Sorted as text, which is enough for the one-digit ids compared here.
 */
const ids = (linhas: { id: number }[]) => linhas.map(({ id }) => id).sort();

type Caso = { escopo?: string; loading?: boolean; modulos?: string[] };
type Visto = Record<'os' | 'orcs' | 'recs' | 'equips', number[]> & { conv: number };

test.each<[string, Caso, Visto]>([
  ['the owner sees everything', {}, { os: [1, 2, 3, 4, 5], orcs: [1, 2, 3], recs: [1], equips: [1, 2, 3], conv: 2 }],
  [
    'one who sees assigned work: as technician, and as one of the team',
    { escopo: 'assigned' },
    { os: [3, 4], orcs: [1, 3], recs: [1], equips: [1], conv: 1 },
  ],
  [
    'one who sees the own work: orders that came from own quotes',
    { escopo: 'own' },
    { os: [1], orcs: [1, 3], recs: [1], equips: [], conv: 1 },
  ],
  ['one without service orders', { modulos: ['recibos'] }, { os: [], orcs: [], recs: [1], equips: [], conv: 0 }],
  ['while the access is being read', { loading: true }, { os: [], orcs: [], recs: [], equips: [], conv: 0 }],
])('%s', async (_caso, { escopo = 'all', loading = false, modulos = ['os', 'orcamentos', 'recibos'] }, esperado) => {
  const historico = await historicoClienteLocal(await bancoComHistorico(), CLIENTE, EU, {
    loading,
    temAcesso: (modulo) => modulos.includes(modulo),
    // The same scope answers for every module. Quotes know just 'all' or own ones, so 'assigned'
    // and 'own' both give quotes 1 and 3.
    escopoDe: () => escopo,
    podeVerValores: true,
  });
  const { os, orcs, recs, equips, conv } = historico;
  expect({ os: ids(os), orcs: ids(orcs), recs: ids(recs), equips: ids(equips), conv: conv.n }).toEqual(esperado);
  expect([historico.cntOS.n, historico.cntOrc.n, historico.cntRec.n]).toEqual([os.length, orcs.length, recs.length]);
});

test('the newest come first, ten at most, with the lead’s origin and without hidden values', async () => {
  const bd = await bancoComHistorico();
  // Fifteen orders, on days 10 to 24, join the five of days 1 to 5: the list stops at ten, the
  // count reaches 20.
  for (let n = 10; n < 25; n++) await inserir(bd, 'os', { id: n, cliente_id: CLIENTE, criado_em: dia(n), valor: n });
  const acesso = { loading: false, temAcesso: () => true, escopoDe: () => 'all' };
  const visto = await historicoClienteLocal(bd, CLIENTE, EU, { ...acesso, podeVerValores: true });
  expect(visto.os.map(({ id }) => id)).toEqual([24, 23, 22, 21, 20, 19, 18, 17, 16, 15]);
  expect(visto.cntOS.n).toBe(20);
  // Quote 3 is newer but has no origin, so quote 2 decides.
  expect(visto.origem?.origem_lead).toBe('Feira');
  // A receipt of 0 stays 0, distinct from the null of a hidden value.
  expect([visto.os[0]?.valor, visto.recs[0]?.valor]).toEqual([24, 0]);
  const escondido = await historicoClienteLocal(bd, CLIENTE, EU, { ...acesso, podeVerValores: false });
  expect([escondido.os[0]?.valor, escondido.orcs[0]?.total, escondido.recs[0]?.valor]).toEqual([null, null, null]);
});
