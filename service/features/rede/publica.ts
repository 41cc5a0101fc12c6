/*
 * Serves posts to visitors who have no account, six at a time, optionally for one tag. It takes
 * the posts visible to user 0, keeps those whose author has a public profile, and lets comoPosts
 * shape one page of them. Each result is then copied field by field into a smaller public form, so
 * a field added to Post does not reach visitors by itself.
 */
import type { Rotas } from '@service/base/http';
import { REACOES } from '@/features/rede/constantes';
import type { PostPublico } from '@/features/rede/publica/postsPublicos';
import { lerPerfil } from './membros';
import { comoPosts, postsVisiveis } from './posts';

const POR_PAGINA = 6;
const VISITANTE = 0;

const semSinal = (tag: string) => tag.replace(/^#/, '');

/** Visitors read a first name and the surname's initial, as the profile's editor promises. */
function abreviar(nome: string) {
  // "Ana Maria Souza" becomes "Ana S."; a single name stays whole, and an empty one stays empty.
  const [primeiro = '', ...outros] = nome.trim().split(/\s+/);
  const sobrenome = outros.at(-1);
  return sobrenome ? `${primeiro} ${sobrenome.charAt(0)}.` : primeiro;
}

/** What people with a public profile wrote, for those who have no account. */
export const rotasPublicas: Rotas = ({ app, armazem }) => {
  app.get('/api/publico/rede/posts', (c) => {
    // A missing, unreadable or zero value means no upper bound, which gives the newest page.
    const antes = Number(c.req.query('antes')) || Infinity;
    const tag = semSinal(c.req.query('tag') ?? '').toLowerCase();
    const publicos = postsVisiveis(armazem, VISITANTE)
      .filter(({ id, autor_id }) => id < antes && lerPerfil(armazem, autor_id).perfil_publico)
      .filter(({ tags }) => !tag || tags.some((outra) => semSinal(outra).toLowerCase() === tag));
    // Resolves a path such as /storage/x against the address of the request; an address that is
    // already complete stays as it is.
    const completo = (caminho: string) => new URL(caminho, c.req.url).href;

    const posts = comoPosts(armazem, VISITANTE, publicos.slice(0, POR_PAGINA)).map((post): PostPublico => {
      const { id, criado_em, corpo, youtube_id, user_foto_url } = post;
      const { cidade, estado } = lerPerfil(armazem, post.user_id);
      return {
        id,
        criado_em,
        corpo,
        youtube_id,
        autor: {
          nome: abreviar(post.user_nome),
          cargo: post.user_cargo,
          empresa: post.empresa_nome,
          cidade,
          uf: estado,
          foto_url: user_foto_url && completo(user_foto_url),
        },
        midias: (post.midias ?? []).map(({ tipo, url }) => ({
          tipo: tipo === 'video' ? tipo : 'imagem',
          url: completo(url),
        })),
        poll: post.poll && { opcoes: post.poll.opcoes.map(({ texto, percentual }) => ({ texto, percentual })) },
        tags: (post.tags ?? []).map(semSinal),
        reacoes: REACOES.reduce((soma, tipo) => soma + post.reacoes[tipo], 0),
        comentarios: post.total_comentarios,
      };
    });
    // The cursor is the id of the page's last post, sent only when more than six matched. The next
    // request returns it as antes, and the strict comparison above keeps that post from appearing
    // twice.
    return c.json({ ok: true, posts, proximo: publicos.length > POR_PAGINA ? String(posts.at(-1)?.id) : null });
  });
};
