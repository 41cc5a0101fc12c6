import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import type { Registro } from '@/core/db/linhas';
import type { EnvioDeAlteracao } from '@/core/sync/ganchos';

/** Where the service keeps the layouts. */
export const ENDERECO = '/empresa/pdf-layout-config';

export const enviarLayout: EnvioDeAlteracao = ({ api }, _entrada, dados) => api.put(ENDERECO, dados);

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
