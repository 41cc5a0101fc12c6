import { publico } from '@/core/session/publico';
import { idade } from '../idade';

export type AutorPublico = {
  nome: string;
  foto_url?: string | null;
  cargo?: string | null;
  empresa?: string | null;
  cidade?: string | null;
  uf?: string | null;
};

export type PostPublico = {
  id: number | string;
  autor: AutorPublico;
  criado_em: string;
  corpo?: string | null;
  midias: { tipo: string; url: string }[];
  poll?: { opcoes: { texto: string; percentual: number }[] } | null;
  youtube_id?: string | null;
  tags: string[];
  reacoes: number;
  comentarios: number;
};

export type Cursor = string | number;

/** One page of what everybody may read; it needs no account and sends no token. */
export async function buscarPostsPublicos(antes?: Cursor, tag?: string) {
  const { data } = await publico.get<{ posts?: PostPublico[]; proximo?: Cursor | null }>('/api/publico/rede/posts', {
    params: { antes, tag },
    timeout: 12_000,
  });
  return { posts: data.posts ?? [], proximo: data.proximo ?? null };
}

export function linhaAutor({ cargo, empresa, cidade, uf }: AutorPublico) {
  const lugar = [cidade, uf].filter(Boolean).join('/');
  return [cargo, empresa, lugar].filter((parte) => parte?.trim()).join(' · ');
}

export const tempoCurto = (momento: string, agora = Date.now()) => idade(momento, 'publica', agora);
