/*
 * Fetches the people, tags and posts shown by search, and the suggestions and new followers shown
 * without one. Functions that need two sources ask both at once and fail as a whole if either
 * fails. Lists left out of a response become empty arrays.
 */
import { api } from '@/core/session/api';
import { buscarSugestoes, type Pessoa } from '../pessoas/pessoas';
import type { Post } from '../post/post';

export type Tag = { tag: string; total: number };

/**
 * rotulo is the text with accents and capitals, termo its plain lower-case counterpart, as in
 * "Elétrica" and "eletrica".
 */
export const AREAS = [
  { rotulo: 'CFTV', termo: 'cftv' },
  { rotulo: 'Alarmes', termo: 'alarme' },
  { rotulo: 'Controle de acesso', termo: 'acesso' },
  { rotulo: 'Automação', termo: 'automacao' },
  { rotulo: 'Elétrica', termo: 'eletrica' },
  { rotulo: 'Ar-condicionado', termo: 'ar' },
  { rotulo: 'Energia solar', termo: 'solar' },
] as const;

export type Area = (typeof AREAS)[number];

/** A trimmed text needs two characters besides a tag's sign. */
export const valeBuscar = (q: string) => q.replace(/^#/, '').length >= 2;

export async function buscarPessoasETags(q: string) {
  const { data } = await api.get<{ pessoas?: Pessoa[]; tags?: Tag[] }>('/rede/busca', { params: { q } });
  return { pessoas: data.pessoas ?? [], tags: data.tags ?? [] };
}

export async function buscarNaRede(q: string) {
  const [achados, feed] = await Promise.all([
    buscarPessoasETags(q),
    api.get<{ posts?: Post[] }>('/feed', { params: { q } }),
  ]);
  // The keys pessoas, tags and posts are what the tabs of RedeBuscaScreen index by.
  return { ...achados, posts: feed.data.posts ?? [] };
}

export async function buscarParaVoce() {
  const [pessoas, novos] = await Promise.all([
    buscarSugestoes(30),
    api.get<{ seguidores?: Pessoa[] }>('/rede/novos-seguidores'),
  ]);
  return { pessoas, novos: novos.data.seguidores ?? [] };
}
