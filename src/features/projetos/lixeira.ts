import type { Banco } from '@/core/db/banco';
import { api } from '@/core/session/api';
import { lerRecusa } from '@/core/session/recusa';
import { fullSync } from '@/core/sync/sincronizar';

export type NaLixeira = { id: number; nome: string; cliente_nome: string | null; dias_restantes: number };

/** The trash is the service's alone. */
export async function listarLixeira(): Promise<NaLixeira[]> {
  const { data } = await api.get<{ ok?: boolean; projetos?: NaLixeira[] }>('/projetos/lixeira', { timeout: 10_000 });
  return (data.ok && data.projetos) || [];
}

/** Whether a project that was deleted here is not there yet: its photos and its drawing go first. */
export const haExclusaoACaminho = async (bd: Banco) =>
  Boolean(
    await bd.getFirstAsync(
      `SELECT 1 FROM sync_queue
       WHERE entidade = 'projetos_2d' AND operacao = 'delete' AND coalesce(falha_permanente, 0) = 0`,
    ),
  );

/** Why the project was not restored; nothing when it was. */
export async function restaurar(id: number): Promise<string | undefined> {
  try {
    const { data } = await api.post<{ ok?: boolean; erro?: string }>(`/projetos/${id}/restaurar`, undefined, {
      leOk: true,
    });
    return data.ok ? undefined : data.erro || 'Este projeto não está mais na lixeira.';
  } catch (erro) {
    return lerRecusa(erro).corpo?.erro || 'Sem conexão. Tente de novo com internet.';
  }
}

/** Without signal, the next synchronisation does it. */
export const sincronizarSePuder = () => fullSync().catch(() => undefined);
