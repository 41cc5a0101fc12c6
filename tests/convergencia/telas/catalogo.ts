import { soAlterados } from '@/core/db/diferencas';
import { enqueueSync } from '@/core/db/fila';
import { atualizar } from '@/core/db/linhas';
import { movimentarCatalogoLocal, salvarSpecsCatalogo } from '@/sync-rules/catalogo';
import { type Cena, criar, escolher, excluir, vivo } from './cena';

export const catalogo = {
  novoItem: (c: Cena) =>
    criar(c, 'catalogo', { descricao: c.digitar(), tipo: 'produto', preco: 10, estoque_atual: 5, ativo: 1 }),
  async editarItem(c: Cena) {
    const item = await escolher(c, 'catalogo');
    if (!item) return;
    const campo = ['marca', 'detalhes'][c.b % 2] as string;
    c.esquecer(item[campo]);
    const novos = { [campo]: c.digitar() };
    await c.bd.transacao(async (tx) => {
      await atualizar(tx, 'catalogo', item.id, { ...novos, _dirty: 1 });
      await enqueueSync(tx, 'catalogo', item.id, 'update', soAlterados(novos, item) ?? {});
    });
  },
  async movimentarEstoque(c: Cena) {
    const item = await escolher(c, 'catalogo');
    if (item) await movimentarCatalogoLocal(c.bd, item.id, c.b % 2 ? 'entrada' : 'saida', 1 + (c.b % 3), null);
  },
  async especificarItem(c: Cena) {
    const item = await escolher(c, 'catalogo');
    if (!item) return;
    const specs = await c.bd.getAllAsync<{ id: number; chave: string; valor: string }>(
      `SELECT id, chave, valor FROM catalogo_specs WHERE catalogo_id = ? AND ${vivo} ORDER BY id`,
      [item.id],
    );
    const [trocada] = specs.splice(c.b % 3, c.b % 2);
    c.esquecer(trocada?.valor);
    const novas = c.b % 7 === 1 ? [] : [{ chave: 'Cor', valor: c.digitar(item.descricao) }];
    await salvarSpecsCatalogo(c.bd, item.id, [...specs, ...novas], 1);
  },
  excluirItem: (c: Cena) => excluir(c, 'catalogo'),
};
