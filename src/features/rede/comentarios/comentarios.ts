/*
 * Holds the shape of a conversation and the requests that read and change it. A post and its
 * comments are fetched together, and later changes are applied locally: comentar returns the
 * stored comment, which comNovo then puts into a new Conversa without touching the old one. The
 * post's total rises by one for a reply as well.
 */
import { api } from '@/core/session/api';
import type { Autor, Post } from '../post/post';

export type Comentario = Autor & {
  id: number;
  corpo: string;
  criado_em: string;
  editado?: boolean;
  meu?: boolean;
  /** A reply has none of its own. */
  replies?: Comentario[];
};

export type Conversa = { post: Post; comentarios: Comentario[] };

export async function buscarConversa(postId: number): Promise<Conversa> {
  const [{ data: doPost }, { data: lista }] = await Promise.all([
    api.get<{ post: Post }>(`/feed/${postId}`),
    api.get<{ comentarios?: Comentario[] }>(`/feed/${postId}/comentarios`),
  ]);
  // A missing comment list counts as empty, but the post has no such fallback.
  return { post: doPost.post, comentarios: lista.comentarios ?? [] };
}

/**
 * parent_id is null for a top-level comment, otherwise the id of the comment being answered.
 */
export const comentar = async (postId: number, corpo: string, parent_id: number | null) =>
  (await api.post<{ comentario: Comentario }>(`/feed/${postId}/comentarios`, { corpo, parent_id })).data.comentario;

export const editarComentario = (id: number, corpo: string) => api.put(`/feed/comentarios/${id}`, { corpo });
export const excluirComentario = (id: number) => api.delete(`/feed/comentarios/${id}`);
export const denunciarComentario = (id: number) =>
  api.post(`/feed/comentarios/${id}/denunciar`, { motivo: 'Conteúdo inapropriado' });

/** With a new comment at the end of the list, or of the replies to `pai`. */
export const comNovo = ({ post, comentarios }: Conversa, novo: Comentario, pai: number | null): Conversa => ({
  post: { ...post, total_comentarios: post.total_comentarios + 1 },
  comentarios:
    pai === null
      ? [...comentarios, novo]
      : comentarios.map((outro) =>
          outro.id === pai ? { ...outro, replies: [...(outro.replies ?? []), novo] } : outro,
        ),
});
