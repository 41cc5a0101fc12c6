import { isAxiosError } from 'axios';
import type { Banco } from '@/core/db/banco';
import { atualizar, type Registro } from '@/core/db/linhas';
import { lerRecusa, semResposta } from '@/core/session/recusa';
import { confirmarRegistroEnviado, nomear } from '@/core/sync/nomes/identidade';
import type { Trabalho } from '@/core/sync/trabalho';
import { enviarFila } from './envios';
import { type Entrada, resolverPayload } from './payload';

// Queued changes that go alone and of which the service's refusals are counted: after five, one waits for the user.

const TENTATIVAS = 5;

/** The service answered, but did not do what was asked. */
export class Recusa extends Error {}

export type Corpo = Readonly<Record<string, unknown>> & { ok?: boolean; id?: number; erro?: string; message?: string };

export async function pedir({ api }: Trabalho, caminho: string, dados: unknown, criacao = false): Promise<Corpo> {
  const corpo = (await api.post<Corpo | '' | null>(caminho, dados, { leOk: true })).data || {};
  if (corpo.ok === false || (criacao && !corpo.id))
    throw new Recusa(corpo.erro ?? corpo.message ?? 'Resposta incompleta do servidor.');
  return corpo;
}

/** Notes a refusal; a request without an answer is none, and the change simply goes again with the next push. */
async function contarRecusa(bd: Banco, { id }: Entrada, erro: unknown, definitivo?: number): Promise<void> {
  if (semResposta(erro)) return;
  if (!isAxiosError(erro) && !(erro instanceof Recusa)) throw erro;
  const { status, corpo } = lerRecusa(erro);
  const definitiva = status !== undefined && status === definitivo;
  const padrao = definitiva ? 'O servidor recusou esta alteração.' : `Servidor retornou erro ${status}`;
  const motivo = erro instanceof Recusa ? erro.message : (corpo?.erro ?? corpo?.message ?? padrao);
  await bd.runAsync(
    `UPDATE sync_queue SET tentativas = tentativas + 1, erro_msg = ?,
       falha_permanente = coalesce(falha_permanente, 0) OR tentativas + 1 >= ${TENTATIVAS} OR ? WHERE id = ?`,
    [motivo.slice(0, 300), definitiva, id],
  );
}

/** The service did it: the change leaves the queue, and the record takes what came back, such as the service's id. */
export const concluir = (
  bd: Banco,
  { id, entidade, entidade_id }: Entrada,
  mudancas: Registro = {},
  idDoServico: unknown = null,
) =>
  bd.transacao(async (tx) => {
    await tx.runAsync('DELETE FROM sync_queue WHERE id = ?', [id]);
    const registro = idDoServico ? await nomear(tx, entidade, entidade_id, Number(idDoServico)) : entidade_id;
    if (Object.keys(mudancas).length > 0) await atualizar(tx, entidade, registro, mudancas);
    await confirmarRegistroEnviado(tx, entidade, registro);
  });

export const temCriacao = (bd: Banco, { entidade, entidade_id }: Entrada) =>
  bd.getFirstAsync("SELECT 1 FROM sync_queue WHERE entidade = ? AND entidade_id = ? AND operacao = 'create' LIMIT 1", [
    entidade,
    entidade_id,
  ]);

/** The service's ids for what a change names, or null while it has to wait for one. */
export const comIds = (bd: Banco, entrada: Entrada, dados: Registro) =>
  resolverPayload(
    { tx: bd, esperando: new Set(), sozinha: true },
    { ...entrada, operacao: 'create', payload: JSON.stringify(dados) },
  );

/**
 * Sends the waiting changes of one kind.
 *
 * @param definitivo The status of a refusal that five attempts would not change.
 */
export const enviarContando = (
  { bd }: Trabalho,
  entidade: string,
  enviar: (entrada: Entrada, repetida: boolean) => Promise<unknown>,
  definitivo?: number,
) => enviarFila(bd, entidade, enviar, (entrada, erro) => contarRecusa(bd, entrada, erro, definitivo));
