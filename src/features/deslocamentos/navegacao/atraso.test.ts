import { expect, test } from 'vitest';
import { atrasoNaChegada } from './atraso';

const dia = '2026-03-10';
const janela = { tipo: 'janela', inicio: '08:00', fim: '10:00' } as const;

test.each([
  ['half a minute after the window', { promessa: janela, data: dia }, '10:00:30', 1],
  ['within the window', { promessa: janela, data: dia }, '09:59:00', 0],
  ['at an exact time', { promessa: { tipo: 'exato', inicio: '08:30:00' }, hora: '07:00', data: dia }, '09:00:00', 30],
  ['at the time of the stop, on the same day', { hora: '09:30' }, '10:30:00', 60],
  ['when any time will do', { promessa: { tipo: 'qualquer' }, hora: '09:30', data: dia }, '18:00:00', null],
  ['without a readable time', { hora: '9:30', data: dia }, '18:00:00', null],
] as const)('minutes late %s', (_quando, parada, hora, minutos) => {
  expect(atrasoNaChegada(parada, new Date(`${dia}T${hora}`).getTime())).toBe(minutos);
});
