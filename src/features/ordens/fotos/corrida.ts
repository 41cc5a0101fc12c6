import type { AxiosInstance } from 'axios';
import type { Banco } from '@/core/db/banco';
import { clienteComToken } from '@/core/session/conta';
import { useAppStore } from '@/core/session/estado';
import { getToken } from '@/core/session/login';
import { epocaAtual } from '@/core/session/sessao';
import { emitirSyncConcluido } from '@/core/sync/eventos';
import { comecarTrabalho, ehCancelamento } from '@/core/sync/trabalho';
import { umaVez } from '@/core/umaVez';
import { pastaDeFotos } from './arquivos';

type Corrida = { bd: Banco; cliente: AxiosInstance; pasta: string };

/**
 * Work on the photos of the signed-in account. It ends quietly with the session, and a call during a run joins it.
 * `tarefa` answers whether screens should reload.
 */
export const criarCorrida = (timeout: number, tarefa: (corrida: Corrida) => Promise<boolean>) =>
  umaVez(async () => {
    const epoca = epocaAtual();
    const { user } = useAppStore.getState();
    const trabalho = await comecarTrabalho();
    const token = trabalho && (await getToken());
    if (!user || !token) return;
    const cliente = clienteComToken(token, timeout);
    const pasta = pastaDeFotos({ empresaId: user.empresa_id, usuarioId: user.id });
    try {
      const mudou = await tarefa({ bd: trabalho.bd, cliente, pasta });
      if (mudou && epoca === epocaAtual()) emitirSyncConcluido();
    } catch (erro) {
      if (!ehCancelamento(erro)) throw erro;
    }
  });
