import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, type Registro, recortar, registros } from '@/core/db/linhas';
import { naoRespondeu } from '@/core/session/api';
import { pedirMudancas } from '@/core/sync/chegada/pull';
import { chaveDe, enviarLinhas, type Linha } from '@/core/sync/envio/enviarLinhas';
import { registrarFalhaEnvio } from '@/core/sync/envio/envios';
import { respondeuComErro } from '@/core/sync/envio/lote';
import type { EnvioDeAlteracao } from '@/core/sync/ganchos';
import { nomear } from '@/core/sync/nomes/identidade';
import type { Trabalho } from '@/core/sync/trabalho';

const LANCAMENTO = ['tipo', 'categoria', 'descricao', 'valor', 'data', 'forma_pagamento', 'observacoes'];

const retrato = ({ tipo, categoria, descricao, valor, data, forma_pagamento }: Registro) =>
  JSON.stringify([tipo, categoria, descricao, Number(valor), String(data).slice(0, 10), forma_pagamento]);

/**
 * The service may have an entry though its answer got lost. It is asked at once or never: two people may pay the same
 * on one day, and a colleague's entry that comes later must not pass for this one.
 */
async function nomeSemResposta(trabalho: Trabalho, lancamento: Linha): Promise<number | undefined> {
  const { resposta } = await pedirMudancas(trabalho);
  for (const registro of registros(resposta.lancamentos)) {
    if (registro.deleted_at || retrato(registro) !== retrato(lancamento)) continue;
    const nome = Number(registro.id);
    if (!(await trabalho.bd.getFirstAsync('SELECT 1 FROM lancamentos WHERE server_id = ?', [nome]))) return nome;
  }
}

async function enviarLancamento(trabalho: Trabalho, lancamento: Linha): Promise<void> {
  const { api, bd } = trabalho;
  const corpo = {
    ...recortar(lancamento, LANCAMENTO),
    client_uuid: await chaveDe(bd, 'lancamentos', lancamento.id),
  };
  const nome = await api
    .post<{ ok?: boolean; id?: number } | null>('/lancamentos', corpo)
    .then(({ data }) => data?.ok && data.id)
    .catch(async (erro: unknown) => {
      const achado = !respondeuComErro(erro) && (await nomeSemResposta(trabalho, lancamento).catch(() => undefined));
      if (!achado) throw erro;
      return achado;
    });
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
