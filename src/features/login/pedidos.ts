/*
 * Sends the requests a person can make before signing in, all through the one client `publico`.
 * Functions that end in `.data` hand over the body alone, the others the whole response. Where a
 * promise is returned, a failure reaches the caller, who has to handle it; only the event count
 * swallows its own.
 */
import { publico } from '@/core/session/publico';
import type { corpoDoCadastro } from './empresa/regras';

// What the signed-out screens ask of the service.

type Recado = { message?: string };

export const confirmarEmail = (email: string, codigo: string) =>
  publico.post('/api/confirmar-email-publico', { email, codigo }, { timeout: 20_000 });

export const pedirNovoCodigo = async (email: string) =>
  (await publico.post<Recado>('/api/reenviar-codigo-publico', { email }, { timeout: 20_000 })).data;

export const pedirNovaSenha = (login: string) => publico.post('/api/app/password/send', { login });

export const cadastrarRapido = async (corpo: { nome: string; email: string; senha: string; sessao: string }) =>
  (await publico.post('/api/cadastro-rapido', corpo, { timeout: 30_000 })).data;

/**
 * The type is taken from the function that builds the body, so a change there shows up here at
 * compile time.
 */
export const cadastrarEmpresa = async (corpo: ReturnType<typeof corpoDoCadastro>) =>
  (await publico.post<Recado & { email_sent?: boolean }>('/api/register', corpo)).data;

export const reenviarConfirmacao = async (email: string) =>
  (await publico.post<Recado>('/api/resend-verification', { email })).data;

/**
 * Returns nothing, so a caller can neither wait for the count nor learn that it failed.
 */
export function contarEvento(evento: string, sessao: string) {
  const corpo = { evento, etapa: 'cadastro', plataforma: 'app', sessao };
  // A count that is lost must never disturb a sign-up.
  publico.post('/api/cadastro-evento', corpo, { timeout: 8000 }).catch(() => undefined);
}
