import type { Banco } from '@/core/db/banco';
import { configSet } from '@/core/db/config';
import { api, foiProibido } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { chaveDaAutoria, soIds } from './fechamento';

/**
 * Asks which orders a user of the scope "own" may see, and keeps the answer for work without signal. A refusal keeps
 * an empty list. Tells whether anything was stored.
 */
export async function renovarAutoria(bd: Banco, usuarioId: number, aindaVale = () => true) {
  const ids = await api.get<{ ok?: boolean; oss?: { id?: unknown }[] }>('/operacao-nova/central/fechamento').then(
    ({ data }) => (data?.ok === true && Array.isArray(data.oss) ? soIds(data.oss.map((os) => Number(os?.id))) : null),
    (erro) => (foiProibido(erro) ? [] : null),
  );
  if (!ids || !aindaVale() || useAppStore.getState().user?.id !== usuarioId) return false;
  await configSet(bd, chaveDaAutoria(usuarioId), JSON.stringify(ids));
  return true;
}
