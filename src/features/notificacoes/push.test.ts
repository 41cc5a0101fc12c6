/*
 * Signs a user in and out on a simulated phone against a test service, and checks when the phone
 * is listed there as a device.
 */
import { abrirServico } from '@tests/node/servico';
import { ligarTelefone } from '@tests/node/telefone';
import { expect, test, vi } from 'vitest';

test('the service reaches the phone while its own user is signed in, not while a login is simulated', async () => {
  const servico = await abrirServico();
  const { estado, encerrarSessao } = await ligarTelefone(servico.endereco);
  const [{ iniciarNotificacoes, unregisterPushToken }, { preencherGanchosDaSessao }, { api }] = await Promise.all([
    import('./push'),
    import('@/core/session/ganchos'),
    import('@/core/session/api'),
  ]);
  preencherGanchosDaSessao({ unregisterPushToken });
  const pedidos = vi.spyOn(api, 'post');
  const { user, setUser, setSimulandoEmpresa } = estado();
  // Registration answers only a change from not receiving to receiving, so the user must be out
  // before the subscription starts.
  setUser(null);
  const parar = iniciarNotificacoes();
  const aparelhos = () => servico.armazem.listar(0, 'aparelhos').map(({ usuario_id }) => usuario_id);

  setSimulandoEmpresa('Outra Empresa');
  setUser(user);
  // Nothing signals a request that is not made, so the test allows 50 ms for one to show up.
  await new Promise((pronto) => setTimeout(pronto, 50));
  expect(pedidos).not.toHaveBeenCalled();

  // Ending the simulation is itself such a change, without a new sign-in.
  setSimulandoEmpresa(null);
  await vi.waitFor(() => expect(aparelhos()).toEqual([1]));
  await encerrarSessao({ apagarDados: false, avisarServidor: true });
  expect(aparelhos()).toEqual([]);
  parar();
});
