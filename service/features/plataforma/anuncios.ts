import type { Registro } from '@service/base/armazem';
import { PLATAFORMA } from '@service/base/correio';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { paginar } from './cadastros';

const comoAnuncio = (novidade: Registro) => ({
  ...novidade,
  publicado: novidade.publicado !== false,
  updated_at: novidade.updated_at ?? novidade.created_at,
});

/** The news as the operators write them; users get those that are no drafts. */
export const rotasDosAnuncios: Rotas = ({ app, armazem }) => {
  function ler(id: string) {
    const anuncio = armazem.ler(PLATAFORMA, 'novidades', Number(id));
    if (!anuncio) throw new ErroDoServico(404, 'Este anúncio não existe mais.');
    return comoAnuncio(anuncio);
  }
  const gravar = (anuncio: Partial<Registro>) =>
    armazem.gravar(PLATAFORMA, 'novidades', { created_at: armazem.agora(), ...anuncio, updated_at: armazem.agora() });
  function camposDe({ titulo, resumo, conteudo, categoria, url_destino, publicado }: Record<string, unknown>) {
    if (!titulo) throw new ErroDoServico(422, 'Informe o título.');
    return { titulo, resumo, conteudo, categoria, url_destino, publicado: Boolean(publicado) };
  }

  app.get('/api/app/dev/anuncios', (c) =>
    paginar(c, armazem.listar(PLATAFORMA, 'novidades').reverse().map(comoAnuncio)),
  );
  app.post('/api/app/dev/anuncios', async (c) => c.json(gravar(camposDe(await c.req.json()))));
  app.put('/api/app/dev/anuncios/:id', async (c) => {
    const campos = camposDe(await c.req.json());
    return c.json(gravar({ ...ler(c.req.param('id')), ...campos }));
  });
  app.post('/api/app/dev/anuncios/:id/toggle', (c) => {
    const anuncio = ler(c.req.param('id'));
    return c.json(gravar({ ...anuncio, publicado: !anuncio.publicado }));
  });
  app.delete('/api/app/dev/anuncios/:id', (c) =>
    c.json({ ok: armazem.excluir(PLATAFORMA, 'novidades', ler(c.req.param('id')).id) }),
  );
};
