import AsyncStorage from '@react-native-async-storage/async-storage';
import { isAxiosError } from 'axios';
import { clearAllData, getDb } from '@/core/db/conexao';
import { lerDonoBanco } from '@/core/db/dono';
import { cancelarAutoPush } from '@/core/db/fila';
import { api } from '@/core/session/api';
import { type UsuarioSessao, useAppStore } from '@/core/session/estado';
import { ganchosDaSessao } from '@/core/session/ganchos';
import { logout, persistAuth } from '@/core/session/login';
import {
  avancarEpoca,
  epocaAtual,
  marcarEncerrando,
  rodarLimpezasDeSessao,
  SessaoEncerrada,
  sessaoEncerrando,
} from '@/core/session/sessao';
import { aguardarSincronizacoes } from '@/core/sync/sincronizar';
import { cancelarTodas } from '@/platform/notificacoes';
import { esquecerConta, registrarDono } from './entrada';

type Opcoes = {
  /** Clears the database and the account's preferences; without it both stay for the same user's next sign-in. */
  apagarDados: boolean;
  /** Tells the service that the session ends and that this phone's notifications do too. */
  avisarServidor: boolean;
};

let emCurso: { pedido: Opcoes; fim: Promise<void> } | undefined;

/**
 * Ends the session. A call during a running end joins it; when it asks for the data to go, they go. Fails only when the
 * database could not be cleared, and the session has ended even then.
 */
export function encerrarSessao(opcoes: Opcoes): Promise<void> {
  if (emCurso) emCurso.pedido.apagarDados ||= opcoes.apagarDados;
  else {
    const pedido = { ...opcoes };
    emCurso = { pedido, fim: encerrar(pedido) };
  }
  return emCurso.fim;
}

async function encerrar(pedido: Opcoes) {
  // What a phone that is changing hands stores must not outlive the end.
  if (troca) await troca.catch(() => undefined);
  // However a simulated login ends, the customer's data leave the operator's phone.
  const { user, simulandoEmpresa } = useAppStore.getState();
  if (simulandoEmpresa) pedido.apagarDados = true;
  pararTrabalhos();
  try {
    await aguardarSincronizacoes();
    await ganchosDaSessao.pararRastreioDaSessao().catch(() => undefined);
    await cancelarTodas().catch(() => undefined);
    if (pedido.avisarServidor) await ganchosDaSessao.unregisterPushToken().catch(() => undefined);
    await logout(pedido.avisarServidor);
    if (!pedido.apagarDados) await guardarParaODono().catch(() => undefined);
    // Asked again: somebody may have joined meanwhile. With nobody signed in, the data are not the asker's.
    if (pedido.apagarDados && user) await clearAllData();
  } finally {
    rodarLimpezasDeSessao();
    useAppStore.getState().logout();
    marcarEncerrando(false);
    emCurso = undefined;
  }
}

/** From here on no synchronisation starts, and what runs stops at its next look at the epoch. */
function pararTrabalhos() {
  marcarEncerrando(true);
  avancarEpoca();
  cancelarAutoPush();
}

/** The data stay, under the name of the user who leaves; where they were in the app does not. */
async function guardarParaODono() {
  const { user } = useAppStore.getState();
  await AsyncStorage.removeItem('nav_estado').catch(() => undefined);
  if (user && !(await lerDonoBanco(await getDb()))) await registrarDono(user);
}

let troca: Promise<void> | undefined;

/**
 * Hands the phone to another user when a simulated login starts or ends: empties the database for them, stores their
 * session and publishes them, together with the name of the simulated company (null when the simulation ends). When it
 * fails, the former session goes on.
 */
export function trocarDonoParaSimulacao(
  token: string,
  user: UsuarioSessao,
  simulandoEmpresa: string | null,
  lembrar = true,
) {
  troca = trocar(token, user, simulandoEmpresa, lembrar).finally(() => {
    troca = undefined;
  });
  return troca;
}

async function trocar(token: string, user: UsuarioSessao, simulandoEmpresa: string | null, lembrar: boolean) {
  const anterior = useAppStore.getState().user;
  if (!anterior || sessaoEncerrando()) throw new SessaoEncerrada();
  pararTrabalhos();
  try {
    await aguardarSincronizacoes();
    await esquecerConta();
    await registrarDono(user);
    await persistAuth(token, user, lembrar);
  } catch (erro) {
    await registrarDono(anterior).catch(() => undefined);
    throw erro;
  } finally {
    marcarEncerrando(false);
  }
  useAppStore.setState({ user, isAuthenticated: true, simulandoEmpresa });
}

const SEM_SESSAO = ['/login', '/logout', '/auth/'];

/** A refused token ends the session; the data stay. */
api.interceptors.response.use(undefined, (erro: unknown) => {
  const pedido = isAxiosError(erro) && erro.response?.status === 401 ? erro.config : undefined;
  if (
    pedido?.epoca === epocaAtual() &&
    !SEM_SESSAO.some((trecho) => pedido.url?.includes(trecho)) &&
    useAppStore.getState().isAuthenticated &&
    !sessaoEncerrando()
  )
    encerrarSessao({ apagarDados: false, avisarServidor: false }).catch(() => undefined);
  throw erro;
});
