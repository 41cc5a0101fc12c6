import { expect, test } from 'vitest';
import { mesmoValor, semPropostas, soAlterados, soMudados } from './diferencas';

test.each([
  [' 10 ', 10, true],
  ['10.0000001', '10', true],
  ['1e3', '1000', true],
  [true, '1', true],
  [false, 0, true],
  [null, '', true],
  ['abc ', 'abc', true],
  [null, 0, false],
  ['12abc', 12, false],
  ['abc', 'abd', false],
  ['10.00001', 10, false],
  // Codes: each digit counts.
  ['0789', '789', false],
  ['12345678901234567890', '12345678901234567891', false],
])('%j and %j mean the same: %s', (a, b, iguais) => {
  expect([mesmoValor(a, b), mesmoValor(b, a)]).toEqual([iguais, iguais]);
});

const TELEFONES = [['telefone', 'celular', 'whatsapp']];

test.each([
  ['nothing changed', { nome: 'A', id: 5 }, { nome: 'A' }, null],
  ['one field', { nome: 'B', id: 5 }, { nome: 'A' }, { nome: 'B', id: 5, _base: { nome: 'A' } }],
  [
    'one field of a group',
    { nome: 'A', telefone: '1', celular: '2' },
    { nome: 'A', telefone: '9', celular: '2', whatsapp: '' },
    { telefone: '1', celular: '2', _base: { telefone: '9', celular: '2' } },
  ],
])('an edit sends what changed: %s', (_caso, novos, base, envio) => {
  expect(soAlterados(novos, base, TELEFONES)).toEqual(envio);
});

test('a form saves what its user changed, and with it what means something only together', () => {
  const aoAbrir = { nome: 'Ana', email: 'a@x.br', cep: '30140', cidade: 'Betim', tags: ['a'] };
  expect(soMudados('clientes', { ...aoAbrir, tags: ['a'] }, aoAbrir)).toEqual({});
  expect(soMudados('catalogo_specs', { valor: '2.1', ordem: 1 }, { valor: '2.10', ordem: '1' })).toEqual({
    valor: '2.1',
  });
  expect(soMudados('clientes', { ...aoAbrir, email: '', cep: '30150', tags: ['a', 'b'] }, aoAbrir)).toEqual({
    email: '',
    cep: '30150',
    cidade: 'Betim',
    tags: ['a', 'b'],
  });
});

test('a change takes along what the form proposed, unless a colleague has filled it in since', () => {
  const aoAbrir = { tipo: 'outro', titulo: 'Obra' };
  const guardada = { tipo: null, titulo: 'Obra' };
  const mudada = { tipo: 'outro', titulo: 'Reforma' };
  expect(semPropostas(mudada, aoAbrir, ['tipo'], guardada)).toEqual(guardada);
  expect(semPropostas(mudada, aoAbrir, ['tipo'], guardada, { tipo: 'visita' })).toEqual(aoAbrir);
  expect(semPropostas(aoAbrir, aoAbrir, ['tipo'], guardada)).toEqual(aoAbrir);
});
