import { agoraISO } from '@/core/datas';
import { sqlIdNaChave } from '@/core/db/config';
import { COLUNAS } from '@/core/db/esquema';
import { atualizar, ehRegistro, inserir, recortar } from '@/core/db/linhas';
import { marcarExcluidos } from '@/core/sync/chegada/remover';
import type { Passo } from '@/core/sync/chegada/secoes';
import { lerTextosDoServico, renovarTextosDoServico } from '@/core/sync/envio/mensagens';
import { pedirTudo } from '@/core/sync/espera/falhas';
import { ganchos } from '@/core/sync/ganchos';
import { VISITA_MOVIDA } from '@/core/sync/nomes/anotacoes';
import { CHAVETAS_DA_AGENDA } from '@/registros/agenda';
import { SQL_VISITAS_POR_COMECAR } from '@/registros/status/agenda';

export const _aplicarExclusoesAgenda: Passo = async (c) => {
  const { bd, resposta } = c;
  const compromissos = await marcarExcluidos(c, 'agenda_compromissos', resposta.agenda_compromissos_excluidos_ids);
  const lembretes = await bd.getAllAsync<{ notif_id: string }>(
    'SELECT notif_id FROM agenda_compromissos WHERE notif_id IS NOT NULL AND id IN (SELECT value FROM json_each(?))',
    [JSON.stringify(compromissos)],
  );
  for (const { notif_id } of lembretes) await ganchos.cancelarNotif(notif_id).catch(() => undefined);
  await marcarExcluidos(c, 'agenda_visitas', resposta.agenda_visitas_excluidas_ids);
  await marcarExcluidos(c, 'orcamento_agendamentos', resposta.orcamento_agendamentos_excluidos_ids);
};

const COLUNAS_DA_CONFIG = [...(COLUNAS.get('agenda_config')?.keys() ?? [])];

export const configDaAgenda: Passo = async ({ bd, resposta, confirmados }) => {
  const { agenda_config: config } = resposta;
  if (!ehRegistro(config) || confirmados.get('agenda_config')?.has(1)) return;
  await bd.transacao(async (tx) => {
    const { changes } = await tx.runAsync('DELETE FROM agenda_config WHERE id = 1 AND coalesce(_dirty, 0) = 0');
    await renovarTextosDoServico(tx, config);
    if (changes === 0 && (await tx.getFirstAsync('SELECT 1 FROM agenda_config WHERE id = 1'))) {
      // What waits here may be no text: the next one that is changed goes together with the service's.
      if (!(await lerTextosDoServico(tx))) await atualizar(tx, 'agenda_config', 1, { mensagens: config.mensagens });
      return;
    }
    await inserir(tx, 'agenda_config', {
      ...recortar(config, COLUNAS_DA_CONFIG),
      id: 1,
      _dirty: 0,
      ...Object.fromEntries(
        [...CHAVETAS_DA_AGENDA, 'operacao_nova'].map((coluna) => [coluna, Boolean(config[coluna])]),
      ),
      primeiro_dia_semana: config.primeiro_dia_semana ?? 0,
      janela_chegada_padrao_min: config.janela_chegada_padrao_min ?? 0,
      atualizado_em: agoraISO(),
    });
  });
};

/**
 * An order follows a visit that is moved, but not one that a colleague had closed or deleted by then: the service has not
 * changed the order in that case, and tells of it neither now nor later. A visit under way may have been closed, too,
 * before its arrival was sent.
 */
export const conferirVisitasMovidas: Passo = ({ bd, confirmados, mapaOs }) =>
  bd.transacao(async (tx) => {
    const conferidas = await tx.getAllAsync<{ chave: string; os: number; segue: number }>(
      `SELECT chave, CAST(valor AS INTEGER) AS os, v.id IS NOT NULL AND coalesce(v._deleted, 0) = 0
           AND v.status IN ${SQL_VISITAS_POR_COMECAR} AS segue
       FROM app_config LEFT JOIN agenda_visitas v ON v.id = ${sqlIdNaChave(VISITA_MOVIDA)}
       WHERE chave GLOB '${VISITA_MOVIDA}*' AND coalesce(v._dirty, 0) = 0
         AND coalesce(v.id, 0) NOT IN (SELECT value FROM json_each($confirmadas))`,
      { $confirmadas: JSON.stringify([...(confirmados.get('agenda_visitas') ?? [])]) },
    );
    const recebidas = new Set(mapaOs.values());
    if (conferidas.some(({ os, segue }) => !segue && !recebidas.has(os))) await pedirTudo(tx);
    await tx.runAsync('DELETE FROM app_config WHERE chave IN (SELECT value FROM json_each(?))', [
      JSON.stringify(conferidas.map(({ chave }) => chave)),
    ]);
  });
