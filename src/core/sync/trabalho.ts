import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { bancoEhDe, lerDonoBanco } from '@/core/db/dono';
import { api } from '@/core/session/api';
import { useAppStore } from '@/core/session/estado';
import { epocaAtual, pararSeSessaoMudou, sessaoEncerrando } from '@/core/session/sessao';

/** Only a signed-in user whose data this phone holds may synchronise, and not while the session ends. */
export async function podeSincronizar(): Promise<boolean> {
  const { user } = useAppStore.getState();
  if (!user || sessaoEncerrando()) return false;
  return bancoEhDe(await lerDonoBanco(await getDb()), user.id, user.empresa_id);
}

export const ehCancelamento = (erro: unknown) =>
  erro instanceof Error && (erro.name === 'CanceledError' || erro.message === 'SESSAO_ENCERRADA');

function vigiar(bd: Banco, conferir: () => void): Banco {
  return {
    async runAsync(sql, params) {
      conferir();
      return bd.runAsync(sql, params);
    },
    async getFirstAsync<Linha>(sql: string, params?: Parameters<Banco['getFirstAsync']>[1]) {
      conferir();
      return bd.getFirstAsync<Linha>(sql, params);
    },
    async getAllAsync<Linha>(sql: string, params?: Parameters<Banco['getAllAsync']>[1]) {
      conferir();
      return bd.getAllAsync<Linha>(sql, params);
    },
    async execAsync(sql) {
      conferir();
      return bd.execAsync(sql);
    },
    async transacao(tarefa) {
      conferir();
      return bd.transacao((tx) => tarefa(vigiar(tx, conferir)));
    },
  };
}

/** A job of one session: its database and its requests refuse to go on once the session is over. */
export interface Trabalho {
  bd: Banco;
  api: Pick<typeof api, 'get' | 'post' | 'put' | 'delete'>;
}

/** Begins a job of the current session, or answers null when nothing may be synchronised now. */
export async function comecarTrabalho(): Promise<Trabalho | null> {
  const epoca = epocaAtual();
  return (await podeSincronizar()) ? trabalhoDaSessao(epoca) : null;
}

/** A job that a screen begins by itself, also while nothing may be synchronised. */
export async function trabalhoDaSessao(epoca = epocaAtual()): Promise<Trabalho> {
  const conferir = () => pararSeSessaoMudou(epoca);
  return {
    bd: vigiar(await getDb(), conferir),
    api: {
      get: async (...pedido) => {
        conferir();
        return api.get(...pedido);
      },
      post: async (...pedido) => {
        conferir();
        return api.post(...pedido);
      },
      put: async (...pedido) => {
        conferir();
        return api.put(...pedido);
      },
      delete: async (...pedido) => {
        conferir();
        return api.delete(...pedido);
      },
    },
  };
}
