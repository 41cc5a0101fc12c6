import type { Banco } from '@/core/db/banco';

/**
 * The local id of the order that a visit belongs to, or NULL, as SQL over the visit's alias. An order that an earlier
 * version of the app made may have the service's id of another one, so the marker decides first, then the service's id,
 * and only then a bare local id. The order may be a deleted one: join `os` to find out.
 *
 *   `SELECT v.*, os.numero FROM agenda_visitas v LEFT JOIN os ON os.id = ${sqlOsDaVisita('v')} AND os._deleted = 0`
 */
export const sqlOsDaVisita = (visita: string) => `(CASE WHEN ${visita}.origem_tipo = 'os' THEN coalesce(
  ${visita}.origem_os_local_id,
  (SELECT dona.id FROM os dona WHERE dona.server_id = ${visita}.origem_id),
  (SELECT dona.id FROM os dona WHERE dona.id = ${visita}.origem_id AND dona.server_id IS NULL)) END)`;

/** The phone of an order's client, as SQL over `os`. */
export const SQL_FONE_DA_OS = `coalesce(nullif(os.cliente_telefone, ''),
  (SELECT coalesce(nullif(celular, ''), telefone) FROM clientes WHERE id = os.cliente_id))`;

/** The local id of a visit's order, where that is on this phone. */
export async function osDaVisita(bd: Banco, visitaId: number): Promise<number | null> {
  const os = await bd.getFirstAsync<{ id: number }>(
    `SELECT os.id FROM agenda_visitas v JOIN os ON os.id = ${sqlOsDaVisita('v')} AND os._deleted = 0 WHERE v.id = ?`,
    [visitaId],
  );
  return os?.id ?? null;
}
