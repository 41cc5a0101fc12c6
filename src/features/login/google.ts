import { CryptoDigestAlgorithm, CryptoEncoding, digestStringAsync, getRandomBytes } from 'expo-crypto';
import { api, SERVER_URL } from '@/core/session/api';
import type { Identificacao } from '@/core/session/usuario';
import { abrirAutenticacao } from '@/platform/autenticacao';
import { lerRetorno, RETORNO } from './retornoDoGoogle';

/** A sign-in answer of the service; only a complete one opens a session. */
export type Entrada = Identificacao & { token: string; primeiro_login?: boolean };
type Resposta = Partial<Entrada> & { ok?: boolean; erro?: string };

export const completa = (resposta: Resposta): resposta is Entrada =>
  !!resposta.token && !!resposta.usuario && !!resposta.empresa;

/** A secret for one attempt, and its digest: whoever catches the code on its way back cannot use it (RFC 7636). */
async function criarDesafio() {
  const verifier = Array.from(getRandomBytes(32), (byte) => byte.toString(16).padStart(2, '0')).join('');
  const resumo = await digestStringAsync(CryptoDigestAlgorithm.SHA256, verifier, { encoding: CryptoEncoding.BASE64 });
  return { verifier, challenge: resumo.replaceAll('+', '-').replaceAll('/', '_').replace(/=+$/, '') };
}

/**
 * Lets the service identify the person through Google. Gives nothing when they gave up.
 *
 * @param semMotivo What to say when the page ends with neither a code nor an error.
 */
export async function identificarComGoogle(semMotivo?: string): Promise<Entrada | undefined> {
  const { verifier, challenge } = await criarDesafio();
  const pagina = `${SERVER_URL}/auth/google?challenge=${encodeURIComponent(challenge)}`;
  const retorno = await abrirAutenticacao(pagina, RETORNO);
  const code = retorno && lerRetorno(retorno, semMotivo);
  if (!code) return undefined;
  const { data } = await api.post<Resposta>('/auth/google/exchange', { code, verifier }, { leOk: true });
  if (!data.ok || !completa(data)) throw new Error(data.erro || 'Resposta de login incompleta.');
  return data;
}
