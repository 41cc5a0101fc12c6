/*
 * Keeps who follows whom and who blocked whom, as rows with de (who acts) and para (whom it
 * concerns). Acting on somebody new goes through outroQueNaoEu, while undoing works directly on
 * the rows. Lists start as user ids and become cards through cartoes. Blocking also changes the
 * follower rows, so the two tables have to be kept in step here.
 */
import { PLATAFORMA } from '@service/base/correio';
import { ErroDoServico, type Rotas } from '@service/base/http';
import {
  afastadosDe,
  apagarLinhas,
  avisar,
  cartaoDe,
  linhas,
  membro,
  membroVisivel,
  relacao,
  seguidoresDe,
  seguidosPor,
  sugestoesPara,
} from './membros';

/** Following, blocking, and whom to follow next. */
export const rotasDeSeguir: Rotas = ({ app, armazem }) => {
  // Returns the id as the member record holds it, so callers store that and not the text from the
  // path.
  function outroQueNaoEu(eu: number, id: string) {
    if (Number(id) === eu) throw new ErroDoServico(422, 'Escolha outra pessoa.');
    return membroVisivel(armazem, eu, id).id;
  }

  app.get('/api/app/seguir/:id/status', (c) =>
    c.json({ ok: true, status: relacao(armazem, c.get('conta').id, Number(c.req.param('id'))) }),
  );

  // An id without a member yields an empty array and disappears from the list.
  const cartoes = (ids: number[]) => ids.flatMap((id) => membro(armazem, id) ?? []).map((um) => cartaoDe(armazem, um));

  // Registers two routes with one body; they differ in the function that supplies the ids.
  for (const [modo, idsDe] of Object.entries({ seguidores: seguidoresDe, seguindo: seguidosPor }))
    app.get(`/api/app/seguir/:id/${modo}`, (c) => {
      const eu = c.get('conta').id;
      const afastados = afastadosDe(armazem, eu);
      const ids = idsDe(armazem, membroVisivel(armazem, eu, c.req.param('id')).id);
      // Leaves out people who are kept apart from the reader, not just from the profile's owner.
      // The total is taken afterwards, so it matches the list that is sent.
      const usuarios = cartoes(ids.filter((id) => !afastados.includes(id)));
      return c.json({ ok: true, usuarios, total: usuarios.length });
    });

  app.post('/api/app/seguir/:id', (c) => {
    const { id: de, usuario } = c.get('conta');
    const para = outroQueNaoEu(de, c.req.param('id'));
    // Following twice adds no second row and sends no second notice; the answer is the current
    // relation either way.
    if (!seguidosPor(armazem, de).includes(para)) {
      armazem.gravar(PLATAFORMA, 'rede_seguidores', { de, para, criado_em: armazem.agora() });
      avisar(armazem, para, 'seguidores', {
        tipo: 'usuario_seguiu',
        titulo: 'Novo seguidor',
        corpo: `${usuario.nome} começou a seguir você.`,
        dados: { url: `/rede/perfil/${de}` },
      });
    }
    return c.json({ ok: true, status: relacao(armazem, de, para) });
  });

  app.delete('/api/app/seguir/:id', (c) => {
    // Matches on the ids alone, without asking membroVisivel, so a follow can be undone whatever
    // the other person's visibility.
    apagarLinhas(armazem, 'rede_seguidores', { de: c.get('conta').id, para: Number(c.req.param('id')) });
    return c.json({ ok: true });
  });

  app.post('/api/app/rede/bloqueios/:id', (c) => {
    const de = c.get('conta').id;
    const para = outroQueNaoEu(de, c.req.param('id'));
    armazem.gravar(PLATAFORMA, 'rede_bloqueios', { de, para });
    // Blocking ends the following in both directions. Lifting the block later removes just the
    // block's row, so neither side follows the other again by itself.
    apagarLinhas(armazem, 'rede_seguidores', { de, para });
    apagarLinhas(armazem, 'rede_seguidores', { de: para, para: de });
    return c.json({ ok: true });
  });

  app.get('/api/app/rede/bloqueios', (c) => {
    const ids = linhas(armazem, 'rede_bloqueios', { de: c.get('conta').id }).map(({ para }) => Number(para));
    return c.json({ ok: true, bloqueados: cartoes(ids) });
  });

  app.delete('/api/app/rede/bloqueios/:id', (c) => {
    apagarLinhas(armazem, 'rede_bloqueios', { de: c.get('conta').id, para: Number(c.req.param('id')) });
    return c.json({ ok: true });
  });

  app.get('/api/app/rede/sugestoes', (c) => {
    // A missing, zero or unreadable limit falls back to 10.
    const limite = Number(c.req.query('limite')) || 10;
    return c.json({ ok: true, sugestoes: sugestoesPara(armazem, c.get('conta').id).slice(0, limite) });
  });
};
