import { isAxiosError } from 'axios';
import type { Banco } from '@/core/db/banco';
import { configGet } from '@/core/db/config';
import { foiRecusado } from '@/core/session/api';
import { type Anexo, postarFormulario, type Textos } from '@/core/session/enviarArquivos';
import { fraseDaFalha, lerRecusa } from '@/core/session/recusa';
import { separar } from '@/core/sync/espera/falhas';
import { ganchos } from '@/core/sync/ganchos';
import { chaveDeDescartado } from '@/core/sync/nomes/anotacoes';
import { confirmarRegistroEnviado } from '@/core/sync/nomes/identidade';
import { lerPayload } from '@/core/sync/nomes/referencias';
import { ehCancelamento, type Trabalho } from '@/core/sync/trabalho';
import { semRede } from '@/platform/rede';
import { type Entrada, ErroDaAlteracao, SO_NESTE_APARELHO } from './payload';
import { naVez } from './vez';

// Queued changes with a path of their own: each goes alone, in the order of the queue.

export async function enviarArquivo<Resposta>(
  { api }: Trabalho,
  caminho: string,
  anexo: Anexo,
  textos?: Textos,
): Promise<Resposta> {
  return (await postarFormulario<Resposta>(api, caminho, anexo, textos, { leOk: true })).data;
}

/** Notes a failed attempt. What the service refuses waits for the user; all else is tried again. */
export async function registrarFalhaEnvio(bd: Banco, id: number, erro: unknown): Promise<void> {
  const padrao = `Recusado pelo servidor (${lerRecusa(erro).status})`;
  const motivo = foiRecusado(erro) ? fraseDaFalha(erro, padrao).slice(0, 300) : null;
  await bd.runAsync(
    `UPDATE sync_queue SET tentativas = tentativas + 1, erro_msg = coalesce(?, erro_msg),
       falha_permanente = coalesce(falha_permanente, 0) OR ? IS NOT NULL WHERE id = ?`,
    [motivo, motivo, id],
  );
}

/** A refused token ends the session: nothing more may be sent, and the changes stay as they are. */
export function pararSeSemSessao(erro: unknown): void {
  if (ehCancelamento(erro) || (isAxiosError(erro) && erro.response?.status === 401)) throw erro;
}

/** Sends the waiting changes of one kind, each on its own, in the order of the queue. */
export async function enviarFila(
  bd: Banco,
  entidade: string,
  enviar: (entrada: Entrada, repetida: boolean) => Promise<unknown>,
  aoFalhar: (entrada: Entrada, erro: unknown) => Promise<unknown>,
): Promise<void> {
  const fila = await bd.getAllAsync<{ id: number }>('SELECT id FROM sync_queue WHERE entidade = ? ORDER BY id', [
    entidade,
  ]);
  const enviarUma = async (id: number) => {
    const isolado = await semRede();
    const saiuAntes = await bd.getFirstAsync('SELECT 1 FROM sync_queue WHERE id = ? AND enviado = 1', [id]);
    // By now an earlier change may have named the record, and the user may hold this one back. It never overtakes an
    // earlier one of its record that still waits: the older values would arrive last.
    // From here on it counts as sent: nobody may alter or withdraw it.
    const entrada = await bd.getFirstAsync<Entrada>(
      `UPDATE sync_queue AS f SET enviado = 1
       WHERE id = ? AND coalesce(falha_permanente, 0) = 0 AND NOT EXISTS (
         SELECT 1 FROM sync_queue WHERE entidade = f.entidade AND entidade_id = f.entidade_id AND id < f.id
           AND coalesce(falha_permanente, 0) = 0)
       RETURNING id, entidade, entidade_id, operacao, payload`,
      [id],
    );
    if (!entrada) return;
    const naoChegou = () => bd.runAsync('UPDATE sync_queue SET enviado = 0 WHERE id = ?', [id]);
    try {
      await enviar(entrada, saiuAntes !== null);
      await naoChegou(); // one that is still here has to wait
    } catch (erro) {
      pararSeSemSessao(erro);
      if (!isAxiosError(erro) || foiRecusado(erro) || (isolado && !saiuAntes)) await naoChegou();
      if (erro instanceof ErroDaAlteracao) await separar(bd, id, erro.message);
      else await aoFalhar(entrada, erro);
    }
  };
  for (const { id } of fila) await naVez(entidade, () => enviarUma(id));
}

export async function enviarSozinhas(trabalho: Trabalho): Promise<void> {
  const { bd } = trabalho;
  for (const [entidade, enviar] of Object.entries(ganchos.envios().alteracoes))
    await enviarFila(
      bd,
      entidade,
      async (entrada, repetida) => {
        if (entrada.entidade_id >= 0 || entrada.operacao === 'create')
          await enviar(trabalho, entrada, lerPayload(entrada.payload), repetida);
        else if (!(await configGet(bd, chaveDeDescartado(entidade, entrada.entidade_id))))
          return; // it awaits its name
        else if (entrada.operacao !== 'delete') throw new ErroDaAlteracao(SO_NESTE_APARELHO);
        await bd.transacao(async (tx) => {
          const [linha] = await tx.getAllAsync<{ entidade_id: number }>(
            'DELETE FROM sync_queue WHERE id = ? RETURNING entidade_id',
            [entrada.id],
          );
          if (linha) await confirmarRegistroEnviado(tx, entidade, linha.entidade_id);
        });
      },
      ({ id }, erro) => registrarFalhaEnvio(bd, id, erro),
    );
}
