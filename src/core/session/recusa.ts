import { AxiosError, type InternalAxiosRequestConfig, isAxiosError } from 'axios';
import { faltouEspaco, SEM_ESPACO } from '@/core/semEspaco';

/** What the service says when it refuses; which keys it fills depends on the request. */
export type Recusa = {
  message?: string;
  mensagem?: string;
  erro?: string;
  /** Complaints by field. */
  campos?: Record<string, string[]>;
  errors?: Record<string, string[]>;
  precisa_codigo?: boolean;
  email?: string;
  indisponivel?: boolean;
};

/** The refusal behind a failed request. Without an answer from the service there is neither status nor body. */
export function lerRecusa<Outros = unknown>(erro: unknown): { status?: number; corpo?: Recusa & Outros } {
  const resposta = isAxiosError<(Recusa & Outros) | undefined>(erro) ? erro.response : undefined;
  return { status: resposta?.status, corpo: resposta?.data };
}

const SIMULACAO = 'ERR_SIMULACAO';

/** What this phone itself refuses during a simulated sign-in, in the shape of a refusal of the service. */
export function recusaDaSimulacao(config: InternalAxiosRequestConfig) {
  const frase = 'Simulação: apenas consulta.';
  const data: Recusa = { message: frase, mensagem: frase, erro: frase };
  return new AxiosError(frase, SIMULACAO, config, null, { status: 403, statusText: '', headers: {}, config, data });
}

export const ehDaSimulacao = (erro: unknown) => isAxiosError(erro) && erro.code === SIMULACAO;

/** The request left and no answer came: no signal, or too slow a line. */
export const semResposta = (erro: unknown) => isAxiosError(erro) && !erro.response;

/** An error's own words, where they are for people: Android's are English, and begin with the name of a call. */
const palavrasDe = (erro: unknown) =>
  erro instanceof Error && !isAxiosError(erro) && !erro.message.startsWith('Call to function ') ? erro.message : '';

/** One sentence for any failure: the service's own, else `padrao`, else what the user can do about it. */
export function fraseDaFalha(erro: unknown, padrao?: string): string {
  if (faltouEspaco(erro)) return SEM_ESPACO;
  const { corpo } = lerRecusa(erro);
  const doServico = [corpo?.message, corpo?.mensagem, corpo?.erro].find((frase) => frase && typeof frase === 'string');
  const frase = doServico ?? padrao;
  if (frase) return frase;
  if (semResposta(erro)) return 'Confira a conexão com a internet.';
  return palavrasDe(erro) || 'Não foi possível concluir agora. Tente de novo.';
}

/** For work on the phone, whose refusals say why in their own words: `padrao` serves only a failure without any. */
export const motivoDaFalha = (erro: unknown, padrao: string) =>
  isAxiosError(erro) || faltouEspaco(erro) ? fraseDaFalha(erro) : palavrasDe(erro) || padrao;
