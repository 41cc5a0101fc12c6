// What the company's next quotes begin with.
import type { Banco } from '@/core/db/banco';
import { configSet } from '@/core/db/config';
import { enqueueSync } from '@/core/db/fila';
import { api } from '@/core/session/api';

export const salvarMeiosPadrao = (bd: Banco, texto: string): Promise<void> =>
  bd.transacao(async (tx) => {
    await configSet(tx, 'orc_padrao_meios_pagamento', texto);
    await enqueueSync(tx, 'empresa_config', 0, 'update', { orc_padrao_meios_pagamento: texto });
  });

/** Needs the network: this phone keeps the scope only once the service has it. */
export async function salvarEscopoPadrao(bd: Banco, inclui: string, naoInclui: string): Promise<void> {
  await api.put('/empresa', {
    orc_padrao_escopo_inclui: inclui || null,
    orc_padrao_escopo_nao_inclui: naoInclui || null,
  });
  await configSet(bd, 'orc_padrao_escopo_inclui', inclui);
  await configSet(bd, 'orc_padrao_escopo_nao_inclui', naoInclui);
}
