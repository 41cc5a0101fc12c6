import { isAxiosError } from 'axios';
import type { Banco } from '@/core/db/banco';
import { configApagar, configGet, configSet } from '@/core/db/config';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, recortar } from '@/core/db/linhas';
import { naoRespondeu } from '@/core/session/api';
import { chaveDe, enviarLinhas, type Linha } from '@/core/sync/envio/enviarLinhas';
import { registrarFalhaEnvio } from '@/core/sync/envio/envios';
import type { EnvioDeAlteracao } from '@/core/sync/ganchos';
import { chaveDeSemNome } from '@/core/sync/nomes/anotacoes';
import { nomear } from '@/core/sync/nomes/identidade';
import type { Trabalho } from '@/core/sync/trabalho';

const LANCAMENTO = ['tipo', 'categoria', 'descricao', 'valor', 'data', 'forma_pagamento', 'observacoes'];

async function enviarLancamento({ api, bd }: Trabalho, lancamento: Linha): Promise<void> {
  // Once it has left, and until an answer tells its name, a pull may bring it.
  const semResposta = chaveDeSemNome('lancamentos', lancamento.id);
  const jaSaiu = await configGet(bd, semResposta);
  await configSet(bd, semResposta, '1');
  const corpo = {
    ...recortar(lancamento, LANCAMENTO),
    client_uuid: await chaveDe(bd, 'lancamentos', lancamento.id),
  };
  const { data } = await api
    .post<{ ok?: boolean; id?: number } | null>('/lancamentos', corpo)
    .catch(async (erro: unknown) => {
      if (!jaSaiu && isAxiosError(erro) && erro.response) await configApagar(bd, semResposta);
      throw erro;
    });
  const nome = data?.ok && data.id;
  if (!nome) throw naoRespondeu();
  await bd.transacao(async (tx) => {
    await nomear(tx, 'lancamentos', lancamento.id, nome);
    await atualizar(tx, 'lancamentos', lancamento.id, { _dirty: 0 });
  });
}

/** It counts in this phone's balance, so its user must know that it counts nowhere else. */
const mostrarRecusa = (bd: Banco, lancamento: Linha, erro: unknown) =>
  bd.transacao(async (tx) => {
    await enqueueSync(tx, 'lancamentos', lancamento.id, 'create', recortar(lancamento, LANCAMENTO));
    const entrada = await tx.getFirstAsync<{ id: number }>(
      "SELECT id FROM sync_queue WHERE entidade = 'lancamentos' AND entidade_id = ?",
      [lancamento.id],
    );
    if (entrada) await registrarFalhaEnvio(tx, entrada.id, erro);
  });

export async function enviarLancamentos(trabalho: Trabalho): Promise<void> {
  const consulta = `SELECT * FROM lancamentos WHERE _dirty = 1 AND _deleted = 0 AND server_id IS NULL
    AND id NOT IN (SELECT entidade_id FROM sync_queue WHERE entidade = 'lancamentos')`;
  await enviarLinhas(trabalho, consulta, (lancamento) => enviarLancamento(trabalho, lancamento), {
    maximo: 50,
    aoRecusar: (lancamento, erro) => mostrarRecusa(trabalho.bd, lancamento, erro),
  });
}

/** One that was refused before. */
export const reenviarLancamento: EnvioDeAlteracao = async (trabalho, { entidade_id }) => {
  const lancamento = await trabalho.bd.getFirstAsync<Linha>('SELECT * FROM lancamentos WHERE id = ?', [entidade_id]);
  if (lancamento) await enviarLancamento(trabalho, lancamento);
};
