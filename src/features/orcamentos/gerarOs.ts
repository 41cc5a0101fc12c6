import { api } from '@/core/session/api';
import { localizar } from '@/core/sync/nomes/localizar';
import { fullSync } from '@/core/sync/sincronizar';

/** Has the service open the quote's order, and gives its id here; null while it has not reached this phone. */
export async function gerarOs(serverId: number): Promise<number | null> {
  const { data } = await api.post<{ id?: unknown }>(`/orcamentos/${serverId}/gerar-os`);
  if (!Number(data.id)) throw new Error('O servidor não informou a OS.');
  await fullSync().catch(() => undefined); // the order exists all the same
  return localizar('os', Number(data.id));
}
