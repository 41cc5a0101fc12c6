import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { semPropostas } from '@/core/db/diferencas';
import { enqueueSync } from '@/core/db/fila';
import { atualizar, type Registro } from '@/core/db/linhas';
import { diferenca, iguais } from './campos';

const PROPOSTOS = ['tipo', 'prioridade', 'status'];

/**
 * Saves an edit of a service order and queues it with the values that it started from. It refuses when the order has
 * changed on this phone since then, or while an earlier edit awaits the user's decision; the caller keeps the text on
 * the screen.
 *
 * @param antes The stored values when the edit began.
 * @param formulario The same values as the form showed them, where it fills in some of its own.
 */
export async function salvarEdicaoOs(
  bd: Banco,
  osId: number,
  antes: Registro,
  depois: Registro,
  formulario = antes,
): Promise<void> {
  await bd.transacao(async (tx) => {
    const os = await tx.getFirstAsync<Registro & { server_id: number | null }>('SELECT * FROM os WHERE id = ?', [osId]);
    if (!os) throw new Error('OS não encontrada.');
    const { dados } = diferenca(semPropostas(depois, formulario, PROPOSTOS, antes, os), depois);
    const mudados = Object.keys(dados);
    if (mudados.length === 0) return;
    const emRevisao = await tx.getFirstAsync(
      "SELECT 1 FROM sync_queue WHERE entidade = 'os' AND entidade_id = ? AND falha_permanente = 1 LIMIT 1",
      [osId],
    );
    if (emRevisao)
      throw new Error(
        'Há uma alteração desta OS aguardando revisão em Alterações pendentes. Seu texto permanece nesta tela.',
      );
    if (mudados.some((chave) => !iguais(chave, os[chave], antes[chave]) && !iguais(chave, os[chave], dados[chave])))
      throw new Error(
        'Esta OS mudou no aparelho enquanto você editava. Preserve seu texto e reabra os dados antes de salvar.',
      );
    await enqueueSync(tx, 'os', osId, 'update', {
      id: os.server_id ?? osId,
      ...dados,
      _os_base: Object.fromEntries(mudados.map((chave) => [chave, antes[chave] ?? null])),
    });
    await atualizar(tx, 'os', osId, { ...dados, _dirty: 1, atualizado_em: agoraISO() });
  });
}
