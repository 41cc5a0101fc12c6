// What the company's next quotes begin with.
import type { Banco } from '@/core/db/banco';
import { configSet } from '@/core/db/config';
import { enqueueSync } from '@/core/db/fila';
import { api, foiRecusado } from '@/core/session/api';

/** Without signal, the service hears of it later. */
export async function salvarMeiosPadrao(bd: Banco, texto: string): Promise<void> {
  const padrao = { orc_padrao_meios_pagamento: texto };
  await configSet(bd, 'orc_padrao_meios_pagamento', texto);
  const enfileirar = () => enqueueSync(bd, 'empresa_config', 0, 'update', padrao);
  // Sent past a change that waits, it would be undone by that one.
  if (await bd.getFirstAsync("SELECT 1 FROM sync_queue WHERE entidade = 'empresa_config' LIMIT 1")) return enfileirar();
  await api.put('/empresa', padrao).catch((erro) => (foiRecusado(erro) ? undefined : enfileirar()));
}

/** Needs the network: this phone keeps the scope only once the service has it. */
export async function salvarEscopoPadrao(bd: Banco, inclui: string, naoInclui: string): Promise<void> {
  await api.put('/empresa', {
    orc_padrao_escopo_inclui: inclui || null,
    orc_padrao_escopo_nao_inclui: naoInclui || null,
  });
  await configSet(bd, 'orc_padrao_escopo_inclui', inclui);
  await configSet(bd, 'orc_padrao_escopo_nao_inclui', naoInclui);
}
