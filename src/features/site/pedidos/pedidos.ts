import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Banco } from '@/core/db/banco';
import { lerCompleto } from '@/core/json';
import { api, foiProibido, foiRecusado } from '@/core/session/api';
import { aoEncerrarSessao } from '@/core/session/sessao';
import { COPIA_DOS_PEDIDOS } from './copia';
import type { ItemPedidoSite, PedidoAberto, PedidoSite, PedidosDoSite } from './tipos';

/** The service's list, else the last one that it gave; null without either. Who may not see it is refused. */
export async function listarPedidos(): Promise<(PedidosDoSite & { offline: boolean }) | null> {
  try {
    const { contagens, pedidos } = (await api.get<PedidosDoSite>('/site-pedidos')).data;
    if (!contagens || !pedidos) throw new Error('O servidor não entregou os pedidos.');
    await AsyncStorage.setItem(COPIA_DOS_PEDIDOS, JSON.stringify({ contagens, pedidos })).catch(() => undefined);
    return { contagens, pedidos, offline: false };
  } catch (erro) {
    if (foiProibido(erro)) {
      await AsyncStorage.removeItem(COPIA_DOS_PEDIDOS).catch(() => undefined);
      throw erro;
    }
    return AsyncStorage.getItem(COPIA_DOS_PEDIDOS)
      .then((texto) => lerCompleto<PedidosDoSite>(texto, 'contagens', 'pedidos'))
      .then((copia) => copia && { ...copia, offline: true })
      .catch(() => null);
  }
}

/** In the list `itens` counts; here the service gives the items themselves under that name. */
export async function buscarPedido(id: number, daLista?: PedidoSite): Promise<PedidoAberto> {
  const { data } = await api.get<{ pedido: Omit<PedidoSite, 'itens'> & { itens?: ItemPedidoSite[] } }>(
    `/site-pedidos/${id}`,
  );
  const { itens, ...pedido } = data.pedido;
  const lista = Array.isArray(itens) ? itens : undefined;
  return {
    ...daLista,
    ...pedido,
    tem_conta: Boolean(pedido.tem_conta),
    itens: lista?.length ?? daLista?.itens ?? 0,
    itens_lista: lista ?? [],
  };
}

/** Orders for which a quote was asked without an answer. */
const incertos = new Set<number>();
aoEncerrarSessao(() => incertos.clear());

type Criado = Pick<PedidoSite, 'id_orcamento' | 'numero'>;

/** The service makes a draft quote of the order. A second try first looks whether the first one made it. */
export async function pedirOrcamento(id: number): Promise<Criado> {
  const antes = incertos.has(id) ? await buscarPedido(id) : undefined;
  if (antes?.id_orcamento) return antes;
  try {
    return (await api.post<Criado>(`/site-pedidos/${id}/orcamento`, {})).data;
  } catch (erro) {
    if (!foiRecusado(erro)) incertos.add(id);
    throw erro;
  }
}

export const orcamentoLocal = (bd: Banco, idNoServico: number) =>
  bd.getFirstAsync<{ id: number }>('SELECT id FROM orcamentos WHERE server_id = ? LIMIT 1', [idNoServico]);
