import AsyncStorage from '@react-native-async-storage/async-storage';
import type { InitialState } from '@react-navigation/native';
import { encerrarSessao } from '@/core/acesso/encerrar';
import { prepararBancoParaEntrada } from '@/core/acesso/entrada';
import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { useAppStore } from '@/core/session/estado';
import { getStoredUser, logout } from '@/core/session/login';
import { ganchos } from '@/core/sync/ganchos';
import { carregarIcones } from '@/ui/widgets/Ico';
import { lerNavegacao, osAbertaNoEstado } from './navegacaoSalva';
import { simulacaoEmCurso } from './simulacao';
import { aplicarTemaGuardado } from './tema';

/** The remembered session. A phone whose secure store cannot be read starts signed out, with its data kept. */
async function lerSessao() {
  try {
    const user = await getStoredUser();
    if (user) return { user, simulando: await simulacaoEmCurso(user) };
    // Stopped halfway, a simulated login leaves the operator's session behind: the next user would pass for simulated.
    await logout(false);
    return null;
  } catch {
    return null;
  }
}

/** A state that shows a service order serves only while the order is there. */
async function aindaExiste(bd: Banco, estado: InitialState) {
  const os = osAbertaNoEstado(estado);
  if (os === null) return true;
  const linha = await bd.getFirstAsync<{ n: number }>(
    'SELECT COUNT(*) AS n FROM os WHERE id = ? AND COALESCE(_deleted, 0) = 0',
    [os],
  );
  return (linha?.n ?? 0) > 0;
}

/**
 * Brings the phone up: appearance, database, the remembered session. Publishing the user starts the synchronisation, so
 * what limits a simulated login is published before.
 *
 * @returns The navigation state to show first, if the user was here a moment ago.
 */
export async function bootstrap(): Promise<InitialState | undefined> {
  const [bd] = await Promise.all([getDb(), aplicarTemaGuardado(), carregarIcones().catch(() => undefined)]);
  const [sessao, primeiroLogin] = await Promise.all([lerSessao(), AsyncStorage.getItem('primeiro_login_pending')]);
  if (!sessao) return undefined;

  const { user, simulando } = sessao;
  if (!(await prepararBancoParaEntrada(user, 'abertura').catch(() => false))) {
    await encerrarSessao({ apagarDados: false, avisarServidor: true }).catch(() => undefined);
    return undefined;
  }
  const { setPrimeiroLogin, setSimulandoEmpresa, setUser } = useAppStore.getState();
  if (primeiroLogin === '1') setPrimeiroLogin(true);
  if (simulando) setSimulandoEmpresa(user.empresa_nome || 'outra empresa');
  setUser(user);

  ganchos.rearmarDeslocamentoAtivo().catch(() => undefined);
  return lerNavegacao((estado) => aindaExiste(bd, estado));
}
