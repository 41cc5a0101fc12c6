import { isAxiosError } from 'axios';
import type { Banco } from '@/core/db/banco';
import { useAppStore } from '@/core/session/estado';
import { type Trabalho, trabalhoDaSessao } from '@/core/sync/trabalho';
import { pararSeSemSessao } from './envios';
import { naVez } from './vez';

export type Destino = 'enviado' | 'enfileirado';

type Mudanca<Resposta> = {
  entidade: string;
  enviar: (trabalho: Trabalho) => Promise<Resposta>;
  /** Whether a failed request leaves the change to the push. Any other failure reaches the caller. */
  podeEsperar: (erro: unknown) => boolean;
  /** What is written whichever way the change goes, such as the removal of the waiting changes that it replaces. */
  gravar?: (tx: Banco) => Promise<unknown>;
  aoAceitar?: (tx: Banco, resposta: Resposta) => Promise<unknown>;
  enfileirar: (tx: Banco) => Promise<unknown>;
};

/**
 * Sends a change now, else queues it. One that the session's end cuts off is neither written nor queued: the database
 * may be another company's by then. Nor is anything queued during a simulated login, whose queue is erased at its end.
 */
export async function enviarOuEnfileirar<Resposta>(mudanca: Mudanca<Resposta>): Promise<Destino> {
  const trabalho = await trabalhoDaSessao();
  const concluir = (tarefa: (tx: Banco) => Promise<unknown> | undefined) =>
    trabalho.bd.transacao(async (tx) => {
      await mudanca.gravar?.(tx);
      await tarefa(tx);
    });

  return naVez(mudanca.entidade, async () => {
    let resposta: Resposta;
    try {
      resposta = await mudanca.enviar(trabalho);
    } catch (erro) {
      pararSeSemSessao(erro);
      if (!isAxiosError(erro) || !mudanca.podeEsperar(erro) || useAppStore.getState().simulandoEmpresa) throw erro;
      await concluir(mudanca.enfileirar);
      return 'enfileirado';
    }
    await concluir((tx) => mudanca.aoAceitar?.(tx, resposta));
    return 'enviado';
  });
}
