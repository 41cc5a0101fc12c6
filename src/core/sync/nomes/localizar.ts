import type { Banco } from '@/core/db/banco';
import { getDb } from '@/core/db/conexao';
import { citar, type Registro } from '@/core/db/linhas';
import { pull } from '@/core/sync/chegada/pull';

/** The live row that the service knows by this id, which comes from outside and may be anything. */
async function porIdRemoto<Linha extends { id: number }>(
  bd: Banco,
  tabela: string,
  idRemoto: unknown,
): Promise<Linha | null> {
  if (typeof idRemoto !== 'number' || !Number.isInteger(idRemoto) || idRemoto <= 0) return null;
  return bd.getFirstAsync<Linha>(
    `SELECT * FROM ${citar(tabela)} WHERE server_id = ? AND coalesce(_deleted, 0) = 0 LIMIT 1`,
    [idRemoto],
  );
}

export const osPorIdRemoto = (bd: Banco, idRemoto: unknown) =>
  porIdRemoto<Registro & { id: number }>(bd, 'os', idRemoto);

/** The local id of a record that a message of the service names. One that has not arrived yet is fetched. */
export async function localizar(tabela: string, idRemoto: unknown): Promise<number | null> {
  const bd = await getDb();
  const achar = async () => (await porIdRemoto(bd, tabela, idRemoto))?.id ?? null;
  const id = await achar();
  if (id !== null || typeof idRemoto !== 'number') return id;
  await pull(true).catch(() => undefined); // without signal it is simply not here
  return achar();
}
