import type { Aprovacao } from './copias';
import { aprovacoesLembradas, consultarAprovacao } from './registro';
import { type Busca, useDoServico } from './useDoServico';

const buscar: Busca<Aprovacao> = async (bd, serverId, mostrar) => {
  const { data, aplicarNulo } = await consultarAprovacao(bd, serverId);
  if (data || aplicarNulo) mostrar(data);
};

/** The client's approval of a quote, with or without signal. */
export function useOrcamentoAprovacao(serverId: number | null | undefined) {
  const { valor, loading } = useDoServico(serverId, aprovacoesLembradas, buscar);
  return { aprovacaoCliente: valor, loading };
}
