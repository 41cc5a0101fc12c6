import { expect, test } from 'vitest';
import { mesmasPartes } from './mesmasPartes';

const ler = () => ({
  dia: '2025-03-12',
  linhas: [
    { id: 1, os: { status: 'aberta' } },
    { id: 2, os: null },
  ],
});

test('an answer without news is the old one, and news leave the other rows as they were', () => {
  const antes = ler();
  expect(mesmasPartes(antes, ler())).toBe(antes);

  const novo = ler();
  novo.linhas[1] = { id: 2, os: { status: 'concluida' } };
  const junto = mesmasPartes(antes, novo);
  expect(junto).toEqual({ ...ler(), linhas: [ler().linhas[0], { id: 2, os: { status: 'concluida' } }] });
  expect(junto.linhas[0]).toBe(antes.linhas[0]);
});

test.each<[antes: unknown, novo: unknown]>([
  [{ a: 1 }, { b: undefined }],
  [[1, 2], [1]],
  [[], {}],
  [{ a: 1, b: 2 }, { a: 1 }],
  [new Map([[1, 2]]), new Map([[1, 3]])],
  [new Date(1), new Date(2)],
])('%j is not %j', (antes, novo) => {
  expect(mesmasPartes(antes, novo)).toBe(novo);
});
