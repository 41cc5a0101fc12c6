// Only who sees every quote may hand one to somebody else.
export type ContextoDeTransferencia = { escopoOrcamentos: string; meuId: number | null };
type Vendedor = number | null | undefined;

export const podeTransferirOrcamento = ({ escopoOrcamentos }: ContextoDeTransferencia) => escopoOrcamentos === 'all';

export function motivoTransferenciaNegada(agora: Vendedor, aoAbrir: Vendedor, contexto: ContextoDeTransferencia) {
  if ((agora || 0) === (aoAbrir || 0) || podeTransferirOrcamento(contexto)) return null;
  return agora && agora === contexto.meuId
    ? null
    : 'Só quem vê todos os orçamentos pode passar a proposta para outra pessoa.';
}

export const responsaveisOferecidos = <U extends { id: number }>(
  usuarios: readonly U[],
  aoAbrir: Vendedor,
  contexto: ContextoDeTransferencia,
) => usuarios.filter(({ id }) => !motivoTransferenciaNegada(id, aoAbrir, contexto));

export const podeDeixarSemResponsavel = (aoAbrir: Vendedor, contexto: ContextoDeTransferencia) =>
  !motivoTransferenciaNegada(null, aoAbrir, contexto);
