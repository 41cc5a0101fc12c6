import { type Registro, registros } from '@/core/db/linhas';
import { SERVER_URL } from '@/core/session/api';
import { _upsertComServerId, REGISTROS_POR_COMANDO } from '@/core/sync/chegada/aplicar';
import type { Passo } from '@/core/sync/chegada/secoes';
import { DESCARTADO, SEM_NOME } from '@/core/sync/nomes/anotacoes';
import { reconhecerIguais } from '@/core/sync/nomes/iguaisSemResposta';

export const orcamentosEnviados = ({ orcamentos }: Registro) => orcamentos;

/** What was deleted and made anew since the request left still stands in this answer as it was. */
export const reconhecerClausulas: Passo = async ({ bd, resposta, confirmados }) => {
  if (!confirmados.get('orcamento_clausulas')?.size)
    await reconhecerIguais(bd, 'orcamento_clausulas', registros(resposta.orcamento_clausulas));
};

/** A part that the service has never named will get no name any more once its quote is deleted: its changes cannot go. */
export const desistirDePartesSemNome: Passo = ({ bd }) =>
  bd.runAsync(
    `UPDATE OR REPLACE app_config SET chave = replace(chave, $semNome, $descartado)
     WHERE chave GLOB $semNome || 'orcamento_*' AND json_valid(valor)
       AND valor ->> 'orcamento_id' IN (SELECT server_id FROM orcamentos WHERE _deleted = 1 AND _dirty = 0)`,
    { $semNome: SEM_NOME, $descartado: DESCARTADO },
  );

/** Each quote's settings are one value, under the quote's id. They come only once, so they do not wait for the quote. */
export const _upsertOrcamentoConfig: Passo = async ({ bd, resposta, confirmados }) => {
  const configs = registros(resposta.orcamento_config);
  for (let inicio = 0; inicio < configs.length; inicio += REGISTROS_POR_COMANDO)
    await bd.runAsync(
      `INSERT INTO orcamento_config (orcamento_id, valor, _dirty)
       SELECT o.id, json_remove(value, '$.orcamento_id'), 0
       FROM json_each($configs) JOIN orcamentos o ON o.server_id = value ->> 'orcamento_id'
       WHERE o.id NOT IN (SELECT value FROM json_each($confirmados))
       ON CONFLICT (orcamento_id) DO UPDATE SET valor = excluded.valor WHERE coalesce(orcamento_config._dirty, 0) = 0`,
      {
        $configs: JSON.stringify(configs.slice(inicio, inicio + REGISTROS_POR_COMANDO)),
        $confirmados: JSON.stringify([...(confirmados.get('orcamento_config') ?? [])]),
      },
    );
};

export const bancoDeFotos: Passo = (c) =>
  _upsertComServerId(
    c,
    'banco_fotos',
    registros(c.resposta.banco_fotos).filter(({ path }) => path),
    ({ id, nome, path, criado_em }) => ({
      id,
      nome: nome ?? '',
      path,
      uri: `${SERVER_URL}/storage/${path}`,
      ...(criado_em ? { criado_em } : {}),
    }),
  );
