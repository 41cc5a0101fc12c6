import type { Banco } from '@/core/db/banco';
import { atualizar } from '@/core/db/linhas';
import { enfileirarExclusao } from '@/core/sync/envio/criacoes';
import { pedirTudo } from '@/core/sync/espera/falhas';

/** Removes a day off. It stays as a mark until the service knows; one that the service never heard of goes at once. */
export const excluirLinha = (bd: Banco, tabela: 'agenda_dias_nao_uteis' | 'equipe_disponibilidade', id: number) =>
  bd.transacao(async (tx) => {
    const naFila = 'SELECT 1 FROM sync_queue WHERE entidade = ? AND entidade_id = ?';
    const parada = await tx.getFirstAsync(`${naFila} AND falha_permanente = 1 LIMIT 1`, [tabela, id]);
    await enfileirarExclusao(tx, tabela, id);
    if (await tx.getFirstAsync(`${naFila} LIMIT 1`, [tabela, id]))
      return atualizar(tx, tabela, id, { _deleted: 1, _dirty: 1 });
    await tx.runAsync(`DELETE FROM ${tabela} WHERE id = ?`, [id]);
    // Pulls have passed over what a colleague entered for that day.
    if (parada) await pedirTudo(tx);
  });
