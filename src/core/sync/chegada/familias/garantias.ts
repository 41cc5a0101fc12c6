import type { Passo } from '@/core/sync/chegada/secoes';
import { nomear } from '@/core/sync/nomes/identidade';

/**
 * A warranty registered here takes the name of the service's copy, where the answer to its creation did not tell it; its
 * items give way to those of the service.
 */
export const reconhecerGarantias: Passo = ({ bd }) =>
  bd.transacao(async (tx) => {
    const pares = await tx.getAllAsync<{ daqui: number; copia: number }>(
      `SELECT g.id AS daqui, max(c.id) AS copia FROM garantias g JOIN garantias c USING (id_orcamento)
       WHERE g.id < 0 AND g._dirty = 0 AND c.id > 0 GROUP BY g.id`,
    );
    for (const { daqui, copia } of pares) await nomear(tx, 'garantias', daqui, copia);
    await tx.runAsync(
      `DELETE FROM garantia_itens WHERE id < 0
         AND garantia_id IN (SELECT garantia_id FROM garantia_itens WHERE id > 0)`,
    );
  });
