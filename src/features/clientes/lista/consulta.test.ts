/*
 * Runs the list query and the summary against a real test database with six clients, one of them
 * deleted. Each listing case lays its criteria over the empty ones and compares the ids in order.
 * The clock is passed in, so the periods do not depend on the day the tests run.
 */
import { novoBanco } from '@tests/node/bancoDeTeste';
import { expect, test } from 'vitest';
import { inserir } from '@/core/db/linhas';
import { type Criterios, listarClientes, resumirClientes, SEM_FILTROS } from './consulta';

/**
 * 10 May 2025, 9:30 local time; months count from 0.
 */
const AGORA = new Date(2025, 4, 10, 9, 30);
/**
 * Built in local time like the periods, so the cases hold in any time zone. Day 0 is 30 April, so
 * em(-20) is 10 April.
 */
const em = (dia: number, hora = 12, minuto = 0, segundo = 0, ms = 0) =>
  new Date(2025, 4, dia, hora, minuto, segundo, ms).toISOString();

/**
 * Client 2 was created in yesterday's last whole second, client 3 half a second later: the latter
 * falls in neither 'ontem' nor 'hoje'. Tags come both as a JSON list and as plain text.
 */
const CLIENTES = [
  {
    id: 1,
    nome: 'bia Souza',
    celular: '(31) 99999-1234',
    estado: 'MG',
    tags: '["vip","alarme"]',
    criado_em: em(10, 8),
  },
  { id: 2, nome: 'Ana Lima', status: 'novo_lead', origem: 'google', cidade: 'Betim', criado_em: em(9, 23, 59, 59) },
  { id: 3, nome: 'Casa Sol Ltda', nome_fantasia: 'Solar', tipo: 'pj', estado: 'SP', criado_em: em(9, 23, 59, 59, 500) },
  {
    id: 4,
    nome: 'Davi D’Ávila',
    status: null,
    email: 'sol@x.com',
    cidade: 'Araxá',
    tags: 'alarme',
    criado_em: em(-20),
  },
  { id: 5, nome: 'Eva', status: 'inativo', origem: 'google', estado: 'MG', criado_em: em(1) },
  { id: 6, nome: 'Fábio', tipo: 'pj', _deleted: 1, origem: 'feira' },
];

async function clientes() {
  const bd = await novoBanco();
  for (const cliente of CLIENTES) await inserir(bd, 'clientes', cliente);
  return bd;
}

test.each<[string, Partial<Criterios>, number[]]>([
  ['all of them, by name', {}, [2, 1, 3, 4, 5]],
  ['active ones, and those without a status', { status: 'ativo' }, [1, 3, 4]],
  ['companies', { tipo: 'pj' }, [3]],
  ['VIPs', { tipo: 'vip' }, [1]],
  ['a text in the name or the e-mail, not in the trade name', { busca: ' SOL ' }, [3, 4]],
  ['a name with the apostrophe and the letters of another keyboard', { busca: "d'avi" }, [4]],
  ['a telephone', { busca: '99999-1' }, [1]],
  ['today', { rapido: { campo: 'periodo', valor: 'hoje' } }, [1]],
  ['yesterday, to its last second', { rapido: { campo: 'periodo', valor: 'ontem' } }, [2]],
  ['this month', { rapido: { campo: 'periodo', valor: 'mes' } }, [2, 1, 3, 5]],
  ['last month', { rapido: { campo: 'periodo', valor: 'mes_passado' } }, [4]],
  ['an origin, among the inactive', { rapido: { campo: 'origem', valor: 'google' }, status: 'inativo' }, [5]],
  ['a tag', { rapido: { campo: 'tag', valor: 'alarme' } }, [1, 4]],
  ['by city', { ordem: 'cidade' }, [1, 3, 5, 4, 2]],
  ['the newest first', { ordem: '-criado' }, [1, 3, 2, 5, 4]],
])('lists %s', async (_caso, criterios, esperados) => {
  // SEM_FILTROS has no order, so name is the default here; a case's own criteria come last and
  // win.
  const todos = { ...SEM_FILTROS, ordem: 'nome' as const, ...criterios };
  const bd = await clientes();
  const lista = await listarClientes(bd, todos, undefined, AGORA);
  expect(lista.clientes.map(({ id }) => id)).toEqual(esperados);
  // With a limit of one the list is cut, but the total must still count all matches.
  const comeco = await listarClientes(bd, todos, 1, AGORA);
  expect([comeco.clientes, comeco.total]).toEqual([lista.clientes.slice(0, 1), esperados.length]);
});

test('offers what the clients themselves can be told apart by', async () => {
  const bd = await clientes();
  const { contagem, variosTipos, rapidos } = await resumirClientes(bd);
  expect(contagem).toEqual({ all: 5, ativo: 2, novo_lead: 1, inativo: 1 });
  expect(variosTipos).toBe(true);
  // The first four are the periods. The rest keep the order in which they first appear, without
  // repeats; 'feira' is absent because its client is deleted.
  expect(rapidos.map(({ valor }) => valor).slice(4)).toEqual(['MG', 'vip', 'alarme', 'google', 'SP']);
  // Without origins, states and tags even the periods are withdrawn.
  await bd.execAsync('UPDATE clientes SET origem = NULL, estado = NULL, tags = NULL');
  expect((await resumirClientes(bd)).rapidos).toEqual([]);
});
