import { lerEmpresa } from '@service/base/contas';
import type { Rotas } from '@service/base/http';
import { pagina } from '@service/base/paginas';
import type { Context } from 'hono';
import { html } from 'hono/html';
import { donoDoSlug, gravarSite, lerSite } from './site';

const comNegrito = (texto: string) => texto.split('**').map((parte, i) => (i % 2 ? html`<b>${parte}</b>` : parte));

/** A page's light markup: section titles, items of a list, bold. */
const marcado = (texto: string) =>
  texto
    .split('\n')
    .filter(Boolean)
    .map((linha) => {
      if (linha.startsWith('## ')) return html`<h2>${linha.slice(3)}</h2>`;
      return linha.startsWith('- ') ? html`<li>${comNegrito(linha.slice(2))}</li>` : html`<p>${comNegrito(linha)}</p>`;
    });

/** The site as its visitors see it. */
export const rotasPublicasDoSite: Rotas = ({ app, armazem }) => {
  const noAr = (c: Context) => {
    const empresa = donoDoSlug(armazem, c.req.param('slug') ?? '');
    const site = empresa && lerSite(armazem, empresa);
    return site && site.status === 'online' && !site.manutencao ? { empresa, site } : undefined;
  };
  const foraDoAr = (c: Context) => c.html(pagina('Página fora do ar', html`<p>Volte mais tarde.</p>`), 404);
  const publicadas = (empresa: number) =>
    armazem.listar(empresa, 'site_paginas').filter(({ status }) => status === 'publicada');

  app.get('/s/:slug/p/:id', (c) => {
    const aberto = noAr(c);
    const texto = aberto && publicadas(aberto.empresa).find(({ id }) => id === Number(c.req.param('id')));
    return texto ? c.html(pagina(String(texto.titulo), html`${marcado(String(texto.conteudo ?? ''))}`)) : foraDoAr(c);
  });

  app.get('/s/:slug/*', (c) => {
    const aberto = noAr(c);
    if (!aberto) return foraDoAr(c);
    const { empresa, site } = aberto;
    gravarSite(armazem, empresa, { visitas: site.visitas + 1 });
    const { nome_fantasia, razao_social } = lerEmpresa(armazem, empresa);
    const banners = armazem.listar(empresa, 'site_banners').filter(({ ativo }) => ativo);
    const produtos = armazem
      .listar(empresa, 'catalogo')
      .filter(({ publicar_no_site, ativo }) => publicar_no_site && ativo);
    const conteudo = html`${banners.map(({ imagem }) => html`<img src="${imagem}" alt="" width="100%" />`)}
      <p>${site.descricao}</p>
      <ul>${produtos.map(({ descricao }) => html`<li>${descricao}</li>`)}</ul>
      <form method="post" action="/s/${site.slug}">
        <input name="nome" placeholder="Seu nome" required />
        <input name="telefone" placeholder="Telefone" required />
        <input name="mensagem" placeholder="Como podemos ajudar?" />
        <button class="principal" style="background: ${site.cor}">Enviar</button>
      </form>
      ${publicadas(empresa).map(({ id, titulo }) => html`<p><a href="/s/${site.slug}/p/${id}">${titulo}</a></p>`)}`;
    return c.html(pagina(String(nome_fantasia || razao_social), conteudo));
  });

  app.post('/s/:slug', async (c) => {
    const aberto = noAr(c);
    if (!aberto) return foraDoAr(c);
    const corpo = await c.req.parseBody();
    const [nome, telefone, mensagem] = ['nome', 'telefone', 'mensagem'].map((campo) =>
      String(corpo[campo] ?? '').slice(0, 500),
    );
    armazem.gravar(aberto.empresa, 'site_contatos', { nome, telefone, mensagem, created_at: armazem.agora() });
    return c.html(pagina('Mensagem enviada', html`<p>Entraremos em contato em breve.</p>`));
  });
};
