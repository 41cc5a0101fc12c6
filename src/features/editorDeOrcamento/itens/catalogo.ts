// What the editor takes from the catalogue, and what a line's sheet gives back to it.
import { agoraISO } from '@/core/datas';
import type { Banco } from '@/core/db/banco';
import { soAlterados } from '@/core/db/diferencas';
import { enqueueSync, resolveServerId, scheduleAutoPush } from '@/core/db/fila';
import { atualizar, inserir, type Registro } from '@/core/db/linhas';
import { comVirgula, numOuNull } from '@/core/numeros';
import { enviarArquivos } from '@/core/session/enviarArquivos';
import {
  type Autor,
  guardarCapa,
  type Item as ItemDoCatalogo,
  inserirItem,
  payloadValoresCatalogo,
} from '@/features/catalogo/itens';
import { ouNulo, type TipoDeItem } from '@/features/catalogo/regras';
import { seguir } from '../estado/orcamento';
import { numero } from '../textos';
import { type DoCatalogo, type Item, secaoDe } from './item';

export type Listado = DoCatalogo & { tipo: string; imagem_url: string | null };

export const listarCatalogo = (bd: Banco, tipo: TipoDeItem) =>
  bd.getAllAsync<Listado>(
    `SELECT id, coalesce(descricao, '') AS descricao, preco, unidade, tipo, imagem_url FROM catalogo
      WHERE tipo = ? AND ativo = 1 ORDER BY descricao`,
    [tipo],
  );

/** What the catalogue's items cost. An item whose cost nobody typed holds 0: it says nothing about a margin. */
export async function lerCustos(bd: Banco, ids: readonly number[]) {
  const linhas = await bd.getAllAsync<{ id: number; custo: number }>(
    'SELECT id, custo FROM catalogo WHERE custo > 0 AND id IN (SELECT value FROM json_each(?))',
    [JSON.stringify(ids)],
  );
  return new Map(linhas.map(({ id, custo }) => [id, custo]));
}

const noCatalogo = (bd: Banco, id: number) => seguir<ItemDoCatalogo>(bd, 'catalogo', { id });

/** What a line's sheet starts from. Without its catalogue item at hand, it writes nothing back unless asked to. */
export async function abrirFicha(bd: Banco, item: Item) {
  const origem = item.catalogo_id ? await noCatalogo(bd, item.catalogo_id).catch(() => null) : null;
  return {
    descricao: item.descricao,
    detalhes: item.detalhes || (origem?.detalhes ?? ''),
    unidade: item.unidade || 'un',
    quantidade: item.quantidade,
    preco_unit: item.preco_unit,
    custo: String(origem?.custo || ''),
    margem: comVirgula(origem?.markup_percent || null),
    codigo: origem?.codigo ?? '',
    marca: origem?.marca ?? '',
    fornecedor: origem?.fornecedor ?? '',
    garantia: origem?.garantia_texto ?? '',
    categoria: origem?.categoria ?? '',
    foto: null as string | null,
    salvarNoCatalogo: origem !== null,
    serverId: origem?.server_id ?? null,
  };
}

export type Ficha = Awaited<ReturnType<typeof abrirFicha>>;

function registroDe(item: Item, ficha: Ficha): Registro {
  const tipo = secaoDe(item);
  const deProduto = (texto: string) => (tipo === 'produto' ? ouNulo(texto) : null);
  return {
    codigo: deProduto(ficha.codigo),
    descricao: ficha.descricao.trim(),
    detalhes: ouNulo(ficha.detalhes),
    marca: deProduto(ficha.marca),
    fornecedor: deProduto(ficha.fornecedor),
    garantia_texto: deProduto(ficha.garantia),
    unidade: ficha.unidade,
    preco: numero(ficha.preco_unit),
    custo: numOuNull(ficha.custo) ?? 0,
    markup_percent: numOuNull(ficha.margem) ?? 0,
    categoria: ouNulo(ficha.categoria),
    tipo,
    ativo: 1,
  };
}

export type Edicao = { item: Item; inicial: Ficha; ficha: Ficha };

/**
 * Makes the line a catalogue item, or gives its own (or the `existente` one) what the user changed in the sheet, and
 * nothing else: the line's price may be a promotion's, or hidden from this user. Gives the item's id.
 */
export const gravarNoCatalogo = (
  bd: Banco,
  { item, inicial, ficha }: Edicao,
  autor: Autor,
  existente?: number | null,
) =>
  bd.transacao(async (tx) => {
    const registro = payloadValoresCatalogo(registroDe(item, ficha), autor.podeVerValores);
    const id = existente ?? item.catalogo_id;
    if (!id) return inserirItem(tx, registro, autor);
    const atual = await noCatalogo(tx, id);
    if (!atual) throw new Error('Item não encontrado.');
    const antes = registroDe(item, inicial);
    const intocaveis = existente ? ['descricao', 'detalhes'] : [];
    const meus = Object.fromEntries(
      Object.entries(registro).filter(([campo, valor]) => valor !== antes[campo] && !intocaveis.includes(campo)),
    );
    const alteracoes = soAlterados(meus, atual);
    if (alteracoes) {
      await atualizar(tx, 'catalogo', atual.id, { ...meus, atualizado_em: agoraISO(), _dirty: 1 });
      await enqueueSync(tx, 'catalogo', atual.id, 'update', { id: resolveServerId(atual), ...alteracoes });
    }
    return atual.id;
  });

/** A photo that cannot go now waits for the push. */
export async function enviarFotoDoProduto(bd: Banco, id: number, uri: string): Promise<void> {
  const serverId = (await noCatalogo(bd, id))?.server_id;
  const foto = { campo: 'foto', uri, nome: 'foto.jpg', tipo: 'image/jpeg' };
  const resposta = serverId
    ? await enviarArquivos<{ foto_url: string }>(`/catalogo/${serverId}/foto`, foto).catch(() => null)
    : null;
  if (resposta) return guardarCapa(bd, id, resposta.foto_url);
  await inserir(bd, 'catalogo_fotos_pendentes', { catalogo_id: id, uri, criado_em: agoraISO() });
  scheduleAutoPush();
}
