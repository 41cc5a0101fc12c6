import { api } from '@/core/session/api';
import { lerRecusa } from '@/core/session/recusa';
import { fullSync } from '@/core/sync/sincronizar';

export type NaLixeira = { id: number; nome: string; cliente_nome: string | null; dias_restantes: number };

/** The trash is the service's alone. */
export async function listarLixeira(): Promise<NaLixeira[]> {
  const { data } = await api.get<{ ok?: boolean; projetos?: NaLixeira[] }>('/projetos/lixeira', { timeout: 10_000 });
  return (data.ok && data.projetos) || [];
}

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
