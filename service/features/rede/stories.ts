/*
 * Runs the stories: short-lived pictures or videos that a user shows to followers. storiesPara
 * defines what a user can reach, and achar looks a story up in that set, so the routes for a
 * single story share the same limits of time, following and visibility. Views are kept inside the
 * story's own row, under vistos, and are turned into a list of viewers for the author alone.
 * Replies and reports are handed over to the chat and report modules.
 */
import { guardarArquivo } from '@service/base/arquivos';
import { PLATAFORMA } from '@service/base/correio';
import { ErroDoServico, type Rotas } from '@service/base/http';
import type { GrupoDeStories } from '@/features/rede/historias/tipos';
import type { Visualizacao } from '@/features/rede/historias/visor/pedidos';
import { comoTexto, enviarMensagem } from './chat';
import { esquecerDenuncias, registrarDenuncia } from './denuncias';
import { cartaoDe, haBloqueio, membro, membros, seguidosPor } from './membros';
import { visiveis } from './posts';

const DURACAO_MS = 24 * 3600_000;

type StoryGuardado = {
  id: number;
  autor_id: number;
  url: string;
  tipo: string;
  legenda: string | null;
  criado_em: string;
  /** When each user first saw it, by user id. */
  vistos: Record<number, string>;
};

export const rotasDeStories: Rotas = ({ app, armazem }) => {
  /** The last day's, of the user and of those whom they follow. */
  function storiesPara(eu: number) {
    // The user's own id is added, since nobody has to follow themselves to see their own stories.
    const autores = [eu, ...seguidosPor(armazem, eu)];
    // Age is checked at reading time, so a story leaves the lists after 24 hours while its row
    // stays. A date that cannot be parsed gives NaN, and the story is left out.
    return (visiveis(armazem, eu, 'rede_stories', 'story') as StoryGuardado[]).filter(
      ({ autor_id, criado_em }) => autores.includes(autor_id) && Date.now() - Date.parse(criado_em) < DURACAO_MS,
    );
  }

  // Without de, any reachable story will do. With it, ownership must match: 'alheio' on one's own
  // story compares false with true and ends in 403. A story out of reach gives 404 first.
  function achar(eu: number, id: string, de?: 'meu' | 'alheio') {
    const story = storiesPara(eu).find((outro) => outro.id === Number(id));
    if (!story) throw new ErroDoServico(404, 'Este story não está mais disponível.');
    if (de && (de === 'meu') !== (story.autor_id === eu))
      throw new ErroDoServico(403, 'Você não pode fazer isso com este story.');
    return story;
  }

  /** Who saw it besides its author, the latest first. */
  const publicoDe = ({ vistos, autor_id }: StoryGuardado) =>
    Object.entries(vistos)
      .flatMap(([id, visto_em]): Visualizacao[] => {
        const quem = membro(armazem, id);
        // Skips viewers who are no longer members, the author's own view, and anybody with a block
        // between them and the author.
        if (!quem || quem.id === autor_id || haBloqueio(armazem, autor_id, quem.id)) return [];
        const { user_id, nome, foto_url, cargo } = cartaoDe(armazem, quem);
        return [{ user_id, user_nome: nome, foto_url, user_cargo: cargo, visto_em }];
      })
      .sort((a, b) => b.visto_em.localeCompare(a.visto_em));

  app.get('/api/app/stories', (c) => {
    const eu = c.get('conta').id;
    const todos = storiesPara(eu);
    // Walks the members rather than the stories, so each author gets one group, and those with
    // nothing to show get none.
    const grupos = membros(armazem).flatMap((autor): GrupoDeStories[] => {
      const seus = todos.filter(({ autor_id }) => autor_id === autor.id);
      if (seus.length === 0) return [];
      const { user_id, nome, foto_url } = cartaoDe(armazem, autor);
      const meu = autor.id === eu;
      const stories = seus.map((story) => {
        const { id, url, tipo, legenda, criado_em } = story;
        // The number of views goes to the author alone; for others it is undefined, which JSON
        // leaves out.
        return { id, url, tipo, legenda, criado_em, meu, visualizacoes: meu ? publicoDe(story).length : undefined };
      });
      // The in operator turns the numeric id into text, as the keys of vistos are. One unseen
      // story is enough to make the group unseen.
      return [{ user_id, user_nome: nome, foto_url, todos_vistos: seus.every(({ vistos }) => eu in vistos), stories }];
    });
    // False counts as 0 and true as 1, so groups with something new come first. The sort is
    // stable, so members keep their order within each half.
    return c.json({ ok: true, grupos: grupos.sort((a, b) => Number(a.todos_vistos) - Number(b.todos_vistos)) });
  });

  app.post('/api/app/stories', async (c) => {
    const eu = c.get('conta');
    const { midia } = await c.req.parseBody();
    // The file is stored before the row is written, so a failed upload leaves no story behind.
    const url = `/storage/${await guardarArquivo(armazem, eu.empresa, 'stories', midia)}`;
    // Goes by the media type sent with the upload; whatever is not video/ is kept as a photo.
    const tipo = midia instanceof File && midia.type.startsWith('video/') ? 'video' : 'foto';
    const story = { autor_id: eu.id, url, tipo, legenda: null, criado_em: armazem.agora(), vistos: {} };
    return c.json({ ok: true, id: armazem.gravar(PLATAFORMA, 'rede_stories', story).id });
  });

  app.post('/api/app/stories/:id/visto', (c) => {
    const eu = c.get('conta').id;
    const story = achar(eu, c.req.param('id'));
    // The stored views are spread after the new one, so they win: a user who saw it at 10:00 and
    // opens it again at 11:00 stays at 10:00. The author's view is recorded too, which lets their
    // own group count as seen.
    armazem.gravar(PLATAFORMA, 'rede_stories', { ...story, vistos: { [eu]: armazem.agora(), ...story.vistos } });
    return c.json({ ok: true });
  });

  app.get('/api/app/stories/:id/visualizacoes', (c) =>
    c.json({ ok: true, visualizacoes: publicoDe(achar(c.get('conta').id, c.req.param('id'), 'meu')) }),
  );

  // A reply is a message in the conversation with the author.
  app.post('/api/app/stories/:id/responder', async (c) => {
    const eu = c.get('conta');
    const { autor_id } = achar(eu.id, c.req.param('id'), 'alheio');
    const texto = comoTexto((await c.req.json<{ corpo?: unknown }>()).corpo, 400);
    // The prefix is added after comoTexto has handled the reply, so the limit of 400 is applied to
    // what the user wrote.
    enviarMensagem(armazem, eu, autor_id, { ...texto, corpo: `Respondeu ao story: ${texto.corpo}` });
    return c.json({ ok: true });
  });

  app.post('/api/app/stories/:id/denunciar', async (c) => {
    const eu = c.get('conta').id;
    const { id, autor_id, legenda } = achar(eu, c.req.param('id'), 'alheio');
    const { motivo } = await c.req.json<{ motivo?: unknown }>();
    registrarDenuncia(armazem, eu, { tipo: 'story', alvo_id: id, autor_id, resumo: legenda }, motivo);
    return c.json({ ok: true });
  });

  app.delete('/api/app/stories/:id', (c) => {
    const { id } = achar(c.get('conta').id, c.req.param('id'), 'meu');
    armazem.excluir(PLATAFORMA, 'rede_stories', id);
    // Has to use the same type, 'story', and the same id under which the report route registers
    // them.
    esquecerDenuncias(armazem, 'story', id);
    return c.json({ ok: true });
  });
};
