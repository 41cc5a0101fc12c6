import { registros } from '@/core/db/linhas';
import { _upsertComServerId } from '@/core/sync/chegada/aplicar';
import type { Passo } from '@/core/sync/chegada/secoes';

/** Notifications read here stay read. News (negative ids) come unread, but for those that were there before this phone. */
export const notificacoes: Passo = async (c) => {
  const { bd, resposta } = c;
  if (registros(resposta.notificacoes).length === 0) return;
  const lidas = await bd.getAllAsync<{ id: number }>('SELECT id FROM notificacoes WHERE lida = 1 AND id > 0');
  const jaLida = new Set<unknown>(lidas.map(({ id }) => id));
  const doServico = registros(resposta.notificacoes).filter(({ id }) => Number(id) > 0);
  await _upsertComServerId(c, 'notificacoes', doServico, (nova) => (jaLida.has(nova.id) ? { ...nova, lida: 1 } : nova));

  const novidades = registros(resposta.notificacoes).filter(({ id }) => Number(id) < 0);
  await bd.runAsync(
    `INSERT OR IGNORE INTO notificacoes (id, tipo, titulo, corpo, lida, criado_em)
     SELECT value ->> 'id', value ->> 'tipo', value ->> 'titulo', value ->> 'corpo',
       NOT EXISTS (SELECT 1 FROM notificacoes WHERE id < 0), value ->> 'criado_em'
     FROM json_each(?)`,
    [JSON.stringify(novidades)],
  );
};
