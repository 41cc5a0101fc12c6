/*
 * Lets somebody signed in to the app edit the site's appearance on a plain page outside it. The
 * app asks for a link, the link is exchanged for a session, and the session's key in the path then
 * names the company on each request. Links and sessions are two separate sets of keys, so one
 * cannot stand in for the other. Saving and showing share one route.
 */
import { randomUUID } from 'node:crypto';
import type { Rotas } from '@service/base/http';
import { pagina } from '@service/base/paginas';
import { html } from 'hono/html';
import { empresaDoSite, gravarSite, lerSite } from './site';

const MINUTO_MS = 60_000;

/** Keys that stand for a company until their time is up. */
function criarChaves(duracaoMs: number) {
  // Held in memory, so a restart of the service ends open links and sessions.
  const chaves = new Map<string, { empresa: number; vence: number }>();
  return {
    dar(empresa: number) {
      const chave = randomUUID();
      chaves.set(chave, { empresa, vence: Date.now() + duracaoMs });
      return chave;
    },
    empresaDe(chave: string) {
      const dono = chaves.get(chave);
      // An unknown key and an expired one give the same undefined, so callers handle both in one
      // way.
      return dono && dono.vence > Date.now() ? dono.empresa : undefined;
    },
    gastar: (chave: string) => chaves.delete(chave),
  };
}

/** The site's editor: a page that saves by itself, entered through a link that works once. */
export const rotasDoEditorDoSite: Rotas = ({ app, armazem }) => {
  const links = criarChaves(5 * MINUTO_MS);
  // The hour runs from the moment of entry; saving does not extend it.
  const sessoes = criarChaves(60 * MINUTO_MS);

  app.post('/api/app/meu-site/editor-link', (c) =>
    c.json({ ok: true, caminho: `/editor-do-site/entrar/${links.dar(empresaDoSite(c))}` }),
  );

  app.get('/editor-do-site/entrar/:link', (c) => {
    const empresa = links.empresaDe(c.req.param('link'));
    // Spent after it is read, as the other order would find nothing. A second visit with the same
    // link therefore gets the 410 page.
    links.gastar(c.req.param('link'));
    if (!empresa) return c.html(pagina('Link expirado', html`<p>Abra o editor de novo pelo aplicativo.</p>`), 410);
    return c.redirect(`/editor-do-site/${sessoes.dar(empresa)}`);
  });

  app.get('/login/editor-do-site', (c) =>
    c.html(pagina('Sessão encerrada', html`<p>Abra o editor de novo pelo aplicativo.</p>`)),
  );

  app.on(['GET', 'POST'], '/editor-do-site/:sessao', async (c) => {
    const empresa = sessoes.empresaDe(c.req.param('sessao'));
    if (!empresa) return c.redirect('/login/editor-do-site');
    const salvou = c.req.method === 'POST';
    if (salvou) {
      const { cor, descricao, manutencao } = await c.req.parseBody();
      // A full value such as #0e7490 passes, while #fff gives false. Spreading false adds nothing,
      // so a bad colour is left out and the other fields are still saved.
      const corValida = /^#[\da-f]{6}$/i.test(String(cor)) && { cor: String(cor) };
      // Browsers do not send an unticked checkbox, so a missing manutencao means off.
      gravarSite(armazem, empresa, {
        ...corValida,
        descricao: String(descricao ?? ''),
        manutencao: Boolean(manutencao),
      });
    }
    // Read after the save, so the form shows what is stored and not what was sent.
    const { cor, descricao, manutencao } = lerSite(armazem, empresa);
    // Any change submits the whole form, which is why the handler can expect the three fields
    // together.
    const formulario = html`<form method="post" onchange="this.submit()">
      <p><label>Texto de apresentação <input name="descricao" value="${descricao}" /></label></p>
      <p><label>Cor <input name="cor" type="color" value="${cor}" style="height: 52px" /></label></p>
      <p><label><input name="manutencao" type="checkbox" style="width: auto" ${manutencao && 'checked'} /> Modo manutenção</label></p>
      <small>${salvou && 'Alterações salvas.'}</small>
    </form>`;
    return c.html(pagina('Aparência do site', formulario));
  });
};
