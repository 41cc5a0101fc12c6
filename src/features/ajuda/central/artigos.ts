/*
 * Talks to the help endpoints: the full listing, a single article and the vote on it.
 */
import { api } from '@/core/session/api';
import type { Artigo, ArtigoDaLista, Colecao } from '../formatos';

type Lista = { artigos: ArtigoDaLista[]; colecoes: Colecao[]; mais_lidos: Pick<Artigo, 'id' | 'slug' | 'titulo'>[] };

/**
 * A null body or an absent list becomes an empty array, so screens can map the result at once; a
 * failed request still rejects.
 */
export async function buscarAjuda(): Promise<Lista> {
  const {
    artigos = [],
    colecoes = [],
    mais_lidos = [],
  } = (await api.get<Partial<Lista> | null>('/ajuda-artigos')).data || {};
  return { artigos, colecoes, mais_lidos };
}

/**
 * Encoding keeps a slug with a slash or a space inside one path segment.
 */
const caminhoDe = (slug = '') => `/ajuda-artigos/${encodeURIComponent(slug)}`;

export async function buscarArtigo(slug: string | undefined) {
  const { artigo, relacionados } = (await api.get<{ artigo?: Artigo; relacionados?: ArtigoDaLista[] }>(caminhoDe(slug)))
    .data;
  // The article is left out of its own related list, and may itself be undefined.
  return { artigo, relacionados: (relacionados ?? []).filter((outro) => outro.slug !== artigo?.slug) };
}

/** A vote that is lost is not worth a message. */
export const votar = (slug: string, voto: string) =>
  void api.post(`${caminhoDe(slug)}/voto`, { voto }).catch(() => undefined);
