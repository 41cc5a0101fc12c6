import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { apagar } from '@/platform/arquivos';

// Whoever restores a project finds it whole: while photos of it are unsent, its row stays on this phone, hidden, for as
// long as the service's trash keeps the project.

const DIAS_NA_LIXEIRA_MS = 30 * 86_400_000;

/** SQL: this row's project is in the service's trash. One that was deleted here is not, until its deletion has gone. */
export const naLixeira = (projeto = 'projetos_2d') => `(${projeto}._deleted = 1 AND ${projeto}._dirty = 0)`;

/** These projects were deleted at the service; `quais` is SQL. */
export const esconderProjetos = (bd: Banco, quais: string, parametros: Record<string, string | number>) =>
  bd.runAsync(`UPDATE projetos_2d SET _deleted = 1, _dirty = 0, atualizado_em = $agora WHERE ${quais}`, {
    ...parametros,
    $agora: agoraISO(),
  });

/** Deleted projects go when nothing of theirs waits any more, or their time is over; so do all photos without a project. */
export async function esvaziarLixeira(bd: Banco): Promise<void> {
  await bd.runAsync(
    `DELETE FROM projetos_2d WHERE ${naLixeira()}
       AND (atualizado_em < ? OR id NOT IN (SELECT projeto_id FROM projeto_equip_fotos WHERE _dirty = 1))`,
    [new Date(Date.now() - DIAS_NA_LIXEIRA_MS).toISOString()],
  );
  const fotos = await bd.getAllAsync<{ uri: string }>(
    'DELETE FROM projeto_equip_fotos WHERE projeto_id NOT IN (SELECT id FROM projetos_2d) RETURNING uri',
  );
  for (const { uri } of fotos)
    if (uri && !(await bd.getFirstAsync('SELECT 1 FROM projeto_equip_fotos WHERE uri = ? LIMIT 1', [uri])))
      await apagar(uri).catch(() => undefined); // a file that stays harms nothing
}
