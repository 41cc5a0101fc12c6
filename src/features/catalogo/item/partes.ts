import type { Banco } from '@/core/db/banco';
import { soMudados } from '@/core/db/diferencas';
import { enqueueSync, novaSyncChave } from '@/core/db/fila';
import { atualizar, inserir, type Registro } from '@/core/db/linhas';

// What an item has in rows of their own: its specifications, and its places in the catalogue's sections.

/** Marks rows of an item as deleted and queues that. */
async function remover(tx: Banco, tabela: string, itemId: number, ids: readonly number[]): Promise<void> {
  for (const id of ids) {
    await atualizar(tx, tabela, id, { _deleted: 1, _dirty: 1 });
    await enqueueSync(tx, tabela, id, 'delete', { catalogo_id: itemId });
  }
}

export type Especificacao = { id?: number; chave: string; valor: string };

export const especificacoesDoItem = (bd: Banco, itemId: number) =>
  bd.getAllAsync<Required<Especificacao> & { ordem: number }>(
    `SELECT id, chave, coalesce(valor, '') AS valor, ordem FROM catalogo_specs
     WHERE catalogo_id = ? AND coalesce(_deleted, 0) = 0 ORDER BY ordem, id`,
    [itemId],
  );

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
      const spec = { catalogo_id: itemId, chave: chave.trim(), valor: valor.trim(), ordem };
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

export async function secoesDoItem(bd: Banco, itemId: number): Promise<number[]> {
  const vinculos = await bd.getAllAsync<{ categoria_id: number }>(
    'SELECT categoria_id FROM catalogo_item_categoria WHERE catalogo_id = ? AND coalesce(_deleted, 0) = 0',
    [itemId],
  );
  return vinculos.map(({ categoria_id }) => categoria_id);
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
