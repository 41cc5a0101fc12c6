import AsyncStorage from '@react-native-async-storage/async-storage';
import { isAxiosError } from 'axios';
import { prepararBancoParaEntrada } from '@/core/acesso/entrada';
import { type UsuarioSessao, useAppStore } from '@/core/session/estado';
import { logout } from '@/core/session/login';
import { lerRecusa } from '@/core/session/recusa';
import { autorizarTours } from '@/ui/tours/tours';
import { EM_MANUTENCAO, SEM_CONEXAO } from './cadastro';

const esperar = (ms: number) => new Promise((pronto) => setTimeout(pronto, ms));

export const NAO_PREPAROU =
  'Não foi possível preparar os dados deste aparelho. Feche e abra o aplicativo e tente de novo.';
const CANCELADA = 'Entrada cancelada. Entre com a outra conta para enviar as alterações dela.';

/**
 * Takes a user whose session has just been stored into the app. The user is published last, on a phone whose data are
 * theirs. Gives the reason when they don't get in; nothing of the session is left then.
 */
export async function entrar(user: UsuarioSessao, primeiroLogin: boolean, tentativas = 2): Promise<string | undefined> {
  const liberarBanco = async (restam: number): Promise<boolean> => {
    try {
      return await prepararBancoParaEntrada(user);
    } catch (erro) {
      if (restam <= 1) throw erro;
      await esperar(800);
      return liberarBanco(restam - 1);
    }
  };
  const recusa = await liberarBanco(tentativas).then(
    (liberado) => (liberado ? undefined : CANCELADA),
    () => NAO_PREPAROU,
  );
  if (recusa) {
    await logout();
    return recusa;
  }
  const { setPrimeiroLogin, setUser } = useAppStore.getState();
  if (primeiroLogin) {
    setPrimeiroLogin(true);
    await AsyncStorage.setItem('primeiro_login_pending', '1');
    await autorizarTours(user.id);
  }
  setUser(user);
}

/** Why a sign-in failed, for the person who tried. */
export function getLoginError(erro: unknown): string {
  if (!isAxiosError(erro)) {
    const mensagem = erro instanceof Error ? erro.message : '';
    return /[Nn]etwork/.test(mensagem) ? SEM_CONEXAO : mensagem || 'Erro desconhecido. Tente novamente.';
  }
  const { status, corpo } = lerRecusa(erro);
  if (!status) return SEM_CONEXAO;
  if (status === 401) return 'E-mail ou senha incorretos.';
  if (status >= 500) return EM_MANUTENCAO;
  const padrao: Record<number, string> = { 403: 'Acesso negado.', 400: 'Dados inválidos.' };
  return corpo?.erro || (padrao[status] ?? 'Erro ao conectar. Tente novamente.');
}
