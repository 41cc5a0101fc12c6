import { criarAdiados } from '@/core/session/adiado';
import { useAppStore } from '@/core/session/estado';
import { sessaoEncerrando } from '@/core/session/sessao';
import type { Banco } from './banco';
import type { Registro } from './linhas';

export type Operacao = 'create' | 'update' | 'delete';

const envios = criarAdiados(2500);

let enviar: () => Promise<unknown> = async () => undefined;

/** Synchronisation registers here what sends the queue. */
export function aoEnviarAutomaticamente(envio: () => Promise<unknown>): void {
  enviar = envio;
}

export const cancelarAutoPush = () => envios.cancelar('fila');

/** Sends the queue shortly after the last change of a burst, unless the data belong to an ending or simulated session. */
export function scheduleAutoPush(): void {
  cancelarAutoPush();
  if (sessaoEncerrando()) return;
  // What fails stays in the queue, with its reason.
  envios.adiar('fila', async () => useAppStore.getState().simulandoEmpresa || enviar());
}

/** Queues a change for the service. Call it in the transaction that changes the row. */
export async function enqueueSync(
  bd: Banco,
  entidade: string,
  entidadeId: number | string,
  operacao: Operacao,
  payload: Registro,
): Promise<void> {
  await bd.runAsync('INSERT INTO sync_queue (entidade, entidade_id, operacao, payload) VALUES (?, ?, ?, ?)', [
    entidade,
    entidadeId,
    operacao,
    JSON.stringify(payload),
  ]);
  scheduleAutoPush();
}

/** The key by which the service knows a creation that it receives twice. */
export const novaSyncChave = (tipo: 'cliente' | 'cliente-legado' | 'catalogo' | 'recibo') =>
  `${tipo}-${Date.now()}-${Math.random().toString(36).slice(2)}`;

/** How a queued change names a row: by the service's id, or meanwhile by this phone's. */
export const nomeNaFila = ({ id, server_id }: { id: number; server_id: number | null }) => server_id || id;

/** The id by which the service knows a local row, or null. */
export function resolveServerId(
  linha: { id?: number | null; server_id?: number | null } | null | undefined,
): number | null {
  if (linha?.server_id !== undefined) return linha.server_id || null;
  return linha?.id && linha.id > 0 ? linha.id : null;
}
