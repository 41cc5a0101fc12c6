/*
 * Decides which posts and comments a reader may see, and shapes posts for that reader. visiveis is
 * the common gate: it works on a table name and a report type, and the post and comment functions
 * build on it. comoPosts then joins each post with its author's card, the poll's result, the
 * reaction counts and the number of visible comments. It does not filter by visibility itself, so
 * callers pass it posts that have already been through postsVisiveis.
 */
import type { Armazem, Registro } from '@service/base/armazem';
import { lerEmpresa } from '@service/base/contas';
import { ErroDoServico } from '@service/base/http';
import { REACOES } from '@/features/rede/constantes';
import type { Autor, Midia, Post, Reacoes } from '@/features/rede/post/post';
import { afastadosDe, cartaoDe, linhas, type Membro, membros } from './membros';

/** A post as the service keeps it, with all that people did to it. */
export type PostGuardado = {
  id: number;
  autor_id: number;
  tipo: string;
  corpo: string | null;
  tags: string[];
  criado_em: string;
  editado?: boolean;
  youtube_id?: string | null;
  youtube_views?: number;
  midias: (Midia & { ordem: number })[];
  /** An option's id is its place, from 1. */
  opcoes?: string[];
  /** By user id. */
  votos: Record<number, number>;
  /**
   * One reaction for each user id, so a new one takes the place of the old.
   */
  reacoes: Record<number, string>;
  /**
   * Ids of the users who keep the post as a favourite.
   */
  favoritos: number[];
};

/** Of a table's rows, those that the reader may see: not hidden by reports, of an author who is there for them. */
export function visiveis(armazem: Armazem, eu: number, tabela: string, tipo: string): Registro[] {
  // Narrowed by tipo because alvo_id alone does not say which kind of row it means: a post and a
  // comment can share a number.
  const ocultos = new Set(linhas(armazem, 'ocultos', { tipo }).map(({ alvo_id }) => alvo_id));
  const afastados = afastadosDe(armazem, eu);
  // Built from the present members, so rows of an author who is no longer among them drop out too,
  // as do those of anybody in afastados.
  const autores = new Set<unknown>(membros(armazem).flatMap(({ id }) => (afastados.includes(id) ? [] : [id])));
  return linhas(armazem, tabela).filter(({ id, autor_id }) => autores.has(autor_id) && !ocultos.has(id));
}

/** Newest first. A visitor without an account is user 0. */
export const postsVisiveis = (armazem: Armazem, eu: number) =>
  (visiveis(armazem, eu, 'rede_posts', 'post') as PostGuardado[]).reverse();

export function postVisivel(armazem: Armazem, eu: number, id: unknown) {
  // An id that is not a number becomes NaN, which equals nothing, so it ends in the same 404 as a
  // post that is hidden or gone.
  const post = postsVisiveis(armazem, eu).find((outro) => outro.id === Number(id));
  if (!post) throw new ErroDoServico(404, 'Esta publicação não está mais disponível.');
  return post;
}

export function comentariosVisiveis(armazem: Armazem, eu: number) {
  const todos = visiveis(armazem, eu, 'rede_comentarios', 'comentario');
  // A reply whose parent the reader cannot see goes as well; otherwise it would be counted with
  // nothing to hang on.
  const ids = new Set<unknown>(todos.map(({ id }) => id));
  return todos.filter(({ parent_id }) => !parent_id || ids.has(parent_id));
}

export function comoAutor(armazem: Armazem, autor: Membro): Autor {
  const { user_id, nome, foto_url, selo, cargo } = cartaoDe(armazem, autor);
  return { user_id, user_nome: nome, user_foto_url: foto_url, user_selo: selo, user_cargo: cargo };
}

export function reacoesDe({ reacoes }: PostGuardado, eu: number) {
  const dadas = Object.values(reacoes);
  // Goes through REACOES rather than the reactions given, so types that nobody used are present
  // with 0.
  const contagens = REACOES.map((tipo) => [tipo, dadas.filter((dada) => dada === tipo).length]);
  return { ...Object.fromEntries(contagens), minha_reacao: reacoes[eu] ?? null } as Reacoes;
}

export function enqueteDe({ opcoes, votos }: PostGuardado, eu: number) {
  if (!opcoes) return null;
  const dados = Object.values(votos);
  // With votes 1, 1 and 2, option 1 gets round(200 / 3) = 67 and option 2 gets 33. Each share is
  // rounded alone, so three options with one vote each add up to 99. The fallback to 1 gives 0
  // instead of NaN before the first vote.
  const parte = (id: number) => Math.round((100 * dados.filter((voto) => voto === id).length) / (dados.length || 1));
  return {
    opcoes: opcoes.map((texto, i) => ({ id: i + 1, texto, percentual: parte(i + 1) })),
    total_votos: dados.length,
    meu_voto: votos[eu] ?? null,
  };
}

/** Posts as one reader gets them. */
export function comoPosts(armazem: Armazem, eu: number, posts: PostGuardado[]): Post[] {
  const autores = new Map(membros(armazem).map((autor) => [autor.id, autor]));
  // Read once for the whole list, then counted per post below.
  const comentarios = comentariosVisiveis(armazem, eu);
  return posts.flatMap((post) => {
    const autor = autores.get(post.autor_id);
    // A post without a member as its author is left out, so the result can be shorter than the
    // input.
    if (!autor) return [];
    const { id, tipo, corpo, tags, criado_em, editado = false, youtube_id = null, youtube_views = 0, midias } = post;
    const { empresa_nome, empresa_slug } = cartaoDe(armazem, autor);
    return {
      id,
      tipo,
      corpo,
      tags,
      criado_em,
      editado,
      youtube_id,
      youtube_views,
      midias,
      ...comoAutor(armazem, autor),
      empresa_nome,
      empresa_slug,
      empresa_estado: String(lerEmpresa(armazem, autor.empresa).endereco_uf ?? ''),
      poll: enqueteDe(post, eu),
      reacoes: reacoesDe(post, eu),
      total_comentarios: comentarios.filter(({ post_id }) => post_id === id).length,
      meu_favorito: post.favoritos.includes(eu),
      meu_post: autor.id === eu,
    };
  });
}
