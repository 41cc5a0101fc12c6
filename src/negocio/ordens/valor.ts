import type { Banco } from '@/core/db/banco';

const EM_CAMPO = "(SELECT total(total) FROM os_itens WHERE os_id = os.id AND origem = 'adicional')";

/**
 * What an order of the table `os` costs its client. It starts with its quote's price as the final one, and what was added
 * on site comes on top; a final price that somebody has set holds all.
 */
export const VALOR_DA_OS = `CASE WHEN os.valor_final > 0 AND os.valor_final IS NOT os.valor THEN os.valor_final
  WHEN os.valor > 0 AND coalesce(os.orcamento_id, os.id_orcamento) THEN os.valor + ${EM_CAMPO}
  ELSE coalesce(os.valor, 0) END`;

export async function lerValorDaOs(bd: Banco, osId: number): Promise<number> {
  const linha = await bd.getFirstAsync<{ valor: number }>(`SELECT ${VALOR_DA_OS} AS valor FROM os WHERE id = ?`, [
    osId,
  ]);
  return linha?.valor ?? 0;
}
