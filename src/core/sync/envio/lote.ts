import { isAxiosError } from 'axios';
import type { Banco } from '@/core/db/banco';
import { configApagar, configGet, configSet } from '@/core/db/config';
import { ehRegistro } from '@/core/db/linhas';
import { demorouDemais } from '@/core/session/api';
import { DIRTY_TRACKED } from '@/core/sync/espera/dirty';
import type { Trabalho } from '@/core/sync/trabalho';
import { escolher, marcar } from './escolha';
import { aplicarResposta, avisar, tempId } from './resposta';
import { apagarSenhasEnviadas, comSenhaPendente, separarUsuariosSemSenha } from './senhaPendente';

const MAXIMO = 50;

/** How many changes the line has time for: fewer after each batch that took too long, more after each that arrived. */
let cabem = MAXIMO;

const APARELHO = 'sync_aparelho_id';

/** Names this phone in everything that the service may receive twice. */
export async function idDoAparelho(bd: Banco): Promise<string> {
  const guardado = await configGet(bd, APARELHO);
  if (guardado) return guardado;
  const novo = Date.now().toString(36) + Math.random().toString(36).slice(2);
  await configSet(bd, APARELHO, novo);
  return novo;
}

/** The next push makes another one. */
export const esquecerIdDoAparelho = (bd: Banco) => configApagar(bd, APARELHO);

/** The service itself answered with an error; a gateway's 502 or 504 leaves open what became of the request. */
export const respondeuComErro = (erro: unknown) =>
  isAxiosError(erro) && erro.response !== undefined && ![502, 504].includes(erro.response.status);

/** Sends up to 50 queued changes and applies the answer. Tells whether rows changed that a pull should refresh. */
export async function _pushGenerico({ bd, api }: Trabalho): Promise<boolean> {
  const aparelho = await idDoAparelho(bd);
  await apagarSenhasEnviadas(bd).catch(avisar);
  await separarUsuariosSemSenha(bd);
  const escolhidas = await bd.transacao((tx) => escolher(tx, cabem));
  if (escolhidas.length === 0) return false;
  const itens = await Promise.all(
    escolhidas.map(async ({ entrada, dados }) => ({
      queue_id: entrada.id,
      entity: entrada.entidade,
      entity_id: entrada.entidade_id,
      operation: entrada.operacao,
      data: await comSenhaPendente(entrada, dados),
      temp_id: tempId(entrada),
      op_id: `${aparelho}:${entrada.entidade}:${entrada.origem}:${entrada.id}`,
    })),
  );

  try {
    const { data } = await api.post<unknown>('/push', itens, { leOk: true });
    cabem = Math.min(MAXIMO, cabem * 2);
    const { confirmadas, pendentes } = await aplicarResposta(bd, escolhidas, ehRegistro(data) ? data : {});
    await apagarSenhasEnviadas(bd).catch(avisar);
    if (pendentes.length > 0) await marcar(bd, pendentes, 'tentativas = tentativas + 1');
    return confirmadas.some(({ entrada }) => DIRTY_TRACKED.has(entrada.entidade));
  } catch (erro) {
    if (demorouDemais(erro)) cabem = Math.ceil(itens.length / 2);
    avisar(erro);
    await marcar(bd, escolhidas, 'tentativas = tentativas + 1');
    // An error says nothing of an earlier request whose answer got lost.
    const respondidas = escolhidas.filter(({ entrada }) => !entrada.sem_resposta);
    if (respondeuComErro(erro)) await marcar(bd, respondidas, 'sem_resposta = 0');
    return false;
  }
}
