import type { Servico } from '@service/servidor';
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone, type Telefone } from '@tests/node/telefone';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { configGet, configSet } from '@/core/db/config';

let servico: Servico;
let t: Telefone;
beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 31, 22) });
  servico = await abrirServico();
  t = await ligarTelefone(servico.endereco);
});
afterEach(async () => {
  vi.useRealTimers();
});

const CHAVE = 'recibo_numero_faixa';
const guardar = (faixa: object) => configSet(t.bd, CHAVE, JSON.stringify(faixa));

test('receipts take the reserved numbers one by one, and none of another year', async () => {
  expect(await t.proximoNumeroRecibo(t.bd)).toBeNull();
  await guardar({ ano: 2026, proximo: 99, fim: 101 });
  const numeros = await Promise.all([1, 2, 3, 4].map(() => t.proximoNumeroRecibo(t.bd)));
  expect(numeros.sort()).toEqual(['REC-0099/2026', 'REC-0100/2026', 'REC-0101/2026', null]);
  await guardar({ ano: 2027, proximo: 1, fim: 100 });
  expect(await t.proximoNumeroRecibo(t.bd)).toBeNull();
});

test.each([
  ['few left', { ano: 2026, proximo: 92, fim: 100 }, true],
  ['enough', { ano: 2026, proximo: 91, fim: 100 }, false],
  ['those of last year', { ano: 2025, proximo: 1, fim: 100 }, true],
  ['those of the next year, which the service has already begun', { ano: 2027, proximo: 1, fim: 100 }, false],
  ['those asked for while this clock is a year ahead', { ano: 2025, proximo: 1, fim: 100, pedidaEm: 2026 }, false],
])('a pull that finds %s', async (_situacao, faixa, reserva) => {
  await guardar(faixa);
  await t.pull();
  const depois = JSON.parse((await configGet(t.bd, CHAVE)) ?? '');
  if (reserva) expect(depois.fim - depois.proximo).toBe(99);
  else expect(depois).toEqual(faixa);
});

test('a simulated login reserves none of the customer’s numbers', async () => {
  t.estado().setSimulandoEmpresa('Luz');
  await t.pull();
  expect(await configGet(t.bd, CHAVE)).toBeNull();
  t.estado().setSimulandoEmpresa(null);
  await t.pull();
  expect(await configGet(t.bd, CHAVE)).not.toBeNull();
});
