import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { mesmoValor, soAlterados } from '@/core/db/diferencas';
import { enqueueSync, resolveServerId } from '@/core/db/fila';
import { atualizar } from '@/core/db/linhas';
import { empresaGuardada } from '@/core/sync/chegada/empresa';
import { idAtualDaCategoria, listarSecoes } from '../categorias/categorias';
import { baseDaEdicao, type DadosDoItem, valoresDoItem } from '../formulario';
import { type Autor, buscarItem, payloadValoresCatalogo } from '../itens';
import {
  type Especificacao,
  especificacoesDoItem,
  salvarSecoesCatalogo,
  salvarSpecsCatalogo,
  secoesDoItem,
} from './partes';

// A pull may land while the editor is open. So a save lays only the user's own changes over what is stored by then.

/** Where the company's site shows its products, if it has a site. */
async function enderecoDosProdutos(bd: Banco): Promise<string | null> {
  const { site_base, site_slug } = await empresaGuardada(bd);
  return site_base && site_slug ? `${site_base}/s/${site_slug}/produto/` : null;
}

/** All that the editor starts from; null when the item is gone. A list that cannot be read starts empty. */
export async function abrirItem(bd: Banco, id: number) {
  const item = await buscarItem(bd, id);
  if (!item) return null;
  const [specs, secoes, todasAsSecoes, site] = await Promise.all([
    especificacoesDoItem(bd, id).catch(() => []),
    secoesDoItem(bd, id).catch((): number[] => []),
    listarSecoes(bd).catch(() => []),
    enderecoDosProdutos(bd).catch(() => null),
  ]);
  return { item, specs, secoes, todasAsSecoes, site };
}

export type ItemAberto = NonNullable<Awaited<ReturnType<typeof abrirItem>>>;
export type Edicao = { dados: DadosDoItem; specs: readonly Especificacao[]; secoes: readonly number[] };

async function salvarSpecs(tx: Banco, { item, specs: antes }: ItemAberto, { specs }: Edicao, empresaId: number) {
  const conteudo = (lista: readonly Especificacao[]) =>
    JSON.stringify(lista.flatMap(({ id, chave, valor }) => (chave.trim() ? [[id, chave.trim(), valor.trim()]] : [])));
  // Sent again untouched, they would undo what a colleague has changed in them.
  if (conteudo(specs) === conteudo(antes)) return;
  const atuais = await especificacoesDoItem(tx, item.id);
  const minhas = specs.flatMap((spec) => {
    const original = antes.find(({ id }) => id === spec.id);
    const atual = atuais.find(({ id }) => id === spec.id);
    if (!original) return [spec];
    if (!atual) return conteudo([spec]) === conteudo([original]) ? [] : [spec];
    const valendo = (campo: 'chave' | 'valor') => (spec[campo] === original[campo] ? atual[campo] : spec[campo]);
    return [{ id: spec.id, chave: valendo('chave'), valor: valendo('valor') }];
  });
  const chegaram = atuais.filter((atual) => !antes.some(({ id }) => id === atual.id));
  await salvarSpecsCatalogo(tx, item.id, [...minhas, ...chegaram], empresaId);
}

async function salvarSecoes(tx: Banco, { item, secoes: antes }: ItemAberto, { secoes }: Edicao, empresaId: number) {
  const valendo = new Set(await secoesDoItem(tx, item.id));
  for (const id of antes) if (!secoes.includes(id)) valendo.delete(await idAtualDaCategoria(tx, id));
  for (const id of secoes) if (!antes.includes(id)) valendo.add(await idAtualDaCategoria(tx, id));
  await salvarSecoesCatalogo(tx, item.id, [...valendo], empresaId);
}

const PRECOS = ['preco', 'custo', 'markup_percent'];

export const salvarItem = (bd: Banco, aberto: ItemAberto, edicao: Edicao, { empresaId, podeVerValores }: Autor) =>
  bd.transacao(async (tx) => {
    const { item } = aberto;
    const base: Record<string, unknown> = baseDaEdicao(item);
    const valores = payloadValoresCatalogo(valoresDoItem(edicao.dados), podeVerValores);
    const meus = Object.entries(valores).filter(([campo, valor]) => !mesmoValor(valor, base[campo]));
    await atualizar(tx, 'catalogo', item.id, { ...Object.fromEntries(meus), atualizado_em: agoraISO() });
    await salvarSpecs(tx, aberto, edicao, empresaId);
    await salvarSecoes(tx, aberto, edicao, empresaId);
    const alteracoes = soAlterados(valores, base, [PRECOS]);
    if (!alteracoes) return;
    await atualizar(tx, 'catalogo', item.id, { _dirty: 1 });
    await enqueueSync(tx, 'catalogo', item.id, 'update', { id: resolveServerId(item), ...alteracoes });
  });
