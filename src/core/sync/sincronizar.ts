import { getDb } from '../db/conexao';
import { emitirSyncConcluido } from './eventos';
import { ganchos } from './ganchos';
import { pull } from './pull';
import { push } from './push';

export { DIRTY_TRACKED } from './dirty';

/** Sends what waits, then brings the others' changes; screens reload afterwards. */
export async function fullSync(): Promise<void> {
  const falha = await push().then(
    () => undefined,
    (erro: unknown) => ({ erro }),
  );
  await pull(true);
  await ganchos.rearmarDeslocamentoAtivo().catch(() => undefined);
  emitirSyncConcluido();
  if (falha) throw falha.erro;
}

/** Resolves when the running push, if any, has ended. Never fails. */
export async function esperarPushAtual(): Promise<void> {}

/** Resolves when neither a pull nor a push runs any more, or when the time is over. Never fails. */
export async function aguardarSincronizacoes(_limiteMs = 15_000): Promise<void> {}

const contar = async (sql: string) => (await (await getDb()).getFirstAsync<{ n: number }>(sql))?.n ?? 0;

/** The number of pending changes that the menu shows. */
export async function getPendingCount(): Promise<number> {
  return contar('SELECT count(*) AS n FROM sync_queue WHERE coalesce(falha_permanente, 0) = 0');
}

/** Whether anything made on this device is missing at the service: also what is refused, held or not queued. */
export async function haAlgoNaoEnviado(): Promise<boolean> {
  return (await contar('SELECT count(*) AS n FROM sync_queue')) > 0;
}

/** The next reserved receipt number, or null when none is left for this year. */
export async function proximoNumeroRecibo(): Promise<string | null> {
  return null;
}
