import { CryptoDigestAlgorithm, CryptoEncoding, digestStringAsync, getRandomBytes } from 'expo-crypto';
import { api, SERVER_URL } from '@/core/session/api';
import { completa, type Entrada } from '@/core/session/usuario';
import { abrirAutenticacao } from '@/platform/autenticacao';
import { lerRetorno, RETORNO } from './retornoDoGoogle';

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
  const { data } = await api.post<(Partial<Entrada> & { ok?: boolean; erro?: string }) | null>(
    '/auth/google/exchange',
    { code, verifier },
    { leOk: true },
  );
  if (!data?.ok || !completa(data)) throw new Error(data?.erro || 'Resposta de login incompleta.');
  return data;
}
