import { api, exigirLista } from '@/core/session/api';
import { TAG_SUGESTOES } from '../constantes';
import type { Post } from '../post/post';

export const ABAS = [
  { key: 'principal', label: 'Principal' },
  { key: 'seguindo', label: 'Seguindo' },
] as const;

export const FILTROS = [
  { key: 'tudo', label: 'Tudo' },
  { key: 'fotos', label: 'Mídias' },
  { key: 'dicas', label: 'Dicas' },
  { key: 'perguntas', label: 'Enquetes' },
] as const;

/** Which posts the feed shows. */
export type Recorte = {
  aba: (typeof ABAS)[number]['key'];
  filtro: (typeof FILTROS)[number]['key'];
  /** As it was chosen: with "#" from a chip, without it from the search. */
  tag?: string;
  salvos: boolean;
};

type Cursor = string | number;

export async function buscarFeed({ aba, filtro, tag, salvos }: Recorte, cursor?: Cursor) {
  const params = { aba, filtro, tag, favoritos: salvos ? '1' : undefined, cursor };
  const { data } = await api.get<{ posts?: Post[]; next_cursor?: Cursor | null; has_more?: boolean }>('/feed', {
    params,
  });
  return { itens: exigirLista(data.posts), proxima: data.has_more ? data.next_cursor : null };
}

export const buscarEmAlta = async () =>
  ((await api.get<{ tags?: { tag: string }[] }>('/rede/em-alta')).data.tags ?? []).map(({ tag }) => `#${tag}`);

/** Letter case aside. A tag from the search has no "#" and equals no chip. */
export const mesmaTag = (uma: string, outra: string | undefined) => uma.toLowerCase() === outra?.toLowerCase();

/** The trending tags, then the suggested ones, each once. */
export const tagsDoFeed = (emAlta: string[]) =>
  [...emAlta, ...TAG_SUGESTOES]
    .filter((tag, i, todas) => todas.findIndex((outra) => mesmaTag(outra, tag)) === i)
    .slice(0, 16);

export function tituloDoFeed({ tag, salvos }: Recorte) {
  if (tag) return `#${tag.replace(/^#/, '')}`;
  return salvos ? 'Salvos' : 'Rede';
}
