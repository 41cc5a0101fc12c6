import AsyncStorage from '@react-native-async-storage/async-storage';
import type { InitialState } from '@react-navigation/native';
import { encerrarSessao } from '@/core/acesso/encerrar';
import { conferirDono, entrouPorUltimo, prepararBancoParaEntrada } from '@/core/acesso/entrada';
import { relerAcesso } from '@/core/acesso/useModuloAccess';
import { comLimite } from '@/core/comLimite';
import type { Banco } from '@/core/db/banco';
import { entregarSe, esperarAVez, getDb } from '@/core/db/conexao';
import { type UsuarioSessao, useAppStore } from '@/core/session/estado';
import { getStoredUser, logout } from '@/core/session/login';
import { SessaoEncerrada } from '@/core/session/sessao';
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

/** `esperando`: they are there, but their database takes so long that people should be told. */
type Telas = { fase: 'pronto'; estadoInicial?: InitialState; esperando?: boolean };
export type Inicio = { fase: 'iniciando' } | { fase: 'falhou'; erroInicial: string } | Telas;
type Mostrar = (inicio: Inicio) => void;

const ESPERA_CALADA_MS = 5000;
const ESPERA_DA_VEZ_MS = 100;

export const falhaDoInicio = (erro: unknown): Inicio => ({
  fase: 'falhou',
  erroInicial: erro instanceof Error ? erro.message : String(erro),
});

/** Opens the database behind the screens. What stops them is on show before any of them hears of it. */
function abrirAtrasDasTelas(user: UsuarioSessao | null, telas: Telas, mostrar: Mostrar) {
  const demora = setTimeout(() => mostrar({ ...telas, esperando: true }), ESPERA_CALADA_MS);
  const conferir = async (abertura: Promise<Banco>) => {
    try {
      const bd = await abertura;
      if (user && !(await conferirDono(bd, user))) throw new SessaoEncerrada();
      mostrar(telas);
    } catch (erro) {
      mostrar(erro instanceof SessaoEncerrada ? { fase: 'iniciando' } : falhaDoInicio(erro));
      throw erro;
    } finally {
      clearTimeout(demora);
    }
  };
  return entregarSe(conferir, async (erro) => {
    if (!(erro instanceof SessaoEncerrada)) return useAppStore.getState().setUser(null);
    await encerrarSessao({ apagarDados: false, avisarServidor: true }).catch(() => undefined);
    mostrar({ fase: 'pronto' });
  });
}

/**
 * Brings the phone up: appearance, the remembered session, database. Publishing the user starts the synchronisation, so
 * what limits a simulated login is published before.
 *
 * Whoever entered here last sees their screens before the database is open; for anybody else it is prepared first.
 */
export async function bootstrap(mostrar: Mostrar): Promise<void> {
  const [sessao, primeiroLogin] = await Promise.all([
    lerSessao(),
    AsyncStorage.getItem('primeiro_login_pending').catch(() => null),
    aplicarTemaGuardado(),
    carregarIcones().catch(() => undefined),
    // A browser's page can begin nothing while it draws: its database opens beside that.
    comLimite(esperarAVez(), ESPERA_DA_VEZ_MS).catch(() => undefined),
  ]);
  if (!sessao) {
    const entrada: Telas = { fase: 'pronto' };
    mostrar(entrada);
    return abrirAtrasDasTelas(null, entrada, mostrar);
  }

  const { user, simulando } = sessao;
  const entrar = (telas: Telas) => {
    const { setPrimeiroLogin, setSimulandoEmpresa, setUser } = useAppStore.getState();
    if (primeiroLogin === '1') setPrimeiroLogin(true);
    if (simulando) setSimulandoEmpresa(user.empresa_nome || 'outra empresa');
    setUser(user);
    relerAcesso(user.id).catch(() => undefined); // the first screen asks again
    ganchos.rearmarDeslocamentoAtivo().catch(() => undefined);
    mostrar(telas);
  };

  const [estadoInicial, conhecido] = await Promise.all([lerNavegacao(), entrouPorUltimo(user)]);
  if (conhecido && osAbertaNoEstado(estadoInicial) === null) {
    const telas: Telas = { fase: 'pronto', estadoInicial };
    const abertura = abrirAtrasDasTelas(user, telas, mostrar);
    entrar(telas);
    return abertura;
  }

  const bd = await getDb();
  if (await prepararBancoParaEntrada(user, 'abertura').catch(() => false))
    return entrar({ fase: 'pronto', estadoInicial: await lerNavegacao((estado) => aindaExiste(bd, estado)) });
  await encerrarSessao({ apagarDados: false, avisarServidor: true }).catch(() => undefined);
  mostrar({ fase: 'pronto' });
}
