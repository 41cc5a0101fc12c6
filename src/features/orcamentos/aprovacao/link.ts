import type { Banco } from '@/core/db/banco';
import { configGet, configSet } from '@/core/db/config';
import { api } from '@/core/session/api';
import { aoEncerrarSessao } from '@/core/session/sessao';

// The address of the page on which the client reads and approves a quote.

const pedir = async (serverId: number) =>
  (await api.get<{ ok?: boolean; link?: string | null }>(`/orcamentos/${serverId}/approval-link`)).data;

/** The link as the service tells it now; null when it has none or does not answer. */
export const linkAprovacao = (serverId: number) =>
  pedir(serverId).then(
    ({ link }) => link || null,
    () => null,
  );

/** What this session has learnt; null for a quote without a link. */
export const linksLembrados = new Map<number, string | null>();
aoEncerrarSessao(() => linksLembrados.clear());

const chave = (serverId: number) => `approval_link_${serverId}`;

/** The link as it was last seen, without asking the service. */
export async function linkGuardado(bd: Banco, serverId: number): Promise<string | null> {
  const guardado = linksLembrados.has(serverId) ? null : await configGet(bd, chave(serverId)).catch(() => null);
  if (guardado !== null) linksLembrados.set(serverId, guardado || null);
  return linksLembrados.get(serverId) ?? null;
}

/** Asks the service and keeps its answer. Without one it fails, and what was kept stays. */
export async function renovarLink(bd: Banco, serverId: number): Promise<string | null> {
  const resposta = await pedir(serverId);
  const link = (resposta.ok && resposta.link) || null;
  linksLembrados.set(serverId, link);
  await configSet(bd, chave(serverId), link ?? '').catch(() => undefined);
  return link;
}
