import axios, { isAxiosError } from 'axios';
import { SERVER_URL } from '@/core/session/api';

/** For people without a session: sends no token, and no session's end cancels an answer. */
export const publico = axios.create({ baseURL: SERVER_URL, headers: { Accept: 'application/json' } });

/** What the service says when it refuses; which keys it fills depends on the request. */
export type Recusa = {
  message?: string;
  erro?: string;
  /** Complaints by field. */
  campos?: Record<string, string[]>;
  errors?: Record<string, string[]>;
  precisa_codigo?: boolean;
  email?: string;
  indisponivel?: boolean;
};

/** The refusal behind a failed request. Without an answer from the service there is neither status nor body. */
export function lerRecusa(erro: unknown): { status?: number; corpo?: Recusa } {
  const resposta = isAxiosError<Recusa | undefined>(erro) ? erro.response : undefined;
  return { status: resposta?.status, corpo: resposta?.data };
}
