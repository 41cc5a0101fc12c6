import type { Banco } from '@/core/db/banco';
import { enqueueSync, nomeNaFila } from '@/core/db/fila';
import { atualizar, inserir } from '@/core/db/linhas';
import { enfileirarEdicao, enfileirarExclusao } from '@/core/sync/envio/criacoes';
import { reapontarPayloads } from '@/core/sync/nomes/referencias';
import { esperarPushAtual } from '@/core/sync/sincronizar';
import { ehAprovado } from '@/registros/status/orcamentos';
import { exigirOrcamento } from './orcamentos';
import type { Versao } from './tipos';
import { versaoEmVigor } from './totais';

const TABELA = 'orcamento_pacotes';

export const lerVersoes = (bd: Banco, orcamentoId: number) =>
  bd.getAllAsync<Versao>(`SELECT id, nome, recomendado FROM ${TABELA} WHERE orcamento_id = ? ORDER BY ordem, abs(id)`, [
    orcamentoId,
  ]);

/** The local id of the version that the client approved; the quote may name it by either id. */
export async function idVersaoAprovadaLocal(bd: Banco, orcamentoId: number): Promise<number | null> {
  const versao = await bd
    .getFirstAsync<{ id: number }>(
      `SELECT v.id FROM orcamentos o JOIN ${TABELA} v ON v.orcamento_id = o.id
       WHERE o.id = ? AND o.pacote_aprovado_id IN (v.id, v.server_id) ORDER BY v.id = o.pacote_aprovado_id DESC LIMIT 1`,
      [orcamentoId],
    )
    .catch(() => null);
  return versao?.id ?? null;
}

/** What the client bought. An approved quote may name its version only by name, or not at all: then the price's counts. */
export async function versaoContratada(bd: Banco, orcamentoId: number): Promise<number | null> {
  const aprovada = await idVersaoAprovadaLocal(bd, orcamentoId);
  if (aprovada) return aprovada;
  const orcamento = await bd.getFirstAsync<{ status: string; pacote_aprovado_nome: string | null }>(
    'SELECT status, pacote_aprovado_nome FROM orcamentos WHERE id = ?',
    [orcamentoId],
  );
  if (!orcamento || !ehAprovado(orcamento.status)) return null;
  return versaoEmVigor(await lerVersoes(bd, orcamentoId), orcamento)?.id ?? null;
}

/** Adds a version behind the quote's others, and gives its id. */
export const salvarNovaOpcao = (bd: Banco, orcamentoId: number, nome: string) =>
  bd.transacao(async (tx) => {
    const orcamento = await exigirOrcamento(tx, orcamentoId);
    // After a deletion, the number of versions may be a place that is taken.
    const ultima = await tx.getFirstAsync<{ ordem: number }>(
      `SELECT max(count(*), coalesce(max(ordem), 0)) AS ordem FROM ${TABELA} WHERE orcamento_id = ?`,
      [orcamentoId],
    );
    const versao = { nome, ordem: (ultima?.ordem ?? 0) + 1, recomendado: 0 };
    const id = await inserir(tx, TABELA, { ...versao, orcamento_id: orcamentoId, _dirty: 1 });
    await enqueueSync(tx, TABELA, id, 'create', { orcamento_id: nomeNaFila(orcamento), ...versao });
    return id;
  });

/** Makes this version the only recommended one, or leaves none. */
export async function marcarRecomendada(bd: Banco, versaoId: number, recomendada: boolean): Promise<void> {
  await esperarPushAtual();
  await bd.transacao(async (tx) => {
    const versoes = await tx.getAllAsync<Versao>(
      `SELECT id, nome FROM ${TABELA} WHERE orcamento_id = (SELECT orcamento_id FROM ${TABELA} WHERE id = ?)`,
      [versaoId],
    );
    for (const { id, nome } of versoes) {
      const recomendado = recomendada && id === versaoId ? 1 : 0;
      await atualizar(tx, TABELA, id, { recomendado, _dirty: 1 });
      await enfileirarEdicao(tx, TABELA, id, { nome, recomendado });
    }
  });
}

/** Deletes a version. Its own lines belong to all the others from now on, also in the changes that still wait. */
export async function excluirOpcao(bd: Banco, versaoId: number): Promise<void> {
  await esperarPushAtual();
  await bd.transacao(async (tx) => {
    const versao = await tx.getFirstAsync<{ id: number; server_id: number | null }>(
      `SELECT id, server_id FROM ${TABELA} WHERE id = ?`,
      [versaoId],
    );
    if (!versao) return;
    await enfileirarExclusao(tx, TABELA, versaoId);
    for (const nome of new Set([versaoId, nomeNaFila(versao)])) await reapontarPayloads(tx, TABELA, nome, null);
    await tx.runAsync(`DELETE FROM ${TABELA} WHERE id = ?`, [versaoId]);
    await tx.runAsync('UPDATE orcamento_itens SET pacote_id = NULL WHERE pacote_id = ?', [versaoId]);
  });
}
