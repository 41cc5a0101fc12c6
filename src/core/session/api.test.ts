import { AxiosError, type AxiosResponse } from 'axios';
import { expect, test } from 'vitest';
import { getErrorMessage, resolveMediaUrl, SERVER_URL } from './api';

const recusa = (data: unknown) =>
  new AxiosError('falhou', undefined, undefined, undefined, { status: 422, data } as AxiosResponse);

test.each([
  [recusa({ message: 'Sem saldo.', mensagem: 'outra' }), 'Sem saldo.'],
  [recusa({ message: null, mensagem: 'Sem saldo.' }), 'Sem saldo.'],
  [recusa({ message: '', mensagem: 'outra' }), ''],
  [recusa('<html>'), 'falhou'],
  [recusa(null), 'falhou'],
  [new TypeError('x'), 'x'],
  ['x', 'Erro desconhecido'],
])('what to show for a failure (%#)', (erro, texto) => {
  expect(getErrorMessage(erro)).toBe(texto);
});

test.each([
  ['/storage/a.png', `${SERVER_URL}/storage/a.png`],
  ['storage/a.png', `${SERVER_URL}/storage/a.png`],
  ['HTTPS://outro.com/a.png', 'HTTPS://outro.com/a.png'],
  ['', null],
])('media path "%s"', (caminho, endereco) => {
  expect(resolveMediaUrl(caminho)).toBe(endereco);
});
