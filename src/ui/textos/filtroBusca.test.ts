import { expect, test } from 'vitest';
import { filtroBusca } from './filtroBusca';

test('every word has to occur in some column', () => {
  expect(filtroBusca(['descricao', 'codigo'], '  tomada  10A ')).toEqual({
    sql: ' AND (descricao LIKE ? OR codigo LIKE ?) AND (descricao LIKE ? OR codigo LIKE ?)',
    params: ['%tomada%', '%tomada%', '%10A%', '%10A%'],
  });
});

test('nothing to look for, or nowhere, is no condition', () => {
  for (const [colunas, texto] of [
    [['nome'], '  '],
    [['nome'], null],
    [[], 'tomada'],
  ] as const)
    expect(filtroBusca([...colunas], texto)).toEqual({ sql: '', params: [] });
});
