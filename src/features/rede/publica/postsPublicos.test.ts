import { expect, test } from 'vitest';
import { linhaAutor, tempoCurto } from './postsPublicos';

test.each([
  [-30, 'agora'],
  [59, 'agora'],
  [60, '1 min'],
  [3600, '1 h'],
  [86_399, '23 h'],
  [604_799, '6 d'],
  [604_800, '05/03'],
])('%i seconds later a post reads "%s"', (segundos, texto) => {
  expect(tempoCurto('2025-03-05 14:00:00', Date.UTC(2025, 2, 5, 14) + segundos * 1000)).toBe(texto);
});

test.each([
  [{ cargo: 'Eletricista', empresa: ' ', cidade: 'Campinas', uf: 'SP' }, 'Eletricista · Campinas/SP'],
  [{ empresa: 'Sol', cidade: '', uf: 'MG' }, 'Sol · MG'],
  [{}, ''],
])('the line under an author', (autor, linha) => {
  expect(linhaAutor({ nome: 'Ana', ...autor })).toBe(linha);
});
