import { encerrarSessao, trocarDonoParaSimulacao } from '@/core/acesso/encerrar';
import { contarNaoEnviadas } from '@/core/acesso/entrada';
import { API_URL, api, getErrorMessage } from '@/core/session/api';
import { type UsuarioSessao, useAppStore } from '@/core/session/estado';
import { esquecerOperador, guardarOperador, type SessaoDoOperador, sessaoAtual } from '@/core/session/login';
import { publico } from '@/core/session/publico';
import { epocaAtual, SessaoEncerrada } from '@/core/session/sessao';
import { completa } from '@/core/session/usuario';
import { pull } from '@/core/sync/chegada/pull';
import { push } from '@/core/sync/envio/push';
import { emitirSyncConcluido } from '@/core/sync/eventos';
import { fullSync } from '@/core/sync/sincronizar';
import { alertar } from '@/platform/alertas';

type SimulacaoLoginResposta = {
  token: string;
  usuario: Omit<UsuarioSessao, 'empresa_id' | 'empresa_nome' | 'acesso_plataforma'>;
  empresa: { id: number; nome: string };
};

const usuarioSimulado = ({ usuario, empresa }: SimulacaoLoginResposta): UsuarioSessao => ({
  id: usuario.id,
  nome: usuario.nome,
  email: usuario.email,
  cargo: usuario.cargo,
  avatar_url: usuario.avatar_url,
  empresa_id: empresa.id,
  empresa_nome: empresa.nome,
  empresa_logo: usuario.empresa_logo,
  papel: usuario.papel,
  permissoes: usuario.permissoes,
});

/** A customer's session that will not be used must not stay valid. `api` would close the operator's instead. */
const fecharSessao = (token: string) =>
  publico
    .post(`${API_URL}/logout`, {}, { timeout: 5000, headers: { Authorization: `Bearer ${token}` } })
    .catch(() => undefined);

/** A switch that stopped halfway may have left the database half empty and the vault without a session. */
async function devolverAoOperador({ token, usuario, lembrada }: SessaoDoOperador) {
  try {
    await trocarDonoParaSimulacao(token, usuario, null, lembrada);
  } catch {
    return encerrarSessao({ apagarDados: true, avisarServidor: true }).catch(() => undefined);
  }
  // Without signal, the automatic synchronisation fills the phone later.
  void fullSync().catch(() => undefined);
}

/** False when the operator has changes that the switch would wipe. */
async function assumir(resposta: SimulacaoLoginResposta) {
  const epoca = epocaAtual();
  const operador = await sessaoAtual();
  if (!operador) throw new SessaoEncerrada();
  const usuario = usuarioSimulado(resposta);
  await guardarOperador(operador);
  // What could not be sent is counted next.
  await push().catch(() => undefined);
  if ((await contarNaoEnviadas()) !== 0) return false;
  if (epoca !== epocaAtual()) throw new SessaoEncerrada();
  try {
    await trocarDonoParaSimulacao(resposta.token, usuario, resposta.empresa.nome || 'outra empresa');
  } catch (erro) {
    if (!(erro instanceof SessaoEncerrada)) await devolverAoOperador(operador);
    throw erro;
  }
  useAppStore.getState().setNeedsForceSync(true);
  // Nothing synchronises by itself from here on, and without the company's rights and records every module is shut.
  // Should this one download fail, the pending changes screen can repeat it.
  void pull(true).then(emitirSyncConcluido, () => undefined);
  return true;
}

/** Enters a company as its administrator, and tells whether that worked; the operator is told why not. */
export async function iniciarSimulacao(empresaId: number): Promise<boolean> {
  let resposta: SimulacaoLoginResposta | undefined;
  try {
    if (useAppStore.getState().simulandoEmpresa) throw new Error('Saia da simulação atual antes de iniciar outra.');
    resposta = (await api.post<SimulacaoLoginResposta>(`/dev/empresas/${empresaId}/simular-login`)).data;
    if (!completa(resposta)) throw new Error('Resposta de login incompleta.');
    if (await assumir(resposta)) return true;
    alertar('Alterações não enviadas', 'Sincronize suas alterações antes de simular outra empresa.');
  } catch (erro) {
    if (!(erro instanceof SessaoEncerrada)) alertar('Erro', getErrorMessage(erro));
  }
  if (resposta?.token) await Promise.all([esquecerOperador(), fecharSessao(resposta.token)]);
  return false;
}
