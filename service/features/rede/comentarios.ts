import type { Registro } from '@service/base/armazem';
import { PLATAFORMA } from '@service/base/correio';
import { exigir } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { esquecerDenuncias, registrarDenuncia } from './denuncias';
import { avisar, membroVisivel } from './membros';
import { comentariosVisiveis, comoAutor, postVisivel } from './posts';

function textoDe(corpo: unknown) {
  const texto = String(corpo ?? '').trim();
  if (!texto || texto.length > 1000) throw new ErroDoServico(422, 'Escreva um comentário de até 1.000 caracteres.');
  return texto;
}

export const rotasDeComentarios: Rotas = ({ app, armazem }) => {
  const comoComentario = (eu: number, { id, autor_id, corpo, criado_em, editado = false }: Registro) => ({
    id,
    corpo,
    criado_em,
    editado,
    meu: autor_id === eu,
    ...comoAutor(armazem, membroVisivel(armazem, eu, autor_id)),
  });
  function achar(eu: number, id: unknown) {
    const comentario = comentariosVisiveis(armazem, eu).find((outro) => outro.id === Number(id));
    if (!comentario) throw new ErroDoServico(404, 'Este comentário não existe mais.');
    return comentario;
  }

  app.get('/api/app/feed/:id/comentarios', (c) => {
    const eu = c.get('conta').id;
    const post = postVisivel(armazem, eu, c.req.param('id'));
    const todos = comentariosVisiveis(armazem, eu).filter(({ post_id }) => post_id === post.id);
    const sob = (pai: number | null) => todos.filter(({ parent_id }) => parent_id === pai);
    const comentarios = sob(null).map((comentario) => ({
      ...comoComentario(eu, comentario),
      replies: sob(comentario.id).map((resposta) => comoComentario(eu, resposta)),
    }));
    return c.json({ ok: true, comentarios });
  });

  app.post('/api/app/feed/:id/comentarios', async (c) => {
    const { id: eu, usuario } = c.get('conta');
    const { corpo, parent_id } = await c.req.json();
    const post = postVisivel(armazem, eu, c.req.param('id'));
    const pai = parent_id ? achar(eu, parent_id) : undefined;
    if (pai && (pai.parent_id || pai.post_id !== post.id))
      throw new ErroDoServico(422, 'Responda a um comentário deste post.');
    const novo = armazem.gravar(PLATAFORMA, 'rede_comentarios', {
      post_id: post.id,
      parent_id: pai?.id ?? null,
      autor_id: eu,
      corpo: textoDe(corpo),
      criado_em: armazem.agora(),
    });
    const para = Number((pai ?? post).autor_id);
    if (para !== eu)
      avisar(armazem, para, 'comentarios', {
        tipo: pai ? 'rede_resposta' : 'rede_comentario',
        titulo: `${usuario.nome} ${pai ? 'respondeu a você' : 'comentou na sua publicação'}`,
        corpo: String(novo.corpo).slice(0, 120),
        dados: { url: `/rede/post/${post.id}` },
      });
    return c.json({ ok: true, comentario: comoComentario(eu, novo) });
  });

  app.put('/api/app/feed/comentarios/:id', async (c) => {
    const eu = c.get('conta').id;
    const corpo = textoDe((await c.req.json()).corpo);
    const comentario = achar(eu, c.req.param('id'));
    exigir(comentario.autor_id === eu);
    armazem.gravar(PLATAFORMA, 'rede_comentarios', { ...comentario, corpo, editado: true });
    return c.json({ ok: true });
  });

  app.delete('/api/app/feed/comentarios/:id', (c) => {
    const eu = c.get('conta').id;
    const { id, autor_id } = achar(eu, c.req.param('id'));
    exigir(autor_id === eu);
    armazem.excluir(PLATAFORMA, 'rede_comentarios', id);
    esquecerDenuncias(armazem, 'comentario', id);
    return c.json({ ok: true });
  });

  app.post('/api/app/feed/comentarios/:id/denunciar', async (c) => {
    const eu = c.get('conta').id;
    const { motivo } = await c.req.json();
    const { id, autor_id, corpo } = achar(eu, c.req.param('id'));
    registrarDenuncia(
      armazem,
      eu,
      { tipo: 'comentario', alvo_id: id, autor_id: Number(autor_id), resumo: corpo },
      motivo,
    );
    return c.json({ ok: true });
  });
};
