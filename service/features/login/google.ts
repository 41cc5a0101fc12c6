import { createHash, randomBytes } from 'node:crypto';
import { contaPorEmail, contasDaEmpresa, criarEmpresa, mudarAcesso } from '@service/base/contas';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { pagina } from '@service/base/paginas';
import { EMPRESA_DEMO } from '@service/demo/semeador';
import { html } from 'hono/html';
import { entrar } from './acessos';

const RETORNO_DO_APP = 'kolvimart:/oauthredirect';

/**
 * Stands in for Google's own page. As there, the browser ends at the app's return address with a code that is good
 * once, for a short while, and only together with the verifier whose challenge opened the page.
 */
export const rotasDoGoogle: Rotas = ({ app, armazem }) => {
  const autorizacoes = new Map<string, { desafio: string; nome: string; email: string; vence: number }>();

  app.get('/auth/google', (c) => {
    const desafio = html`<input type="hidden" name="desafio" value="${c.req.query('challenge') ?? ''}" />`;
    const contas = contasDaEmpresa(armazem, EMPRESA_DEMO).map(
      ({ email, usuario }) =>
        html`<button name="email" value="${email}">${String(usuario.nome)}<small>${email}</small></button>`,
    );
    return c.html(
      pagina(
        'Entrar com o Google',
        html`<p>O serviço local não fala com o Google. Escolha quem está entrando.</p>
          <form method="post">${desafio}${contas}</form>
          <form method="post">
            ${desafio}
            <input name="nome" placeholder="Nome" aria-label="Nome" required />
            <input name="email" type="email" placeholder="E-mail" aria-label="E-mail" required />
            <button class="principal">Usar outra conta</button>
          </form>
          <form method="post"><button>Cancelar</button></form>`,
      ),
    );
  });

  app.post('/auth/google', async (c) => {
    const { desafio, nome, email } = await c.req.parseBody();
    const codigo = randomBytes(24).toString('base64url');
    if (email)
      autorizacoes.set(codigo, {
        desafio: String(desafio),
        nome: String(nome),
        email: String(email),
        vence: Date.now() + 120_000,
      });
    // A phone follows the address into the app. In a browser, the page that opened this one receives it: the app as
    // this service serves it, or as the development server does.
    return c.html(
      pagina(
        'Voltando ao aplicativo…',
        html`<p><a href="${RETORNO_DO_APP}?${email ? `code=${codigo}` : 'error=cancelled'}">Abrir o Brovela App</a></p>
          <script>
            const retorno = document.querySelector('a').href;
            const origens = [location.origin, 'http://localhost:8081'];
            if (opener) for (const origem of origens) opener.postMessage({ retorno }, origem);
            else location.replace(retorno);
          </script>`,
      ),
    );
  });

  app.post('/api/app/auth/google/exchange', async (c) => {
    const { code, verifier } = await c.req.json();
    const autorizacao = autorizacoes.get(code);
    autorizacoes.delete(code);
    const desafio = createHash('sha256').update(String(verifier)).digest('base64url');
    if (!autorizacao || autorizacao.vence < Date.now() || autorizacao.desafio !== desafio)
      throw new ErroDoServico(422, 'A autorização do Google venceu. Tente de novo.');
    const { nome, email } = autorizacao;
    const conta =
      contaPorEmail(armazem, email) ??
      criarEmpresa(armazem, { nome, email, senha: randomBytes(24).toString('hex') }, { nome }, { primeiroLogin: true });
    mudarAcesso(armazem, conta.id, { emailPendente: false });
    return c.json(entrar(armazem, c, conta));
  });
};
