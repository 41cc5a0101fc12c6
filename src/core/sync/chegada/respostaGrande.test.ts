import type { AxiosResponseHeaders, InternalAxiosRequestConfig } from 'axios';
import { expect, test, vi } from 'vitest';
import { lerResposta, SEM_LER_GRANDES } from './respostaGrande';

const receber = (texto: string): unknown =>
  SEM_LER_GRANDES[0]?.call({} as InternalAxiosRequestConfig, texto, {} as AxiosResponseHeaders, 200);

/** Texts that look like the end of a record, and lists within records. */
const registro = (id: number) => ({
  id,
  nota: ['},{"id":1', '"},{', ']},{"', 'Ação \\'][id % 4],
  partes: id % 7 ? [] : [{ id: 1 }, { id: 2, partes: [{ id: 3 }, { id: 4 }] }],
});
const muitos = (quantos: number) => Array.from({ length: quantos }, (_, id) => registro(id + 1));

test.each([
  ['sections of all sizes', { os: muitos(9000), vazia: [], recibos: muitos(20_000), ok: true, visitas: muitos(3) }],
  ['one record with a long list', { os: [{ id: 1, itens: muitos(15_000) }, registro(2)], ids: { os: [1, 2] } }],
  ['lists deeper than the sections', { fora: { os: muitos(9000), recibos: muitos(9000) }, last_sync: '2030' }],
])('a large answer read in parts holds what it says: %s', async (_o_que, resposta) => {
  const pausar = vi.fn(async () => undefined);
  expect(await lerResposta(receber(JSON.stringify(resposta)), pausar)).toEqual(resposta);
  expect(pausar.mock.calls.length).toBeGreaterThan(1);
});

test('a large answer that broke off, or a large page, counts as none', async () => {
  const texto = JSON.stringify({ os: muitos(20_000) });
  for (const quebrada of [texto.slice(0, -2), `<html>${texto}`])
    expect(await lerResposta(receber(quebrada), async () => undefined)).toBeUndefined();
});
