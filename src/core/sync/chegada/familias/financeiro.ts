import { recortar, registros } from '@/core/db/linhas';
import { _upsertComServerId } from '@/core/sync/chegada/aplicar';
import { marcarExcluidos } from '@/core/sync/chegada/remover';
import type { Passo } from '@/core/sync/chegada/secoes';

const LANCAMENTO = ['id', 'tipo', 'categoria', 'descricao', 'valor', 'data', 'forma_pagamento', 'observacoes'];

export const _upsertLancamentos: Passo = async (c) => {
  const todos = registros(c.resposta.lancamentos);
  const vivos = todos.filter(({ deleted_at }) => !deleted_at);
  await _upsertComServerId(c, 'lancamentos', vivos, (registro) => recortar(registro, LANCAMENTO));
  const apagados = todos.filter(({ deleted_at }) => deleted_at);
  await marcarExcluidos(
    c,
    'lancamentos',
    apagados.map(({ id }) => id),
  );
};

/** The account that was the default until another one was chosen here waits with that one, and took nothing either. */
export const adiarContas: Passo = async (c) => {
  const esperam = await c.bd.getFirstAsync(
    `SELECT 1 FROM contas_bancarias c, sync_queue f WHERE c._dirty = 1 AND c.id IN (SELECT value FROM json_each(?))
       AND f.entidade = 'contas_bancarias' AND f.entidade_id <> c.id AND coalesce(f.falha_permanente, 0) = 0 LIMIT 1`,
    [JSON.stringify(registros(c.resposta.contas_bancarias).map(({ id }) => id))],
  );
  if (esperam) c.adiados = true;
};
