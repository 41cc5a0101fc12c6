import { registros } from '@/core/db/linhas';
import type { Passo } from '@/core/sync/chegada/secoes';

/**
 * Purchase orders that wait to be sent took nothing from this answer. A step that a colleague was quicker with changes
 * nothing at the service, which would not tell of the order again.
 */
export const adiarPedidosDeCompra: Passo = async (c) => {
  const esperam = await c.bd.getFirstAsync(
    `SELECT 1 FROM sync_queue f JOIN pedidos_compra p ON p.id = f.entidade_id
     WHERE f.entidade = 'pedidos_compra' AND coalesce(f.falha_permanente, 0) = 0
       AND p.server_id IN (SELECT value FROM json_each(?)) LIMIT 1`,
    [JSON.stringify(registros(c.resposta.pedidos_compra).map(({ id }) => id))],
  );
  if (esperam) c.adiados = true;
};
