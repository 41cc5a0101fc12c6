import { expect, test } from 'vitest';
import * as OsEdicao from './campos';

test.each([
  ['valor', '', 0],
  ['latitude', '', null],
  ['duracao_prevista_min', '0', null],
  ['cliente_id', 'abc', 'abc'],
  ['data_prevista', '2026-05-04T15:00:00Z', '2026-05-04'],
  ['hora_prevista', '08:30:00', '08:30'],
  ['exec_logradouro', ' Rua A ', ' Rua A '],
  ['valor', '10,50', '10,50'],
  ['outra', '', ''],
])('%s %j compares as %j', (campo, valor, esperado) => expect(OsEdicao.normalizar(campo, valor)).toBe(esperado));

test('only fields whose meaning changed count as changed', () => {
  const antes = { titulo: 'Câmeras', valor: 0, valor_final: '10.00', hora_prevista: '08:30:00' };
  const depois = { titulo: 'Câmeras ', valor: '', valor_final: 10, hora_prevista: '08:30', bairro: 'Centro', extra: 1 };
  expect(OsEdicao.diferenca(antes, depois)).toEqual({
    dados: { titulo: 'Câmeras ', bairro: 'Centro' },
    base: { titulo: 'Câmeras', bairro: null },
  });
});
