import type { Banco } from '@/core/db/banco';
import { idNoServico } from '@/core/db/ids';
import { api } from '@/core/session/api';
import { lerRecusa, semResposta } from '@/core/session/recusa';
import { push } from '@/core/sync/envio/push';
import { buscarPedido } from './pedidos';

// What only the service does. It works on its own copy of the order, so that copy must be the current one.

/** The order's id at the service, once the service has all of its changes; null also for one that it doesn't know. */
export async function idEmDia(bd: Banco, id: number) {
  const remoto = idNoServico(await buscarPedido(bd, id));
  const esperando = () =>
    bd.getFirstAsync("SELECT 1 FROM sync_queue WHERE entidade = 'pedidos_compra' AND entidade_id = ?", [id]);
  if (remoto && (await esperando())) await push().catch(() => undefined); // what is left in the queue tells
  return remoto && !(await esperando()) ? remoto : null;
}

export const atenderDoEstoque = (remoto: number) => api.post(`/compras/${remoto}/atender-estoque`);
export const enviarEmail = (remoto: number) => api.post(`/compras/${remoto}/enviar-email`);

export const fraseDaRecusa = (padrao: string) => (erro: unknown) =>
  semResposta(erro) ? 'Sem conexão — conecte-se à internet e tente novamente.' : lerRecusa(erro).corpo?.erro || padrao;
