import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { soMudados } from '@/core/db/diferencas';
import { enqueueSync, novaSyncChave } from '@/core/db/fila';
import { atualizar, inserir, type Registro } from '@/core/db/linhas';
import { arredondar } from '@/core/numeros';

const VALORES = new Set(['preco', 'custo', 'markup_percent', 'preco_promocional', 'preco_fixo_total']);

/** People who may not see prices must not overwrite them either. */
export const payloadValoresCatalogo = (payload: Registro, podeVerValores: boolean): Registro =>
  podeVerValores ? payload : Object.fromEntries(Object.entries(payload).filter(([campo]) => !VALORES.has(campo)));

export type TipoDeMovimentacao = 'entrada' | 'saida' | 'ajuste';

const ESTOQUE_DEPOIS: Readonly<Record<TipoDeMovimentacao, (antes: number, quantidade: number) => number>> = {
  entrada: (antes, quantidade) => antes + quantidade,
  saida: (antes, quantidade) => antes - quantidade,
  ajuste: (_antes, quantidade) => quantidade,
};

/** Changes an item's stock, also below zero. The service gets the movement and works out the stock itself. */
export async function movimentarCatalogoLocal(
  bd: Banco,
  itemId: number,
  tipo: TipoDeMovimentacao,
  quantidade: number,
  motivo: string | null,
): Promise<void> {
  if (!Number.isFinite(quantidade) || (tipo !== 'ajuste' && quantidade <= 0)) throw new Error('Movimentação inválida.');
  await bd.transacao(async (tx) => {
    const item = await tx.getFirstAsync<{ controla_estoque: number | null; estoque_atual: number | null }>(
      'SELECT controla_estoque, estoque_atual FROM catalogo WHERE id = ? AND coalesce(_deleted, 0) = 0',
      [itemId],
    );
    if (!item || item.controla_estoque === 0) throw new Error('Item não disponível para estoque.');
    const antes = item.estoque_atual ?? 0;
    // 0.3 less 0.1 is not quite 0.2, and would not be enough for a job that needs 0.2.
    const depois = arredondar(ESTOQUE_DEPOIS[tipo](antes, quantidade), 6);
    const agora = agoraISO();
    await atualizar(tx, 'catalogo', itemId, { estoque_atual: depois, atualizado_em: agora, _dirty: 1 });
    const movimentacao = { catalogo_id: itemId, tipo, motivo, sync_chave: novaSyncChave('catalogo') };
    const id = await inserir(tx, 'catalogo_movimentacoes', {
      ...movimentacao,
      quantidade: Math.abs(quantidade),
      estoque_antes: antes,
      estoque_depois: depois,
      criado_em: agora,
      _dirty: 1,
    });
    await enqueueSync(tx, 'catalogo_movimentacoes', id, 'create', { ...movimentacao, quantidade });
  });
}

/** Marks rows of an item as deleted and queues that. */
async function remover(tx: Banco, tabela: string, itemId: number, ids: readonly number[]): Promise<void> {
  for (const id of ids) {
    await atualizar(tx, tabela, id, { _deleted: 1, _dirty: 1 });
    await enqueueSync(tx, tabela, id, 'delete', { catalogo_id: itemId });
  }
}

type Especificacao = { id?: number; chave: string; valor?: string | null };

/**
 * Makes these the item's specifications, in this order. Those without a name are left out. One that stays as it is is not
 * sent: it would undo what a colleague has changed in it. So each also keeps its place's number while these still rise.
 */
export async function salvarSpecsCatalogo(
  bd: Banco,
  itemId: number,
  specs: readonly Especificacao[],
  empresaId: number,
): Promise<void> {
  await bd.transacao(async (tx) => {
    const atuais = await tx.getAllAsync<Registro & { id: number }>(
      'SELECT id, catalogo_id, chave, valor, ordem FROM catalogo_specs WHERE catalogo_id = ? AND coalesce(_deleted, 0) = 0',
      [itemId],
    );
    const sobram = new Map(atuais.map((spec) => [spec.id, spec]));
    let ordem = -1;
    for (const { id = 0, chave, valor } of specs.filter((spec) => spec.chave.trim())) {
      const antes = sobram.get(id);
      ordem = Math.max(ordem + 1, Number(antes?.ordem ?? 0));
      const spec = { catalogo_id: itemId, chave: chave.trim(), valor: valor?.trim() ?? '', ordem };
      if (antes) {
        sobram.delete(id);
        if (Object.keys(soMudados('catalogo_specs', spec, antes)).length === 0) continue;
        await atualizar(tx, 'catalogo_specs', id, { ...spec, _dirty: 1 });
        await enqueueSync(tx, 'catalogo_specs', id, 'update', spec);
      } else {
        const nova = await inserir(tx, 'catalogo_specs', { ...spec, empresa_id: empresaId, _dirty: 1 });
        await enqueueSync(tx, 'catalogo_specs', nova, 'create', { ...spec, sync_chave: novaSyncChave('catalogo') });
      }
    }
    await remover(tx, 'catalogo_specs', itemId, [...sobram.keys()]);
  });
}

/** Puts the item into these sections of the catalogue and takes it out of all others. */
export async function salvarSecoesCatalogo(
  bd: Banco,
  itemId: number,
  secoes: readonly number[],
  empresaId: number,
): Promise<void> {
  await bd.transacao(async (tx) => {
    const atuais = await tx.getAllAsync<{ id: number; categoria_id: number }>(
      'SELECT id, categoria_id FROM catalogo_item_categoria WHERE catalogo_id = ? AND coalesce(_deleted, 0) = 0',
      [itemId],
    );
    const presentes = new Set(atuais.map(({ categoria_id }) => categoria_id));
    for (const secao of new Set(secoes)) {
      if (presentes.has(secao)) continue;
      const vinculo = { catalogo_id: itemId, categoria_id: secao };
      const id = await inserir(tx, 'catalogo_item_categoria', { ...vinculo, empresa_id: empresaId, _dirty: 1 });
      await enqueueSync(tx, 'catalogo_item_categoria', id, 'create', { ...vinculo, categoria_server_id: secao });
    }
    const sobram = atuais.filter(({ categoria_id }) => !secoes.includes(categoria_id));
    await remover(
      tx,
      'catalogo_item_categoria',
      itemId,
      sobram.map(({ id }) => id),
    );
  });
}
