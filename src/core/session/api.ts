import axios, { AxiosError, type AxiosResponse, isAxiosError } from 'axios';
import { tirarNulos } from '@/core/json';
import { lerSegredo } from '@/platform/segredos';
import { useAppStore } from './estado';
import { lerRecusa, recusaDaSimulacao } from './recusa';
import { epocaAtual, pararSeSessaoMudou, sessaoEncerrando, tokenDaSessao } from './sessao';

declare module 'axios' {
  interface AxiosRequestConfig {
    /** The caller itself reads the answer's `ok`, since "no" means something else to it than a failure. */
    leOk?: boolean;
  }
  interface InternalAxiosRequestConfig {
    /** The session epoch in which the request left; none for one that left while the session was ending. */
    epoca?: number;
  }
}

/** Only a browser has it. */
declare const location: { origin: string };

/** The service's origin. The browser build without a setting talks to the address that served its page. */
export const SERVER_URL = (process.env.EXPO_PUBLIC_SERVER_URL || location.origin).replace(/\/+$/, '');
export const API_URL = `${SERVER_URL}/api/app`;

/**
 * The client for everything that needs a signed-in user. An answer that arrives after its session ended becomes a
 * cancellation; what a refused token does stands in `encerrar.ts`.
 */
export const api = axios.create({
  baseURL: API_URL,
  timeout: 15_000,
  // No content type: records go as JSON by themselves, and a form with files must not.
  headers: { Accept: 'application/json' },
});

/** Where a person speaks and acts under their own name: the network, its conversations, the assistant. */
const PESSOAL = /^\/(chat|feed|stories|seguir|rede|perfil-social|ia|ideias|notificacoes)(\/|$)/;

api.interceptors.request.use(async (pedido) => {
  // An operator in a customer's shoes sees what the customer sees, and says nothing in the customer's name.
  if (pedido.method !== 'get' && PESSOAL.test(pedido.url ?? '') && useAppStore.getState().simulandoEmpresa)
    throw recusaDaSimulacao(pedido);
  // Until the end is complete, requests still carry the ending session's token.
  if (!sessaoEncerrando()) pedido.epoca = epocaAtual();
  // An unreadable secure store keeps nobody from signing in.
  const token = tokenDaSessao() ?? (await lerSegredo('auth_token').catch(() => null));
  if (token) pedido.headers.set('Authorization', `Bearer ${token}`);
  return pedido;
});

/** A page instead of data comes from somebody in between, such as a public Wi-Fi: the service itself has not answered. */
const ehPagina = (dados: unknown) => typeof dados === 'string' && /^\s*</.test(dados);

/** Data that stay a text could not be read: they broke off on their way. */
const quebrou = ({ data, headers }: AxiosResponse) =>
  typeof data === 'string' && data !== '' && String(headers['content-type']).includes('json');

/** Where each part of an answer may be missing: an empty record says that there is nothing. */
const PODE_FALTAR =
  /^\/(banners|brovelabook|chat|dev\/moderacao|(feed|perfil-social)\/\d+\/\w+|(api\/publico\/)?rede|seguir|stories)\b/;

/** Other answers to a question hold something: a service in trouble may send an empty record. */
const semNada = ({ data, config: { method, url = '' } }: AxiosResponse) =>
  method === 'get' && data?.constructor === Object && Object.keys(data).length === 0 && !PODE_FALTAR.test(url);

/** The pull sorts out its records by itself, and a drawing may count on the places in a list. */
const COMO_VEIO = /^\/(sync|projetos)(\/|$)/;

/** Whatever came, it was no answer: the same may work later. */
export const naoRespondeu = (resposta?: AxiosResponse) =>
  new AxiosError('O servidor não respondeu.', AxiosError.ERR_NETWORK, resposta?.config, resposta?.request);

/** Refuses what somebody else, or half a line, has answered. A null among the records costs no more than itself. */
export function conferirResposta(resposta: AxiosResponse) {
  if (ehPagina(resposta.data) || quebrou(resposta) || semNada(resposta)) throw naoRespondeu(resposta);
  if (!COMO_VEIO.test(resposta.config.url ?? '')) tirarNulos(resposta.data);
  return resposta;
}

/** A refusal may come with the status of a success. */
const recusado = (resposta: AxiosResponse) =>
  new AxiosError(
    'O servidor recusou o pedido.',
    AxiosError.ERR_BAD_REQUEST,
    resposta.config,
    resposta.request,
    resposta,
  );

api.interceptors.response.use(
  (resposta) => {
    pararSeSessaoMudou(resposta.config.epoca);
    conferirResposta(resposta);
    const { method, leOk } = resposta.config;
    if (method !== 'get' && !leOk && resposta.data?.ok === false) throw recusado(resposta);
    return resposta;
  },
  (erro: unknown) => {
    if (isAxiosError(erro) && erro.response && erro.response.status < 500 && ehPagina(erro.response.data))
      delete erro.response;
    throw emPortugues(erro);
  },
);

/** Gives a failed request a sentence for users in place of the HTTP client's own. */
export function emPortugues(erro: unknown): unknown {
  if (!isAxiosError(erro) || erro.code === AxiosError.ERR_CANCELED) return erro;
  if (erro.response) erro.message = `O servidor respondeu com o erro ${erro.response.status}.`;
  else if (demorouDemais(erro)) erro.message = 'O servidor demorou a responder. Tente de novo.';
  else erro.message = 'Sem conexão com o servidor. Verifique a internet e tente de novo.';
  return erro;
}

/** The request took too long, or came too soon after others. */
const PASSAGEIROS = [408, 429];

/** The service answered that it won't. Without an answer, or from a busy or broken service, the same may work later. */
export const foiRecusado = (erro: unknown) =>
  isAxiosError(erro) &&
  erro.response !== undefined &&
  erro.response.status < 500 &&
  !PASSAGEIROS.includes(erro.response.status);

/** The service knows no such record, as after a deletion. */
export const naoExiste = (erro: unknown) => isAxiosError(erro) && erro.response?.status === 404;

/** This user has no right to it: asking again changes nothing. */
export const foiProibido = (erro: unknown) => isAxiosError(erro) && erro.response?.status === 403;

/** On Android a time-out comes as a network error: only what stands in place of the answer tells it apart. */
const demorouNoAndroid = ({ code, request }: AxiosError) =>
  code === AxiosError.ERR_NETWORK && !request?.responseType && request?.responseText === 'timeout';

/** The line is too slow for a request of this size. */
export const demorouDemais = (erro: unknown) =>
  isAxiosError(erro) && (erro.code === 'ECONNABORTED' || erro.code === 'ETIMEDOUT' || demorouNoAndroid(erro));

/** The sentence to show for a failure. */
export function getErrorMessage(erro: unknown): string {
  const { corpo } = lerRecusa(erro);
  return corpo?.message ?? corpo?.mensagem ?? (erro instanceof Error ? erro.message : 'Erro desconhecido');
}

/** The list that an answer is about: without it, the answer does not say that there is nothing. */
export function exigirLista<T>(lista: T[] | null | undefined): T[] {
  if (!Array.isArray(lista)) throw naoRespondeu();
  return lista;
}

/** Full address of a media path of the service. */
export function resolveMediaUrl(caminho: string | null | undefined): string | null {
  if (!caminho) return null;
  if (/^https?:\/\//i.test(caminho)) return caminho;
  return `${SERVER_URL}${caminho.startsWith('/') ? '' : '/'}${caminho}`;
}
