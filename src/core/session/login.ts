import { lerCompleto } from '@/core/json';
import { apagarSegredo, gravarSegredo, lerSegredo } from '@/platform/segredos';
import { api } from './api';
import type { UsuarioSessao } from './estado';
import { definirTokenDaSessao, epocaAtual, tokenDaSessao } from './sessao';
import { completa, type Entrada, usuarioDaResposta } from './usuario';

type RespostaDeEntrada = Partial<Entrada> & { ok?: boolean; erro?: string };

const COFRE = { token: 'auth_token', usuario: 'auth_user' };
/** The platform operator's own session, put aside during a simulated login. */
export const COFRE_DO_OPERADOR = {
  token: 'auth_token_dev_backup',
  usuario: 'auth_user_dev_backup',
  /** There when that session was not a remembered one. */
  passageira: 'auth_dev_backup_passageira',
};

export type SessaoDoOperador = { token: string; usuario: UsuarioSessao; lembrada: boolean };

let usuarioAtual: UsuarioSessao | null = null;

async function esquecerNoCofre(chaves: string[]) {
  for (const chave of chaves) await apagarSegredo(chave).catch(() => undefined);
}

/** Makes this the current session; only a remembered one outlives the app's process. */
export async function persistAuth(token: string, usuario: UsuarioSessao, lembrar = true) {
  // The user goes first and comes last: a vault that fails halfway leaves nobody signed in, never a mix of two accounts.
  await esquecerNoCofre([COFRE.usuario, COFRE.token]);
  if (lembrar) {
    await gravarSegredo(COFRE.token, token);
    await gravarSegredo(COFRE.usuario, JSON.stringify(usuario));
  }
  definirTokenDaSessao(token);
  usuarioAtual = usuario;
}

/** Signs in with a password. The caller then prepares the database for the user and publishes them. */
export async function login(usuario: string, senha: string, lembrar = true) {
  const { data } = await api.post<RespostaDeEntrada | null>('/login', { login: usuario, senha }, { leOk: true });
  if (!data?.ok || !completa(data)) throw new Error(data?.erro ?? 'Erro ao fazer login.');
  const user = usuarioDaResposta(data);
  await persistAuth(data.token, user, lembrar);
  return { token: data.token, user, primeiroLogin: data.primeiro_login ?? false };
}

/** Forgets the stored session. The database and the published user stay: see `encerrarSessao`. Never fails. */
export async function logout(avisarServidor = true) {
  try {
    if (avisarServidor && (await getToken())) await api.post('/logout', {}, { timeout: 5000 });
  } catch {}
  definirTokenDaSessao(null);
  usuarioAtual = null;
  await esquecerNoCofre([...Object.values(COFRE), ...Object.values(COFRE_DO_OPERADOR)]);
}

/** The session's token, for requests that do not go through `api`. */
export async function getToken() {
  const epoca = epocaAtual();
  const guardado = tokenDaSessao() ?? (await lerSegredo(COFRE.token));
  // The session may have changed while the vault was read.
  if (epoca === epocaAtual() && !tokenDaSessao()) definirTokenDaSessao(guardado);
  return guardado;
}

/** The user of the current or of the remembered session. */
export async function getStoredUser(): Promise<UsuarioSessao | null> {
  if (usuarioAtual) return usuarioAtual;
  const texto = await lerSegredo(COFRE.usuario);
  usuarioAtual ??= lerCompleto<UsuarioSessao>(texto, 'id');
  return usuarioAtual;
}

/** Gives the session's user, also the remembered one, the company's new name. */
export async function lembrarNomeDaEmpresa(empresa_nome: string) {
  const epoca = epocaAtual();
  const lembrado = await lerSegredo(COFRE.usuario);
  if (!usuarioAtual || epoca !== epocaAtual()) return;
  usuarioAtual = { ...usuarioAtual, empresa_nome };
  if (lembrado) await gravarSegredo(COFRE.usuario, JSON.stringify(usuarioAtual));
}

/** The session in use, also one that only the memory holds. */
export async function sessaoAtual(): Promise<SessaoDoOperador | null> {
  const [token, usuario, guardado] = await Promise.all([getToken(), getStoredUser(), lerSegredo(COFRE.token)]);
  return token && usuario ? { token, usuario, lembrada: guardado === token } : null;
}

/** Puts the operator's session aside. That it is there tells a restarted app that its session is a simulated one. */
export async function guardarOperador({ token, usuario, lembrada }: SessaoDoOperador) {
  await esquecerOperador();
  if (!lembrada) await gravarSegredo(COFRE_DO_OPERADOR.passageira, '1');
  await gravarSegredo(COFRE_DO_OPERADOR.token, token);
  await gravarSegredo(COFRE_DO_OPERADOR.usuario, JSON.stringify(usuario));
}

/** Never fails. */
export const esquecerOperador = () => esquecerNoCofre(Object.values(COFRE_DO_OPERADOR));
