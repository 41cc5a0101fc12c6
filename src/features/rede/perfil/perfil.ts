/*
 * Describes the profile data and holds the requests that read or change it. Most readers unwrap
 * the response and put an empty value in place of a missing one, so screens can list or count
 * without checking. visitarPerfil joins four of these reads into the single object that a member's
 * screen works on. Errors are not caught here: they reach the caller, whose action or query deals
 * with them.
 */
import { api } from '@/core/session/api';
import { enviarArquivos } from '@/core/session/enviarArquivos';
import type { Relacao } from '../pessoas/pessoas';
import type { Post } from '../post/post';

/**
 * The kind is an open string, not limited to the list below, so tipoDeLink must be ready for
 * others.
 */
export type LinkSocial = { tipo: string; url: string };

/**
 * The order here is also the order in which the editor offers the missing kinds.
 */
export const TIPOS_DE_LINK = [
  { tipo: 'instagram', label: 'Instagram', icone: 'instagram' },
  { tipo: 'facebook', label: 'Facebook', icone: 'facebook' },
  { tipo: 'tiktok', label: 'TikTok', icone: 'music-note' },
  { tipo: 'youtube', label: 'YouTube', icone: 'youtube' },
  { tipo: 'site', label: 'Site próprio', icone: 'web' },
] as const;

/**
 * An unknown kind gets an entry made on the spot, with its own name as label and a chain icon, so
 * callers need no check for a missing result.
 */
export const tipoDeLink = (tipo: string) =>
  TIPOS_DE_LINK.find((outro) => outro.tipo === tipo) ?? ({ tipo, label: tipo, icone: 'link-variant' } as const);

export type Perfil = {
  nome: string;
  selo?: string | null;
  /**
   * Decides between the editor's link and the report menu. Absent counts as not one's own.
   */
  sou_eu?: boolean;
  foto_url?: string | null;
  capa_url?: string | null;
  /**
   * An id from CAPAS. When it is absent, the edit form starts from 'ciano', which is also the
   * palette drawn by default.
   */
  capa_cor?: string | null;
  cargo?: string | null;
  empresa_nome?: string | null;
  empresa_slug?: string | null;
  cidade?: string | null;
  estado?: string | null;
  /** Only when the member shows it. */
  telefone?: string | null;
  desde?: string | null;
  bio?: string | null;
  especialidades?: string[];
  total_posts: number;
  seguindo?: number;
  links: LinkSocial[];
  /**
   * The edit form takes only false as private, so an absent value opens as visible.
   */
  perfil_publico?: boolean;
  /** The networks of the member's company. */
  sugestoes?: { links?: LinkSocial[] };
};

export const buscarPerfil = async (userId: number) =>
  (await api.get<{ perfil: Perfil }>(`/perfil-social/${userId}`)).data.perfil;

export type Visita = { perfil: Perfil; posts: Post[]; seguidores: number; relacao: Relacao };

/** All that a member's screen shows, or nothing. */
export async function visitarPerfil(userId: number): Promise<Visita> {
  // The four requests start together, and a single failure rejects the whole visit. Missing fields
  // inside a successful answer are milder: they become no posts, zero followers or the relation
  // 'nenhum'.
  const [perfil, posts, seguidores, relacao] = await Promise.all([
    buscarPerfil(userId),
    api.get<{ posts?: Post[] }>(`/perfil-social/${userId}/posts`).then(({ data }) => data.posts ?? []),
    api.get<{ total?: number }>(`/seguir/${userId}/seguidores`).then(({ data }) => data.total ?? 0),
    api.get<{ status?: Relacao }>(`/seguir/${userId}/status`).then(({ data }) => data.status ?? 'nenhum'),
  ]);
  return { perfil, posts, seguidores, relacao };
}

/**
 * Answers with the conversation's id, which the caller needs to reach the chat.
 */
export const abrirConversaCom = async (userId: number) =>
  (await api.post<{ conversa_id: number }>(`/chat/${userId}/abrir`)).data.conversa_id;

export const denunciarPerfil = (userId: number, motivo: string) =>
  api.post(`/rede/perfil/${userId}/denunciar`, { motivo });

/** One of the user's own posts or comments that reports have hidden. */
export type Oculto = { tipo: string; id: number; resumo?: string | null; revisao_pedida_em?: string | null };

export const buscarOcultos = async () => (await api.get<{ itens?: Oculto[] }>('/rede/meus-ocultos')).data.itens ?? [];
/**
 * Kind and id together form the path, so a post with id 7 goes to /rede/revisao/post/7.
 */
export const pedirRevisao = ({ tipo, id }: Oculto) => api.post(`/rede/revisao/${tipo}/${id}`);

/** A member's cover, or the company's. */
export type DonoDaCapa = '/perfil-social' | '/empresa-perfil-meu';

/**
 * The owner is itself the start of the path, so a member's cover goes to /perfil-social/capa. The
 * answer may lack an address, and the cover then shows its colours.
 */
export const enviarCapa = async (dono: DonoDaCapa, uri: string) =>
  (await enviarArquivos<{ capa_url?: string | null }>(`${dono}/capa`, { campo: 'capa', uri }, { timeout: 60_000 }))
    .capa_url;
export const apagarCapa = (dono: DonoDaCapa) => api.delete(`${dono}/capa`);
