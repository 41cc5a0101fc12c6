import { type AxiosAdapter, AxiosError, type AxiosResponse } from 'axios';
import { expect, test } from 'vitest';
import { SEM_ESPACO } from '@/core/semEspaco';
import { api, foiRecusado, getErrorMessage, resolveMediaUrl, SERVER_URL } from './api';
import { publico } from './publico';
import { fraseDaFalha, motivoDaFalha } from './recusa';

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

test.each([
  [undefined, 'ERR_NETWORK', /^Sem conexão/, false],
  [undefined, 'ECONNABORTED', /demorou/, false],
  [408, undefined, /erro 408/, false],
  [422, undefined, /erro 422/, true],
  [429, undefined, /erro 429/, false],
  [500, undefined, /erro 500/, false],
])(
  'a failed request (%s, %s) speaks Portuguese, and only some are refusals',
  async (status, codigo, frase, recusado) => {
    const resposta = status && ({ status, data: {} } as AxiosResponse);
    const adapter = () =>
      Promise.reject(new AxiosError('Network Error', codigo, undefined, undefined, resposta || undefined));
    for (const cliente of [api, publico]) {
      const erro = await cliente.get('/', { adapter }).catch((falha: unknown) => falha);
      expect(getErrorMessage(erro)).toMatch(frase);
      expect(foiRecusado(erro)).toBe(recusado);
    }
  },
);

test.each([
  [
    "Call to function 'NativeStatement.runAsync' has been rejected.\n→ Caused by: database or disk is full",
    /sem espaço/,
  ],
  ["Call to function 'FileSystemFile.copy' has been rejected.\n→ Caused by: ENOSPC", /sem espaço/],
  ["Call to function 'ExponentImagePicker.launchCameraAsync' has been rejected.", /^A foto não foi salva\.$/],
  ['A conta mudou.', /^A conta mudou\.$/],
])('of the failure "%s" people read %s', (palavras, frase) => {
  expect(motivoDaFalha(new Error(palavras), 'A foto não foi salva.')).toMatch(frase);
});

test('a full phone is the reason to show, whatever else a screen would say', () => {
  expect(fraseDaFalha(new Error(SEM_ESPACO), 'Não foi possível salvar.')).toBe(SEM_ESPACO);
});

const comoResposta =
  (data: unknown): AxiosAdapter =>
  async (config) => ({ status: 200, statusText: '', headers: {}, config, data });

test('a "no" that comes as a success is a refusal, unless the caller reads it or only asked', async () => {
  const data = { ok: false, erro: 'Não há saldo deste item.' };
  const adapter = comoResposta(data);
  const erro = await api.post('/compras/1/atender-estoque', {}, { adapter }).catch((falha: unknown) => falha);
  expect(fraseDaFalha(erro)).toBe('Não há saldo deste item.');
  expect(foiRecusado(erro)).toBe(true);
  expect((await api.post('/', {}, { adapter, leOk: true })).data).toEqual(data);
  expect((await api.get('/', { adapter })).data).toEqual(data);
});

test('a page, as of a public Wi-Fi, is no answer to anybody; nor is an empty record where something must come', async () => {
  const pagina = comoResposta('<!doctype html><title>Entre na rede</title>');
  const vazio = comoResposta({});
  for (const cliente of [api, publico]) {
    await expect(cliente.post('/', {}, { adapter: pagina })).rejects.toThrow('não respondeu');
    await expect(cliente.get('/', { adapter: vazio })).rejects.toThrow('não respondeu');
    expect((await cliente.post('/', {}, { adapter: vazio })).data).toEqual({});
    expect((await cliente.get('/seguir/7/status', { adapter: vazio })).data).toEqual({});
  }
});

test('a null among records costs no more than itself; a drawing keeps its places', async () => {
  const faltando = () => ({ posts: [null, { id: 1, midias: [null] }], medidas: [null, 2] });
  const ler = async (cliente: typeof api, caminho: string) =>
    (await cliente.get(caminho, { adapter: comoResposta(faltando()) })).data;
  for (const cliente of [api, publico])
    expect(await ler(cliente, '/feed')).toEqual({ posts: [{ id: 1, midias: [] }], medidas: [null, 2] });
  expect(await ler(api, '/projetos/1')).toEqual(faltando());
});
