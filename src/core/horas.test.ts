import { expect, test } from 'vitest';
import { lerHora, lerMinutos, mascaraHora } from './horas';

test.each([
  ['0730', '07:30'],
  ['930', '09:30'],
  ['9:30', '09:30'],
  ['9h', '09:00'],
  ['14h', '14:00'],
  ['14h30', '14:30'],
  ['9', '09:00'],
  ['07:30:00', '07:30'],
  ['2430', null],
  ['25:00', null],
  ['14:3', null],
  ['1a4:5', null],
  ['', null],
])('the time typed as "%s" is %s', (digitado, esperada) => {
  const noCampo = [...digitado].reduce((texto, tecla) => mascaraHora(texto + tecla), '');
  expect([lerHora(digitado), lerHora(noCampo)]).toEqual([esperada, esperada]);
});

test('while the hour of 14:30 is replaced, the minutes keep their place; letters have none', () => {
  const passos = ['1:30', ':30', '0:30', '08:30'];
  expect(passos.map(mascaraHora)).toEqual(passos);
  expect(mascaraHora('1a4:5')).toBe('14:5');
});

test.each([
  ['9:30', 570],
  ['09:30', 570],
  ['09:30:00', 570],
  ['00:00', 0],
  ['7:5', undefined],
  ['2030-01-02T09:30', undefined],
  ['', undefined],
  [null, undefined],
])('the stored time "%s" is minute %s of its day', (hora, minuto) => expect(lerMinutos(hora)).toBe(minuto));
