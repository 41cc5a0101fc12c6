import { encerrarSessao, trocarDonoParaSimulacao } from '@/core/acesso/encerrar';
import { api } from '@/core/session/api';
import type { UsuarioSessao } from '@/core/session/estado';
import { COFRE_DO_OPERADOR, esquecerOperador } from '@/core/session/login';
import { alertar } from '@/platform/alertas';
import { lerSegredo } from '@/platform/segredos';

/** The platform operator's own session, put aside while they use the app as somebody else. */
async function lerOperador() {
  const [token, usuario] = await Promise.all([
    lerSegredo(COFRE_DO_OPERADOR.token),
    lerSegredo(COFRE_DO_OPERADOR.usuario),
  ]);
  return token && usuario ? { token, usuario } : null;
}

const abrirUsuario = (texto: string): UsuarioSessao => JSON.parse(texto);

/** Whether the remembered session is a simulated one. What an ended simulation left behind is deleted. */
export async function simulacaoEmCurso(guardado: UsuarioSessao): Promise<boolean> {
  const operador = await lerOperador();
  if (!operador) return false;
  try {
    if (abrirUsuario(operador.usuario).id !== guardado.id) return true;
  } catch {
    return true;
  }
  await esquecerOperador();
  return false;
}

/** Gives the operator's own session back. When it cannot be had, nobody stays signed in as the simulated user. */
export async function sairDaSimulacao(): Promise<void> {
  try {
    const operador = await lerOperador();
    if (!operador) throw new Error('A sessão do operador não está guardada.');
    const usuario = abrirUsuario(operador.usuario);
    const lembrada = !(await lerSegredo(COFRE_DO_OPERADOR.passageira));
    await api.post('/logout', {}, { timeout: 5000 }).catch(() => undefined);
    await trocarDonoParaSimulacao(operador.token, usuario, null, lembrada);
  } catch {
    alertar('Erro', 'Não foi possível restaurar a sessão original.');
    return encerrarSessao({ apagarDados: true, avisarServidor: true }).catch(() => undefined);
  }
  await esquecerOperador();
}
