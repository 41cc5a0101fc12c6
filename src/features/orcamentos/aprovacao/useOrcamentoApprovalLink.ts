import { linkGuardado, linksLembrados, renovarLink } from './link';
import { type Busca, useDoServico } from './useDoServico';

const buscar: Busca<string> = async (bd, serverId, mostrar) => {
  mostrar(await linkGuardado(bd, serverId));
  mostrar(await renovarLink(bd, serverId));
};

/** The link of a quote's approval page. `loading` never waits for the network. */
export function useOrcamentoApprovalLink(serverId: number | null | undefined) {
  const { valor, loading } = useDoServico(serverId, linksLembrados, buscar);
  return { approvalLink: valor, loading };
}
