import { useEffect, useRef, useState } from 'react';
import { resolveServerId } from '@/core/db/fila';
import type { Orcamento } from '@/negocio/orcamentos/tipos';
import { lerPagamento, NAO_PAGO, type Pagamento } from '../pagamento';

/** Whether the quote was paid: asked of the service each time the quote is read. Without an answer it stays as it was. */
export function usePagamento(orcamento: Orcamento) {
  const [pagamento, setPagamento] = useState(NAO_PAGO);
  const rodada = useRef(0);
  useEffect(() => {
    const serverId = resolveServerId(orcamento);
    const minha = ++rodada.current;
    if (serverId)
      lerPagamento(serverId).then(
        (lido) => minha === rodada.current && setPagamento(lido),
        () => undefined,
      );
  }, [orcamento]);
  const anotar = (novo: Pagamento) => {
    rodada.current += 1; // an answer that is still on its way is older
    setPagamento(novo);
  };
  return [pagamento, anotar] as const;
}
