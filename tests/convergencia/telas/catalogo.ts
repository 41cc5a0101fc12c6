import {
  abrirCategoria,
  adicionarCategoria,
  moverCategoria,
  removerCategoria,
  salvarAreas,
  salvarCategoria,
} from '@/features/catalogo/categorias/categorias';
import { movimentarCatalogoLocal } from '@/features/catalogo/estoque/estoque';
import { abrirFormulario, ITEM_NOVO } from '@/features/catalogo/formulario';
import { abrirItem, salvarItem } from '@/features/catalogo/item/edicao';
import { arquivarItem, ativarItem, criarItem, duplicarItemCatalogo } from '@/features/catalogo/itens';
import {
  adicionarItem,
  alterarItem,
  type CabecalhoComPrecos,
  criarKit,
  duplicarKit,
  excluirKit,
  removerItem,
  salvarCabecalho,
} from '@/features/catalogo/kits/kits';
import { type Cena, escolher, textosDe } from './cena';

const AUTOR = { empresaId: 1, podeVerValores: true };

async function abrir(c: Cena) {
  const item = await escolher(c, 'catalogo');
  const aberto = item && (await abrirItem(c.bd, item.id));
  await c.demorar();
  return aberto;
}

export const catalogo = {
  novoItem: (c: Cena) =>
    criarItem(c.bd, { ...ITEM_NOVO, descricao: c.digitar(), preco: '10', estoque_atual: '5' }, AUTOR),
  async editarItem(c: Cena) {
    const aberto = await abrir(c);
    if (!aberto) return;
    const campo = c.b % 2 ? 'detalhes' : 'marca';
    c.esquecer(aberto.item[campo]);
    await salvarItem(
      c.bd,
      aberto,
      { ...aberto, dados: { ...abrirFormulario(aberto.item), [campo]: c.digitar() } },
      AUTOR,
    );
  },
  async movimentarEstoque(c: Cena) {
    const item = await escolher(c, 'catalogo');
    if (item) await movimentarCatalogoLocal(c.bd, item.id, c.b % 2 ? 'entrada' : 'saida', 1 + (c.b % 3), null);
  },
  async especificarItem(c: Cena) {
    const aberto = await abrir(c);
    if (!aberto) return;
    const ficam = [...aberto.specs];
    const [trocada] = ficam.splice(c.b % 3, c.b % 2);
    c.esquecer(trocada?.valor);
    const novas = c.b % 7 === 1 ? [] : [{ chave: 'Cor', valor: c.digitar(aberto.item.descricao) }];
    await salvarItem(
      c.bd,
      aberto,
      { ...aberto, dados: abrirFormulario(aberto.item), specs: [...ficam, ...novas] },
      AUTOR,
    );
  },
  async mudarSecoesDoItem(c: Cena) {
    const secao = await escolher({ ...c, a: c.b }, 'catalogo_categorias');
    const aberto = await abrir(c);
    if (!aberto || !secao) return;
    const outras = aberto.secoes.filter((id) => id !== secao.id);
    const secoes = outras.length < aberto.secoes.length ? outras : [...outras, secao.id];
    await salvarItem(c.bd, aberto, { ...aberto, dados: abrirFormulario(aberto.item), secoes }, AUTOR);
  },
  async ativarOuDuplicarItem(c: Cena) {
    const item = await escolher(c, 'catalogo');
    if (!item) return;
    if (c.b % 2) return ativarItem(c.bd, item.id, !item.ativo);
    c.repetir(item.descricao, ...(await textosDe(c, 'catalogo_id', item.id, 'catalogo_specs')));
    await duplicarItemCatalogo(c.bd, item.id, 1);
  },
  async excluirItem(c: Cena) {
    const item = await escolher(c, 'catalogo');
    if (!item) return;
    c.esquecer(...Object.values(item));
    await arquivarItem(c.bd, item.id);
  },

  novoKit: (c: Cena) => criarKit(c.bd, { nome: c.digitar(), descricao: '', tipo: 'servico' }, 1),
  async editarKit(c: Cena) {
    const kit = await escolher(c, 'kits', 'true');
    if (!kit) return;
    c.esquecer(kit.descricao);
    const aoAbrir = { ...(kit as unknown as CabecalhoComPrecos), descricao: String(kit.descricao ?? '') };
    const markup_percent = c.b % 2 ? c.b : null;
    await c.demorar();
    await salvarCabecalho(
      c.bd,
      kit.id,
      { ...aoAbrir, descricao: c.digitar(), tipo: 'produto', markup_percent },
      aoAbrir,
    );
  },
  async comporKit(c: Cena) {
    const kit = await escolher(c, 'kits', 'true');
    const item = await escolher(c, 'catalogo');
    if (!kit || !item) return;
    await adicionarItem(
      c.bd,
      kit.id,
      { id: item.id, descricao: c.digitar(kit.nome), preco: 10, unidade: null, tipo: 'produto' },
      true,
    );
  },
  async mudarComponente(c: Cena) {
    const componente = await escolher(c, 'kit_itens', 'true');
    if (!componente) return;
    if (c.b % 3) return alterarItem(c.bd, componente.id, { quantidade: 1 + c.b });
    c.esquecer(componente.descricao);
    await removerItem(c.bd, componente.id);
  },
  async duplicarKit(c: Cena) {
    const kit = await escolher(c, 'kits', 'true');
    if (!kit) return;
    c.repetir(kit.nome, ...(await textosDe(c, 'kit_id', kit.id, 'kit_itens')));
    await duplicarKit(c.bd, kit.id, 1);
  },
  async excluirKit(c: Cena) {
    const kit = await escolher(c, 'kits', 'true');
    if (!kit) return;
    c.esquecer(kit.nome, kit.descricao, ...(await textosDe(c, 'kit_id', kit.id, 'kit_itens')));
    await excluirKit(c.bd, kit.id);
  },

  async novaCategoria(c: Cena) {
    const pai = c.b % 2 ? await escolher(c, 'catalogo_categorias') : undefined;
    await adicionarCategoria(c.bd, c.digitar(), pai?.id ?? null);
  },
  escolherArea: ({ bd, b }: Cena) => salvarAreas(bd, [b % 2 ? 'CFTV' : 'Alarme']),
  async editarCategoria(c: Cena) {
    const categoria = await escolher(c, 'catalogo_categorias');
    const aberta = categoria && (await abrirCategoria(c.bd, categoria.id));
    if (!aberta) return;
    if (c.b % 3 === 0) return moverCategoria(c.bd, categoria.id, -1);
    c.esquecer(aberta.dados.descricao);
    await salvarCategoria(c.bd, categoria.id, { ...aberta.dados, descricao: c.digitar() }, aberta.dados);
  },
  async excluirCategoria(c: Cena) {
    const categoria = await escolher(c, 'catalogo_categorias');
    if (!categoria) return;
    c.esquecer(...Object.values(categoria));
    await removerCategoria(c.bd, categoria.id);
  },
};
