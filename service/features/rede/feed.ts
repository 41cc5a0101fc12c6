/*
 * Serves the feed: listing and filtering posts, publishing, editing, reactions, poll votes,
 * favourites, video views and reports. Changing a post means reading it through postVisivel and
 * writing the whole of it back through gravar. For that reason the handlers wait for the request
 * body first and read the post afterwards; an await between the read and the write would let
 * another request's change be overwritten. Publishing stores the post without media, and the files
 * follow one at a time through the midia route.
 */
import { guardarArquivo } from '@service/base/arquivos';
import { PLATAFORMA } from '@service/base/correio';
import { exigir } from '@service/base/direitos';
import { type Ambiente, ErroDoServico, type Rotas } from '@service/base/http';
import type { Context } from 'hono';
import { REACOES } from '@/features/rede/constantes';
import { MAXIMO_DE_MIDIAS, videoDoLink } from '@/features/rede/publicar/rascunho';
import { semAcento } from '@/ui/textos/semAcento';
import { esquecerDenuncias, registrarDenuncia } from './denuncias';
import { avisar, seguidosPor } from './membros';
import { comoPosts, enqueteDe, type PostGuardado, postsVisiveis, postVisivel, reacoesDe } from './posts';

const POR_PAGINA = 10;
const TIPOS = ['texto', 'dica', 'foto', 'video', 'poll'];

/**
 * The keys are values of the filtro query; an unknown or absent one finds no test here and lets
 * every post through.
 */
const FILTROS = new Map<unknown, (post: PostGuardado) => boolean>([
  ['fotos', ({ midias, youtube_id }) => midias.length > 0 || Boolean(youtube_id)],
  ['dicas', ({ tipo }) => tipo === 'dica'],
  ['perguntas', ({ tipo }) => tipo === 'poll'],
]);

const semSinal = (tag: string) => tag.replace(/^#/, '');
/**
 * '#Redes' and 'Redes' are the same tag; both sides also go through semAcento.
 */
const mesmaTag = (uma: string, outra: string) => semAcento(semSinal(uma)) === semAcento(semSinal(outra));
const textos = (lista: unknown) => (Array.isArray(lista) ? lista.map(String) : []);

export const rotasDoFeed: Rotas = ({ app, armazem }) => {
  const pedido = (c: Context<Ambiente>) => {
    const eu = c.get('conta').id;
    return { eu, post: postVisivel(armazem, eu, c.req.param('id')) };
  };
  // Spreading a stored post into the argument carries its id along, which is how a handler updates
  // that post instead of publishing another.
  const gravar = (post: Omit<PostGuardado, 'id'>) => armazem.gravar(PLATAFORMA, 'rede_posts', post) as PostGuardado;
  const resposta = (eu: number, post: PostGuardado) => ({ ok: true, post: comoPosts(armazem, eu, [post])[0] });

  app.get('/api/app/feed', (c) => {
    const eu = c.get('conta').id;
    const { aba, filtro, tag, favoritos, cursor, q } = c.req.query();
    const seguidos = seguidosPor(armazem, eu);
    // The cursor is the id of the last post already sent; a missing one becomes Infinity and cuts
    // nothing. The filters add up: a post must pass each one that is set.
    const achados = postsVisiveis(armazem, eu).filter(
      (post) =>
        post.id < (Number(cursor) || Infinity) &&
        (aba !== 'seguindo' || seguidos.includes(post.autor_id)) &&
        (FILTROS.get(filtro)?.(post) ?? true) &&
        (!tag || post.tags.some((outra) => mesmaTag(outra, tag))) &&
        (!favoritos || post.favoritos.includes(eu)) &&
        (!q || semAcento([post.corpo, ...post.tags].join(' ')).includes(semAcento(q.trim()))),
    );
    const posts = comoPosts(armazem, eu, achados.slice(0, POR_PAGINA));
    // achados holds all the matches, so 11 of them give ten posts, has_more true and the tenth
    // post's id as the next cursor.
    const has_more = achados.length > POR_PAGINA;
    return c.json({ ok: true, posts, has_more, next_cursor: has_more ? String(posts.at(-1)?.id) : null });
  });

  app.get('/api/app/rede/em-alta', (c) => {
    const usadas = postsVisiveis(armazem, c.get('conta').id)
      .slice(0, 100)
      .flatMap(({ tags }) => tags.map(semSinal));
    const tags = [...new Set(usadas)].map((tag) => ({ tag, total: usadas.filter((outra) => outra === tag).length }));
    // The sort is stable, so tags with equal totals keep the order in which they first appear.
    return c.json({ ok: true, tags: tags.sort((a, b) => b.total - a.total).slice(0, 4) });
  });

  app.post('/api/app/feed', async (c) => {
    const eu = c.get('conta').id;
    const { tipo, corpo, tags, poll_opcoes, youtube_url } = await c.req.json();
    const opcoes = tipo === 'poll' ? textos(poll_opcoes) : undefined;
    const youtube_id = youtube_url ? videoDoLink(String(youtube_url)) : null;
    // youtube_id is null when no link was sent and undefined when videoDoLink made nothing of the
    // link; only the latter is refused.
    if (!TIPOS.includes(tipo) || String(corpo ?? '').length > 2000 || youtube_id === undefined)
      throw new ErroDoServico(422, 'Confira a publicação.');
    if (opcoes && (opcoes.length < 2 || opcoes.length > 4))
      throw new ErroDoServico(422, 'A enquete tem de 2 a 4 opções.');
    const post = gravar({
      autor_id: eu,
      tipo,
      corpo: corpo ? String(corpo) : null,
      opcoes,
      youtube_id,
      criado_em: armazem.agora(),
      tags: [...new Set(textos(tags))].slice(0, 10),
      midias: [],
      votos: {},
      reacoes: {},
      favoritos: [],
    });
    return c.json(resposta(eu, post));
  });

  app.post('/api/app/feed/midia', async (c) => {
    const { id: eu, empresa } = c.get('conta');
    const { post_id, ordem: lugar, midia } = await c.req.parseBody();
    // Checked before the file is stored, so an upload to somebody else's post leaves no file
    // behind.
    exigir(postVisivel(armazem, eu, post_id).autor_id === eu);
    const ordem = Number(lugar);
    // Written as a negation so that NaN, from a missing or non-numeric ordem, is refused too.
    if (!(ordem >= 0 && ordem < MAXIMO_DE_MIDIAS)) throw new ErroDoServico(422, 'A publicação leva até 6 mídias.');
    const url = `/storage/${await guardarArquivo(armazem, empresa, 'rede', midia)}`;
    const tipo = midia instanceof File && midia.type.startsWith('video/') ? 'video' : 'imagem';
    // Read again because storing the file took an await: files sent side by side could otherwise
    // each write back a list without the others.
    const post = postVisivel(armazem, eu, post_id);
    // A file that is sent again takes its own place.
    const midias = [...post.midias.filter((outra) => outra.ordem !== ordem), { id: ordem + 1, ordem, url, tipo }];
    gravar({ ...post, midias: midias.sort((a, b) => a.ordem - b.ordem) });
    return c.json({ ok: true });
  });

  app.get('/api/app/feed/:id', (c) => {
    const { eu, post } = pedido(c);
    return c.json(resposta(eu, post));
  });

  app.put('/api/app/feed/:id', async (c) => {
    const corpo = String((await c.req.json()).corpo ?? '');
    const { eu, post } = pedido(c);
    exigir(post.autor_id === eu);
    if (!corpo || corpo.length > 2000)
      throw new ErroDoServico(422, 'Confira o texto.', {
        erros: { corpo: ['Escreva um texto de até 2.000 caracteres.'] },
      });
    return c.json(resposta(eu, gravar({ ...post, corpo, editado: true })));
  });

  app.delete('/api/app/feed/:id', (c) => {
    const { eu, post } = pedido(c);
    exigir(post.autor_id === eu);
    armazem.excluir(PLATAFORMA, 'rede_posts', post.id);
    esquecerDenuncias(armazem, 'post', post.id);
    return c.json({ ok: true });
  });

  app.post('/api/app/feed/:id/reagir', async (c) => {
    const { tipo } = await c.req.json();
    const { eu, post } = pedido(c);
    if (!REACOES.includes(tipo)) throw new ErroDoServico(422, 'Reação desconhecida.');
    // Splits the user's earlier reaction from everybody else's and leaves the stored object
    // untouched.
    const { [eu]: anterior, ...outras } = post.reacoes;
    // Only going from no reaction to one sends a notice; switching type, taking it back or
    // reacting to one's own post does not.
    if (!anterior && post.autor_id !== eu)
      avisar(armazem, post.autor_id, 'reacoes', {
        tipo: 'rede_reacao',
        titulo: 'Nova reação',
        corpo: `${c.get('conta').usuario.nome} reagiu à sua publicação.`,
        dados: { url: `/rede/post/${post.id}` },
      });
    // Sending the same type again takes the reaction back; another type replaces it.
    const novo = gravar({ ...post, reacoes: anterior === tipo ? outras : { ...outras, [eu]: tipo } });
    return c.json({ ok: true, reacoes: reacoesDe(novo, eu) });
  });

  app.post('/api/app/feed/:id/poll/votar', async (c) => {
    const opcao = Number((await c.req.json()).opcao_id);
    const { eu, post } = pedido(c);
    // Options are numbered from 1 in requests, so opcao 1 is index 0. A 0, a NaN or a number past
    // the end finds undefined and is refused. In the write below, the stored votes are spread last
    // and so override a new one by the same member.
    if (post.opcoes?.[opcao - 1] === undefined) throw new ErroDoServico(422, 'Escolha uma das opções.');
    // The first vote stands.
    return c.json({ ok: true, poll: enqueteDe(gravar({ ...post, votos: { [eu]: opcao, ...post.votos } }), eu) });
  });

  app.post('/api/app/feed/:id/favoritar', (c) => {
    const { eu, post } = pedido(c);
    const meu_favorito = !post.favoritos.includes(eu);
    gravar({ ...post, favoritos: meu_favorito ? [...post.favoritos, eu] : post.favoritos.filter((id) => id !== eu) });
    return c.json({ ok: true, meu_favorito });
  });

  app.post('/api/app/feed/:id/youtube-view', (c) => {
    const { post } = pedido(c);
    gravar({ ...post, youtube_views: (post.youtube_views ?? 0) + 1 });
    return c.json({ ok: true });
  });

  app.post('/api/app/feed/:id/denunciar', async (c) => {
    const { motivo } = await c.req.json();
    const { eu, post } = pedido(c);
    registrarDenuncia(
      armazem,
      eu,
      { tipo: 'post', alvo_id: post.id, autor_id: post.autor_id, resumo: post.corpo },
      motivo,
    );
    return c.json({ ok: true });
  });
};
