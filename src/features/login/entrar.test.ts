import { AxiosError, type AxiosResponse } from 'axios';
import { beforeEach, expect, it, vi } from 'vitest';
import { prepararBancoParaEntrada } from '@/core/acesso/entrada';
import { api } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { getStoredUser, persistAuth } from '@/core/session/login';
import { usuarioDaResposta } from '@/core/session/usuario';
import { entrar, getLoginError, NAO_PREPAROU } from './entrar';

vi.mock('@/core/acesso/entrada');
api.defaults.adapter = () => Promise.reject(new Error('offline'));
const preparar = vi.mocked(prepararBancoParaEntrada);
const ana = usuarioDaResposta({
  usuario: { id: 7, nome: 'Ana', email: 'ana@demo.com.br' },
  empresa: { id: 1, nome: 'Demo' },
});

beforeEach(async () => {
  vi.useFakeTimers();
  useAppStore.getState().logout();
  await persistAuth('token', ana);
});

const falha = new Error('disco cheio');
it.each([
  { caso: 'ready at once', respostas: [true], tentativas: 2, recusa: undefined },
  { caso: 'ready at the second try', respostas: [falha, true], tentativas: 2, recusa: undefined },
  { caso: 'never ready', respostas: [falha, falha], tentativas: 2, recusa: NAO_PREPAROU },
  { caso: 'one try only', respostas: [falha, true], tentativas: 1, recusa: NAO_PREPAROU },
  { caso: 'refused', respostas: [false], tentativas: 2, recusa: expect.stringMatching(/^Entrada cancelada/) },
])('a database $caso decides who gets in', async ({ respostas, tentativas, recusa }) => {
  preparar.mockReset();
  for (const resposta of respostas)
    if (resposta instanceof Error) preparar.mockRejectedValueOnce(resposta);
    else preparar.mockResolvedValueOnce(resposta);
  const fim = entrar(ana, true, tentativas);
  await vi.runAllTimersAsync();
  expect(await fim).toEqual(recusa);
  const dentro = recusa === undefined;
  expect(useAppStore.getState()).toMatchObject({ isAuthenticated: dentro, primeiroLogin: dentro });
  expect(await getStoredUser()).toEqual(dentro ? ana : null);
});

const resposta = (status: number, data: object = {}) =>
  new AxiosError('Request failed', undefined, undefined, undefined, { status, data } as AxiosResponse);
it.each([
  [new AxiosError('Network Error'), /^Sem conexão/],
  [resposta(401, { erro: 'x' }), /^E-mail ou senha incorretos\.$/],
  [resposta(403, { erro: 'Conta suspensa.' }), /^Conta suspensa\.$/],
  [resposta(403), /^Acesso negado\.$/],
  [resposta(400), /^Dados inválidos\.$/],
  [resposta(503, { erro: 'x' }), /^Servidor em manutenção/],
  [resposta(429, { erro: 'Aguarde.' }), /^Aguarde\.$/],
  [resposta(404), /^Erro ao conectar/],
  [new Error('Erro ao fazer login.'), /^Erro ao fazer login\.$/],
  [null, /^Erro desconhecido/],
])('the failure %s reads %s', (erro, texto) => {
  expect(getLoginError(erro)).toMatch(texto);
});
