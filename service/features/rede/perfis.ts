/*
 * Serves a member's profile as another member may see it, and saves what the member changes in
 * their own. Reads go through membroVisivel, then join the member's card, the stored profile and
 * the posts that this reader can see. Writes go through mudarPerfil with the signed-in account's
 * id, so no route takes the id of a profile to change. Input from the body passes through the
 * small helpers at the top, which cut or drop what does not fit.
 */
import type { Armazem } from '@service/base/armazem';
import { guardarArquivo } from '@service/base/arquivos';
import { lerEmpresa } from '@service/base/contas';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { MESES } from '@/ui/textos/formatos';
import {
  AREAS,
  cartaoDe,
  lerPerfil,
  membroVisivel,
  mudarPerfil,
  nomesDasAreas,
  seguidosPor,
  sugestoesPara,
} from './membros';
import { comoPosts, postsVisiveis } from './posts';

export const ehEnderecoCompleto = (texto: string) => /^https?:\/\/\S[^\s.]*\.\S+$/i.test(texto);
/**
 * Null and undefined become an empty string; longer input is cut, not refused.
 */
export const texto = (valor: unknown, limite: number) => String(valor ?? '').slice(0, limite);
/**
 * Unknown ids are dropped without an error, and anything but an array counts as no areas.
 * Duplicates stay.
 */
export const areasValidas = (ids: unknown) =>
  Array.isArray(ids) ? ids.map(String).filter((id) => AREAS.some((area) => area.id === id)) : [];

/** "março de 2025"; nothing where the service does not know. */
export function mesDe(quando: unknown) {
  // String() matters for null: new Date(null) would be the start of 1970, while the text "null"
  // gives an invalid date and so the null below.
  const data = new Date(String(quando));
  return Number.isNaN(data.getTime()) ? null : `${MESES[data.getMonth()]} de ${data.getFullYear()}`;
}

/** The networks in a company's settings, which may be written as bare names. */
export function redesDaEmpresa(armazem: Armazem, empresa: number) {
  const dados = lerEmpresa(armazem, empresa);
  return ['instagram', 'facebook', 'youtube'].flatMap((tipo) => {
    const escrita = String(dados[tipo] ?? '').trim();
    const nome = tipo === 'youtube' ? escrita : escrita.replace(/^@/, '');
    return escrita ? { tipo, url: ehEnderecoCompleto(escrita) ? escrita : `https://www.${tipo}.com/${nome}` } : [];
  });
}

/** Members' profiles, their first steps, and which notices they want. */
export const rotasDePerfis: Rotas = ({ app, armazem }) => {
  // Filters what the reader may see, so the total in the profile can differ from one reader to
  // another.
  const postsDe = (eu: number, autor: number) =>
    postsVisiveis(armazem, eu).filter(({ autor_id }) => autor_id === autor);

  app.get('/api/app/perfil-social/:id', (c) => {
    const eu = c.get('conta').id;
    const dono = membroVisivel(armazem, eu, c.req.param('id'));
    // The fields taken out here go into the answer as they are. Those left in meu need work first,
    // such as the phone, which is sent only if its owner made it public.
    const { bio, cidade, estado, capa_cor, capa_url, ...meu } = lerPerfil(armazem, dono.id);
    const sou_eu = dono.id === eu;
    // Networks of the company for which the member has no link of that type yet. They are sent to
    // the profile's owner alone, as the spread of a false sou_eu adds nothing.
    const sugeridos = redesDaEmpresa(armazem, dono.empresa).filter(
      ({ tipo }) => !meu.links.some((link) => link.tipo === tipo),
    );
    const perfil = {
      ...cartaoDe(armazem, dono),
      sou_eu,
      bio,
      cidade,
      estado,
      capa_cor,
      capa_url,
      desde: mesDe(dono.usuario.criado_em),
      telefone: (meu.telefone_publico && dono.usuario.telefone) || null,
      especialidades: nomesDasAreas(meu.especialidades),
      total_posts: postsDe(eu, dono.id).length,
      seguindo: seguidosPor(armazem, dono.id).length,
      links: meu.links.map((link, i) => ({ id: i + 1, ...link })),
      ...(sou_eu && { perfil_publico: meu.perfil_publico, sugestoes: { links: sugeridos } }),
    };
    return c.json({ ok: true, perfil });
  });

  app.get('/api/app/perfil-social/:id/posts', (c) => {
    const eu = c.get('conta').id;
    const dono = membroVisivel(armazem, eu, c.req.param('id'));
    return c.json({ ok: true, posts: comoPosts(armazem, eu, postsDe(eu, dono.id).slice(0, 50)) });
  });

  app.put('/api/app/perfil-social', async (c) => {
    const { bio, capa_cor, cidade, estado, telefone_publico, perfil_publico } = await c.req.json();
    // The two switches treat a missing value in opposite ways: the phone stays private unless the
    // body says true, and the profile stays public unless it says false. A text left out of the
    // body is saved as empty.
    mudarPerfil(armazem, c.get('conta').id, {
      bio: texto(bio, 280),
      capa_cor: texto(capa_cor, 20),
      cidade: texto(cidade, 100),
      estado: texto(estado, 2),
      telefone_publico: telefone_publico === true,
      perfil_publico: perfil_publico !== false,
    });
    return c.json({ ok: true });
  });

  app.put('/api/app/perfil-social/links', async (c) => {
    const { links: pedidos = [] } = await c.req.json<{ links?: { tipo: unknown; url: unknown }[] }>();
    // Links after the eighth are dropped, and each address is cut to 250 characters before the
    // check below. One incomplete address refuses the whole list, and nothing is saved.
    const links = pedidos.slice(0, 8).map(({ tipo, url }) => ({ tipo: texto(tipo, 20), url: texto(url, 250) }));
    if (!links.every(({ url }) => ehEnderecoCompleto(url)))
      throw new ErroDoServico(422, 'Informe endereços completos.');
    mudarPerfil(armazem, c.get('conta').id, { links });
    return c.json({ ok: true });
  });

  app.on(['POST', 'DELETE'], '/api/app/perfil-social/capa', async (c) => {
    const { id, empresa } = c.get('conta');
    // A function, so that the body is read and a file stored for POST alone; DELETE just sets the
    // cover to null.
    const guardar = async () => guardarArquivo(armazem, empresa, 'capas', (await c.req.parseBody()).capa);
    const capa_url = c.req.method === 'POST' ? `/storage/${await guardar()}` : null;
    mudarPerfil(armazem, id, { capa_url });
    return c.json({ ok: true, capa_url });
  });

  app.get('/api/app/rede/notificacoes-prefs', (c) => {
    const padrao = { comentarios: true, reacoes: true, seguidores: true, mensagens: true };
    // Saved choices come last and override the defaults, so a group that the member never set
    // counts as on.
    return c.json({ ok: true, grupos: { ...padrao, ...lerPerfil(armazem, c.get('conta').id).avisos } });
  });

  app.put('/api/app/rede/notificacoes-prefs', async (c) => {
    const { grupos = {} } = await c.req.json();
    mudarPerfil(armazem, c.get('conta').id, { avisos: grupos });
    return c.json({ ok: true });
  });

  app.get('/api/app/rede/onboarding', (c) => {
    const conta = c.get('conta');
    const { apresentado, cidade, estado, especialidades } = lerPerfil(armazem, conta.id);
    if (apresentado) return c.json({ ok: true, sugerir: false });
    const { nome, foto_url } = cartaoDe(armazem, conta);
    const sugestoes = sugestoesPara(armazem, conta.id).slice(0, 8);
    return c.json({
      ok: true,
      sugerir: true,
      nome,
      foto_url,
      cidade,
      estado,
      especialidades,
      opcoes: AREAS,
      sugestoes,
    });
  });

  app.post('/api/app/rede/onboarding', async (c) => {
    const { cidade, estado, especialidades } = await c.req.json();
    // A step that was skipped leaves its fields out of the change. The state is saved only along
    // with a city, while an empty list of areas is still truthy and is saved as empty.
    mudarPerfil(armazem, c.get('conta').id, {
      apresentado: true,
      ...(cidade && { cidade: texto(cidade, 100), estado: texto(estado, 2) }),
      ...(especialidades && { especialidades: areasValidas(especialidades).slice(0, 8) }),
    });
    return c.json({ ok: true });
  });
};
