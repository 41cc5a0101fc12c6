import type { Banco } from '@/core/db/banco';
import { enqueueSync } from '@/core/db/fila';
import { inserir } from '@/core/db/linhas';
import { type Cabecalho, componentesDoKit, criarKit, type Kit } from '@/features/catalogo/kits/kits';
import { calcularPrecosKit, qtdComponente } from '@/features/catalogo/kits/precos';
import { Recusa, seguirId } from '../estado/orcamento';
import { numero } from '../textos';
import { type Item, novoItem } from './item';

/** The lines that a kit adds to a quote, all in the kit's own section, at its prices of today. */
export async function itensDoKit(bd: Banco, kit: Kit): Promise<Item[]> {
  const componentes = await componentesDoKit(bd, kit.id);
  if (componentes.length === 0) throw new Recusa('Kit vazio', `O kit "${kit.nome}" não possui itens.`);
  const { unitarios } = calcularPrecosKit(kit, componentes);
  return componentes.map((componente, i) =>
    novoItem(kit.tipo === 'produto' ? 'produto' : 'servico', {
      catalogo_id: componente.catalogo_id,
      descricao: componente.descricao,
      unidade: componente.unidade,
      quantidade: String(qtdComponente(componente)),
      preco_unit: String(unitarios[i] ?? 0),
    }),
  );
}

type NovoKit = Cabecalho & { fixarPrecos: boolean };

/** Makes a kit of these lines. Unless their prices are fixed, it follows the catalogue's. */
export const saveKit = (bd: Banco, kit: NovoKit, itens: readonly Item[], empresaId: number) =>
  bd.transacao(async (tx) => {
    if (!kit.nome.trim()) throw new Recusa('Informe o nome do kit');
    const kitId = await criarKit(tx, kit, empresaId);
    for (const item of itens) {
      // A line that is not in the catalogue has no other price than its own.
      const fixo = kit.fixarPrecos || !item.catalogo_id;
      const componente = {
        catalogo_id: await seguirId(tx, 'catalogo', item.catalogo_id),
        descricao: item.descricao,
        quantidade: qtdComponente({ quantidade: numero(item.quantidade) }),
        preco_unit: fixo ? numero(item.preco_unit) : null,
        modo_preco: fixo ? 'customizado' : 'catalogo',
        unidade: item.unidade,
      };
      const id = await inserir(tx, 'kit_itens', { ...componente, kit_id: kitId, tipo: kit.tipo, _dirty: 1 });
      await enqueueSync(tx, 'kit_itens', id, 'create', { kit_local_id: kitId, ...componente });
    }
  });
