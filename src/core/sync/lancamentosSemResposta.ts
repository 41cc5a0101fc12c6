import type { Banco } from '@/core/db/banco';
import { atualizar, type Registro } from '@/core/db/linhas';
import { nomear } from './identidade';

const retrato = ({ tipo, categoria, descricao, valor, data, forma_pagamento }: Registro) =>
  JSON.stringify([tipo, categoria, descricao, Number(valor), String(data).slice(0, 10), forma_pagamento]);

/**
 * A financial entry whose answer was lost comes back with the pull, and would count twice. A record that no row stands
 * for yet, and that equals an unsent entry in every field, is that entry.
 */
export async function reconhecerLancamentos(bd: Banco, recebidos: readonly Registro[]): Promise<void> {
  if (recebidos.length === 0) return;
  await bd.transacao(async (tx) => {
    const semNome = await tx.getAllAsync<Registro & { id: number }>(
      'SELECT * FROM lancamentos WHERE _dirty = 1 AND server_id IS NULL ORDER BY id',
    );
    for (const linha of semNome) {
      const procurado = retrato(linha);
      for (const { id } of recebidos.filter((registro) => retrato(registro) === procurado)) {
        if (await tx.getFirstAsync('SELECT 1 FROM lancamentos WHERE server_id = ?', [Number(id)])) continue;
        await nomear(tx, 'lancamentos', linha.id, Number(id));
        await atualizar(tx, 'lancamentos', linha.id, { _dirty: 0 });
        break;
      }
    }
  });
}
