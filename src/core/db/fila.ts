import { useAppStore } from '@/core/session/estado';
import { sessaoEncerrando } from '@/core/session/sessao';
import { clientes } from '@/registros/clientes';
import type { Banco } from './banco';
import { soAlterados } from './diferencas';
import type { Registro } from './linhas';

export type Operacao = 'create' | 'update' | 'delete';

const ESPERA_DO_ENVIO_MS = 2500;

let temporizador: ReturnType<typeof setTimeout> | undefined;
let enviar: () => Promise<unknown> = async () => undefined;

/** Synchronisation registers here what sends the queue. */
export function aoEnviarAutomaticamente(envio: () => Promise<unknown>): void {
  enviar = envio;
}

export function cancelarAutoPush(): void {
  clearTimeout(temporizador);
  temporizador = undefined;
}

/** Sends the queue shortly after the last change of a burst, unless the data belong to an ending or simulated session. */
export function scheduleAutoPush(): void {
  cancelarAutoPush();
  if (sessaoEncerrando()) return;
  temporizador = setTimeout(() => {
    temporizador = undefined;
    if (!useAppStore.getState().simulandoEmpresa) enviar().catch(() => undefined); // the queue keeps the reason
  }, ESPERA_DO_ENVIO_MS);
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

/** The id by which the service knows a local row, or null. */
export function resolveServerId(
  linha: { id?: number | null; server_id?: number | null } | null | undefined,
): number | null {
  if (linha?.server_id !== undefined) return linha.server_id || null;
  return linha?.id && linha.id > 0 ? linha.id : null;
}

async function identidadeDoCliente(bd: Banco, id: number): Promise<Registro> {
  const cliente = await bd.getFirstAsync<{ server_id: number | null }>('SELECT server_id FROM clientes WHERE id = ?', [
    id,
  ]);
  if (!cliente) throw new Error('Cliente local não encontrado.');
  return cliente.server_id ? { id: cliente.server_id, server_id: cliente.server_id } : { id_local: true };
}

/** Queues an edit of a client; with `base`, its values before the edit, only what changed. */
export async function enqueueClienteUpdate(bd: Banco, id: number, valores: Registro, base?: Registro): Promise<void> {
  const identidade = await identidadeDoCliente(bd, id);
  const alteracoes = base ? soAlterados(valores, base, clientes.clientes.juntos) : valores;
  if (alteracoes) await enqueueSync(bd, 'clientes', id, 'update', { ...alteracoes, ...identidade });
}

export async function enqueueClienteDelete(bd: Banco, id: number): Promise<void> {
  await enqueueSync(bd, 'clientes', id, 'delete', await identidadeDoCliente(bd, id));
}

const modeloDoLayout = (payload: string): boolean | null => {
  try {
    return Boolean(JSON.parse(payload).salvar_como_modelo);
  } catch {
    return null;
  }
};

/** Queues the layout of a quote's document, or of all the company's; it replaces an earlier one of the same kind. */
export async function enqueuePdfLayout(bd: Banco, orcamentoId: number | null, payload: Registro): Promise<void> {
  const entidadeId = orcamentoId ?? 0;
  await bd.transacao(async (tx) => {
    const anteriores = await tx.getAllAsync<{ id: number; payload: string }>(
      "SELECT id, payload FROM sync_queue WHERE entidade = 'pdf_layout_config' AND entidade_id = ?",
      [entidadeId],
    );
    for (const anterior of anteriores) {
      const modelo = modeloDoLayout(anterior.payload);
      if (modelo === null || modelo === Boolean(payload.salvar_como_modelo))
        await tx.runAsync('DELETE FROM sync_queue WHERE id = ?', [anterior.id]);
    }
    await enqueueSync(tx, 'pdf_layout_config', entidadeId, 'update', payload);
  });
}

/** Whether a layout of this quote (or the company's) still waits: the service's must not replace it. */
export async function pdfLayoutPendente(bd: Banco, orcamentoId: number | null): Promise<boolean> {
  const entrada = await bd.getFirstAsync(
    "SELECT 1 FROM sync_queue WHERE entidade = 'pdf_layout_config' AND entidade_id = ? LIMIT 1",
    [orcamentoId ?? 0],
  );
  return entrada !== null;
}
