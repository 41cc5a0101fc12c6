import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { ehRegistro, type Registro } from '@/core/db/linhas';
import { lerJson } from '@/core/json';
import { sobreAtual } from '@/core/sync/envio/sobreAtual';
import type { EnvioDeAlteracao } from '@/core/sync/ganchos';
import type { Trabalho } from '@/core/sync/trabalho';

/** Where the service keeps the layouts. */
export const ENDERECO = '/empresa/pdf-layout-config';

/** The service takes a layout whole: what the user changed (`mudadas`) goes over its own. Gives what it got. */
export async function enviarSobreAtual(api: Trabalho['api'], layout: Registro, mudadas?: readonly string[]) {
  const { orcamento_id, salvar_como_modelo } = layout;
  const { data } = await api.get<Registro>(ENDERECO, { params: orcamento_id ? { orcamento_id } : {} });
  const { has_override: _proprio, salvar_como_modelo: _modelo, ...atual } = data;
  const inteiro = { ...atual, ...sobreAtual(atual, layout, mudadas), salvar_como_modelo };
  await api.put(ENDERECO, inteiro);
  return inteiro;
}

export const enviarLayout: EnvioDeAlteracao = ({ api }, _entrada, { _mudadas, ...layout }) =>
  enviarSobreAtual(api, layout, Array.isArray(_mudadas) ? _mudadas : undefined);

/** Queues the layout of a quote's document, or of all the company's; it replaces an earlier one of the same kind. */
export async function enqueuePdfLayout(bd: Banco, orcamentoId: number | null, payload: Registro): Promise<void> {
  const entidadeId = orcamentoId ?? 0;
  await bd.transacao(async (tx) => {
    const anteriores = await tx.getAllAsync<{ id: number; payload: string }>(
      "SELECT id, payload FROM sync_queue WHERE entidade = 'pdf_layout_config' AND entidade_id = ?",
      [entidadeId],
    );
    for (const anterior of anteriores) {
      const dados = lerJson(anterior.payload);
      if (!ehRegistro(dados) || Boolean(dados.salvar_como_modelo) === Boolean(payload.salvar_como_modelo))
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
