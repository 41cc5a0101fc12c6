/*
 * Describes a post as the service sends it and wraps the requests that act on one. Voting,
 * reacting, bookmarking and editing return only the changed part, ready to be merged into the post
 * on screen. Failures are left to the caller, except in `registrarView`, which swallows them.
 */
import { api, SERVER_URL } from '@/core/session/api';
import { lerRecusa } from '@/core/session/recusa';
import type { Reacao } from '../constantes';

export type Autor = {
  user_id: number;
  user_nome: string;
  user_foto_url?: string | null;
  user_selo?: string | null;
  user_cargo?: string | null;
};

/**
 * The grid prefers `thumb` to `url`, and a `tipo` of "video" gets the play icon.
 */
export type Midia = { id: number; url: string; thumb?: string | null; tipo: string };

export type Enquete = {
  opcoes: { id: number; texto: string; percentual: number }[];
  total_votos: number;
  meu_voto?: number | null;
};

/**
 * One count for each reaction, with the user's own choice beside them.
 */
export type Reacoes = Record<Reacao, number> & { minha_reacao?: string | null };

export type Post = Autor & {
  id: number;
  empresa_nome?: string | null;
  empresa_slug?: string | null;
  empresa_estado?: string | null;
  criado_em: string;
  editado?: boolean;
  tipo: string;
  corpo?: string | null;
  tags?: string[];
  youtube_id?: string | null;
  youtube_views?: number | null;
  midias?: Midia[];
  poll?: Enquete | null;
  reacoes: Reacoes;
  /** Comments and replies together. */
  total_comentarios: number;
  meu_favorito?: boolean;
  meu_post?: boolean;
};

/** The same request sets, changes and withdraws a reaction. */
export const reagir = async (id: number, tipo: Reacao) =>
  (await api.post<Pick<Post, 'reacoes'>>(`/feed/${id}/reagir`, { tipo })).data.reacoes;

export const votar = async (id: number, opcao_id: number) =>
  (await api.post<Pick<Post, 'poll'>>(`/feed/${id}/poll/votar`, { opcao_id })).data.poll;

/**
 * No wanted value is sent; the answer tells which state now holds.
 */
export const favoritar = async (id: number) =>
  (await api.post<Pick<Post, 'meu_favorito'>>(`/feed/${id}/favoritar`)).data.meu_favorito;

/**
 * Spaces at both ends are cut before sending, so the text returned may differ from the one typed.
 */
export const editarPost = async (id: number, corpo: string) =>
  (await api.put<{ post?: Partial<Post> }>(`/feed/${id}`, { corpo: corpo.trim() })).data.post;

/**
 * The outer `corpo` is the body of the refusal, the inner one the field of that name. The first
 * message about the field wins, then the general `erro`, then the fixed sentence: `{ erros: {
 * corpo: [] }, erro: 'X' }` gives "X".
 */
export function falhaDaEdicao(erro: unknown) {
  const { corpo } = lerRecusa<{ erros?: { corpo?: string[] } }>(erro);
  return corpo?.erros?.corpo?.[0] ?? corpo?.erro ?? 'Não foi possível salvar agora.';
}

export const excluirPost = (id: number) => api.delete(`/feed/${id}`);
export const denunciarPost = (id: number, motivo: string) => api.post(`/feed/${id}/denunciar`, { motivo });

/** A view that is not counted harms nobody. */
export const registrarView = (id: number) => api.post(`/feed/${id}/youtube-view`).catch(() => undefined);

export const textoParaCompartilhar = ({ id, user_nome }: Post) =>
  `${user_nome} no BrovelaBook: ${SERVER_URL}/comunidade/post/${id}`;
