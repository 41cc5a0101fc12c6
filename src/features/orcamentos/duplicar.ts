import type { Banco } from '@/core/db/banco';
import { acertarOrcamento } from '@/features/editorDeOrcamento/somas';
import { lerTaxas } from '@/features/empresa/taxas/useTaxasCartao';
import { duplicarOrcamentoNaFila } from './copia';

/** Gives the copy's id. Offers that the client accepted on the original are open again, and no part of the price. */
export async function duplicarOrcamento(bd: Banco, id: number, empresaId: number): Promise<number> {
  const maquininhas = await lerTaxas();
  return bd.transacao(async (tx) => {
    const copia = await duplicarOrcamentoNaFila(tx, id, empresaId);
    await acertarOrcamento(tx, { id: copia }, { maquininhas });
    return copia;
  });
}
