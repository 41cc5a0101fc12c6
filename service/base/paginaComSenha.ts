import type { Context } from 'hono';
import { html } from 'hono/html';
import { contaDoToken, encerrarSessao } from './contas';
import { ErroDoServico, type Rotas } from './http';
import { pagina } from './paginas';

type Conta = NonNullable<ReturnType<typeof contaDoToken>>;
type Dizeres = { titulo: string; convite?: string; botao?: string };

/** A page that the phone's browser opens. The browser knows nothing of the app's session, so it asks who is there. */
export function paginaComSenha(
  { app, armazem }: Pick<Parameters<Rotas>[0], 'app' | 'armazem'>,
  caminho: string,
  { titulo, convite = 'Entre com a sua conta para baixar a planilha.', botao = 'Baixar planilha' }: Dizeres,
  responder: (c: Context, conta: Conta) => Response | Promise<Response>,
) {
  const formulario = (queixa = '') =>
    pagina(
      titulo,
      html`<p>${convite}</p>
        <form method="post">
          <p class="erro" role="alert">${queixa}</p>
          <input name="login" type="email" autocomplete="username" aria-label="E-mail" placeholder="E-mail" required />
          <input name="senha" type="password" autocomplete="current-password" aria-label="Senha" placeholder="Senha" required />
          <button class="principal">${botao}</button>
        </form>`,
    );
  app.get(caminho, (c) => c.html(formulario()));
  app.post(caminho, async (c) => {
    const entrada = await app.request(
      '/api/app/login',
      {
        method: 'POST',
        headers: { 'user-agent': c.req.header('user-agent') ?? '' },
        body: JSON.stringify(await c.req.parseBody()),
      },
      c.env,
    );
    const { token, erro } = await entrada.json();
    const conta = token && contaDoToken(armazem, token);
    if (!conta) return c.html(formulario(erro), 401);
    encerrarSessao(armazem, token);
    try {
      return await responder(c, conta);
    } catch (recusa) {
      if (!(recusa instanceof ErroDoServico)) throw recusa;
      return c.html(formulario(recusa.message), recusa.status);
    }
  });
}

/** A text that a spreadsheet would run as a formula gets an apostrophe; telephones may begin with "+". */
const celula = (valor: unknown) => {
  const texto = String(valor ?? '');
  return `"${(/^([=@\t\r]|[-+].*[^-\d\s()])/.test(texto) ? `'${texto}` : texto).replaceAll('"', '""')}"`;
};

/** For spreadsheets in Brazil: semicolons, and a mark that tells them the encoding. */
export function planilha(
  c: Context,
  arquivo: string,
  colunas: Record<string, string>,
  registros: readonly Record<string, unknown>[],
) {
  const linhas = [
    Object.values(colunas),
    ...registros.map((registro) => Object.keys(colunas).map((coluna) => registro[coluna])),
  ];
  return c.body(`\uFEFF${linhas.map((linha) => linha.map(celula).join(';')).join('\r\n')}`, 200, {
    'content-type': 'text/csv; charset=utf-8',
    'content-disposition': `attachment; filename="${arquivo}"`,
  });
}
