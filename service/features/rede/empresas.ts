/*
 * Serves a company's page in the network and the screen on which its administrators edit it.
 * paginaDe builds the page for one viewer from the company's settings, its network page, its site
 * and its people's posts, so two viewers can get different teams, posts and levels. Both reading
 * routes go through it, and the one for the user's own company adds the raw fields, a completion
 * checklist and the site choices. The writing routes demand an administrator before they do
 * anything else.
 */
import { guardarArquivo } from '@service/base/arquivos';
import { lerEmpresa } from '@service/base/contas';
import { ehAdministrador, exigir } from '@service/base/direitos';
import { type Ambiente, ErroDoServico, type Rotas } from '@service/base/http';
import { enderecoDoSite, lerSite } from '@service/features/site/site';
import type { Context } from 'hono';
import type { PaginaDaEmpresa } from '@/features/rede/empresa/pagina';
import { juntar } from '@/ui/textos/formatos';
import { soDigitos } from '@/ui/textos/mascaras';
import { AREAS, afastadosDe, cartaoDe, lerPagina, membros, mudarPagina, nomesDasAreas } from './membros';
import { areasValidas, ehEnderecoCompleto, mesDe, redesDaEmpresa, texto } from './perfis';
import { comoPosts, postsVisiveis } from './posts';

/** A company earns points with its people's posts and with its reviews. */
function nivelDe(pontos: number) {
  // Five visible posts and reviews of 5 and 4 stars give 5 * 10 + 9 * 4 = 86 points, which is
  // Prata.
  if (pontos >= 100) return { nome: 'Ouro', cor: '#ca8a04', pontos };
  return pontos >= 50 ? { nome: 'Prata', cor: '#64748b', pontos } : { nome: 'Bronze', cor: '#b45309', pontos };
}

/**
 * Judges the finished page and not the stored fields, so a site counts only once it yields a link.
 * Area and hours make a single step that needs both. With 7 of the 10 steps done, pct is 70.
 */
function completudeDe(pagina: PaginaDaEmpresa) {
  const passos = [
    ['nome', 'Nome', 'Preencher', pagina.nome],
    ['logo', 'Logo', 'Enviar', pagina.logo_url],
    ['capa', 'Foto de capa', 'Escolher', pagina.capa_url],
    ['cidade', 'Cidade', 'Informar', pagina.local],
    ['bio', 'Apresentação', 'Escrever', pagina.bio],
    ['especialidades', 'Especialidades', 'Marcar', pagina.especialidades.length],
    ['atendimento', 'Área e horário', 'Preencher', pagina.area_atendimento && pagina.horario_atendimento],
    ['whatsapp', 'WhatsApp', 'Informar', pagina.contato.whatsapp],
    ['email', 'E-mail', 'Informar', pagina.contato.email],
    ['site', 'Site', 'Escolher', pagina.contato.site],
  ] as const;
  const itens = passos.map(([id, label, botao, feito]) => ({ id, label, botao, ok: Boolean(feito) }));
  return { pct: Math.round((100 * itens.filter(({ ok }) => ok).length) / itens.length), itens };
}

/** Companies' pages. A private one exists only for its own people. */
export const rotasDeEmpresas: Rotas = ({ app, armazem }) => {
  // c supplies both the viewer and the request's address, which the logo's link is resolved
  // against. The caller must decide first whether the viewer may see the page, as nothing here
  // refuses a private one.
  function paginaDe(c: Context<Ambiente>, empresa: number): PaginaDaEmpresa {
    const conta = c.get('conta');
    const dados = lerEmpresa(armazem, empresa);
    const pagina = lerPagina(armazem, empresa);
    const { bio, capa_cor, capa_url, area_atendimento, horario_atendimento, avaliacoes } = pagina;
    const afastados = afastadosDe(armazem, conta.id);
    // People on either side of a block with the viewer leave the team, and their posts go with
    // them, which can also lower the level that this viewer sees.
    const gente = membros(armazem).filter((outro) => outro.empresa === empresa && !afastados.includes(outro.id));
    const posts = postsVisiveis(armazem, conta.id).filter(({ autor_id }) => gente.some(({ id }) => id === autor_id));
    const soma = avaliacoes.reduce((total, { nota }) => total + nota, 0);
    // Null without reviews, which also avoids dividing by zero. One decimal is kept: 5 and 4 give
    // 90 / 2 = 45, then 4.5.
    const media = soma ? Math.round((10 * soma) / avaliacoes.length) / 10 : null;
    const site = lerSite(armazem, empresa);
    // Keyed by site_origem. A free site that is not online gives false, and 'nenhum' has no entry,
    // so the || null further down turns both into no link.
    const sites = new Map([
      ['gratis', site.status === 'online' && enderecoDoSite(c, site)],
      ['proprio', site.dominio_proprio && `https://${site.dominio_proprio}`],
      ['outro', pagina.site_url],
    ]);
    const proprio = empresa === conta.empresa;
    const servicos = armazem.listar(empresa, 'os').filter(({ status }) => status === 'concluida').length;
    // desde comes from the first visible member, the one with the lowest id. A WhatsApp number of
    // 10 or 11 digits gets 55 in front, while one of another length gets no prefix. stats is
    // undefined for viewers from other companies, so it drops out of the JSON.
    return {
      bio,
      capa_cor,
      capa_url,
      area_atendimento,
      horario_atendimento,
      avaliacoes,
      avaliacao_media: media,
      proprio,
      publico: pagina.perfil_publico,
      pode_editar: proprio && ehAdministrador(conta),
      nome: texto(dados.nome_fantasia || dados.nome, 200),
      slogan: texto(dados.slogan, 200),
      tipo: pagina.tipo_conta === 'profissional' ? 'Profissional autônomo' : 'Empresa',
      local: juntar([texto(dados.endereco_cidade, 100), texto(dados.endereco_uf, 2)], ' - '),
      desde: mesDe(gente[0]?.usuario.criado_em),
      nivel: nivelDe(posts.length * 10 + soma * 4),
      logo_url: dados.logo_url ? new URL(String(dados.logo_url), c.req.url).href : null,
      especialidades: nomesDasAreas(pagina.especialidades),
      contato: {
        whatsapp: soDigitos(pagina.whatsapp).replace(/^(?=\d{10,11}$)/, '55'),
        email: pagina.email_contato,
        site: sites.get(pagina.site_origem) || null,
      },
      redes: redesDaEmpresa(armazem, empresa),
      stats: proprio ? { servicos, avaliacao: media, pecas: 0, respostas: 0 } : undefined,
      equipe: gente.map((outro) => {
        const { nome, foto_url, cargo } = cartaoDe(armazem, outro);
        return { id: outro.id, nome, foto_url, cargo };
      }),
      posts: comoPosts(armazem, conta.id, posts.slice(0, 3)).map(({ id, user_nome, corpo }) => ({
        id,
        autor: user_nome,
        corpo,
      })),
    };
  }

  app.get('/api/app/empresa-perfil/:slug', (c) => {
    // The search goes through the members, so a company without an active one is not found by its
    // slug.
    const empresa = membros(armazem).find(
      (outro) => lerPagina(armazem, outro.empresa).slug === c.req.param('slug'),
    )?.empresa;
    // A private page and an unknown slug get the same 404, so the answer does not reveal which it
    // was.
    if (!empresa || (empresa !== c.get('conta').empresa && !lerPagina(armazem, empresa).perfil_publico))
      throw new ErroDoServico(404, 'Esta empresa não tem perfil público.');
    return c.json({ ok: true, empresa: paginaDe(c, empresa) });
  });

  app.get('/api/app/empresa-perfil-meu', (c) => {
    const { empresa: numero, email, usuario } = c.get('conta');
    const empresa = paginaDe(c, numero);
    const { tipo_conta, whatsapp, email_contato, site_url, site_origem, bio, perfil_publico, especialidades } =
      lerPagina(armazem, numero);
    const site = lerSite(armazem, numero);
    const opcoes = {
      existe: armazem.lerAjuste(numero, 'site') !== undefined,
      gratis: enderecoDoSite(c, site).replace(/^https?:\/\//, ''),
      online: site.status === 'online',
      proprio: site.dominio_proprio ?? '',
    };
    return c.json({
      ok: true,
      empresa,
      edicao: {
        nome_fantasia: empresa.nome,
        tipo_conta,
        whatsapp,
        email_contato,
        site_url,
        bio,
        perfil_publico,
        especialidades,
        todas_especialidades: AREAS.map(({ id, rotulo }) => ({ id, nome: rotulo })),
      },
      completude: completudeDe(empresa),
      sugestoes: { whatsapp: usuario.telefone || null, email },
      site: { origem: site_origem, opcoes },
    });
  });

  app.put('/api/app/empresa-perfil-meu', async (c) => {
    const conta = c.get('conta');
    exigir(ehAdministrador(conta));
    const corpo = await c.req.json();
    const nome_fantasia = texto(corpo.nome_fantasia, 200);
    const pagina = {
      tipo_conta: texto(corpo.tipo_conta, 20),
      bio: texto(corpo.bio, 800),
      capa_cor: texto(corpo.capa_cor, 20),
      whatsapp: texto(corpo.whatsapp, 20),
      email_contato: texto(corpo.email_contato, 191),
      site_origem: texto(corpo.site_origem, 20),
      site_url: texto(corpo.site_url, 250),
      area_atendimento: texto(corpo.area_atendimento, 200),
      horario_atendimento: texto(corpo.horario_atendimento, 160),
      perfil_publico: corpo.perfil_publico === true,
      especialidades: areasValidas(corpo.especialidades),
    };
    // Spreading false adds no key, so only the failing fields appear, and all of them are reported
    // together. The optional group in the e-mail pattern lets an empty address through.
    const erros = {
      ...(!nome_fantasia && { nome_fantasia: ['Informe o nome da empresa.'] }),
      ...(!/^(\S[^\s@]*@\S[^\s.]*\.\S+)?$/.test(pagina.email_contato) && {
        email_contato: ['Informe um e-mail válido.'],
      }),
      ...(pagina.site_origem === 'outro' &&
        !ehEnderecoCompleto(pagina.site_url) && { site_url: ['Informe o endereço completo do site.'] }),
    };
    if (Object.keys(erros).length > 0) throw new ErroDoServico(422, 'Confira os campos.', { erros });
    // The name is kept with the company's settings and the rest with its network page, hence two
    // writes. The slug, cover picture and reviews are not in pagina and survive the merge.
    mudarPagina(armazem, conta.empresa, pagina);
    armazem.gravarAjuste(conta.empresa, 'empresa', { ...lerEmpresa(armazem, conta.empresa), nome_fantasia });
    return c.json({ ok: true });
  });

  app.on(['POST', 'DELETE'], '/api/app/empresa-perfil-meu/capa', async (c) => {
    const conta = c.get('conta');
    exigir(ehAdministrador(conta));
    // Wrapped in a function so that DELETE, which needs no file, does not parse a body.
    const guardar = async () => guardarArquivo(armazem, conta.empresa, 'capas', (await c.req.parseBody()).capa);
    const capa_url = c.req.method === 'POST' ? `/storage/${await guardar()}` : null;
    mudarPagina(armazem, conta.empresa, { capa_url });
    return c.json({ ok: true, capa_url });
  });
};
