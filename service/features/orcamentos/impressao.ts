import { acharConta, senhaConfere } from '@service/base/contas';
import { criarAlcance } from '@service/base/direitos';
import type { Rotas } from '@service/base/http';
import { pagina } from '@service/base/paginas';
import { html } from 'hono/html';
import { lerApresentacao } from './apresentacao';
import { estaAprovado } from './aprovacao';
import { resumo } from './paginas';
import { lerConteudo } from './valores';

const entrada = (queixa?: string) =>
  pagina(
    'Entre para ver o orçamento',
    html`<form method="post">
      ${queixa && html`<p class="erro" role="alert">${queixa}</p>`}
      <input name="email" type="email" aria-label="E-mail" placeholder="E-mail" autocomplete="username" required />
      <input name="senha" type="password" aria-label="Senha" placeholder="Senha" autocomplete="current-password" required />
      <button class="principal">Entrar</button>
    </form>`,
  );

/** A quote's printable page. Anybody can guess its running number, so it asks who is there. */
export const rotasDeImpressao: Rotas = ({ app, armazem }) => {
  app.get('/orcamentos/:id/pdf', (c) => c.html(entrada()));

  app.post('/orcamentos/:id/pdf', async (c) => {
    const campos = await c.req.formData();
    const conta = acharConta(armazem, String(campos.get('email')));
    if (!conta?.usuario.ativo || !senhaConfere(armazem, conta, String(campos.get('senha'))))
      return c.html(entrada('E-mail ou senha incorretos.'), 401);
    const orcamento = armazem.ler(conta.empresa, 'orcamentos', Number(c.req.param('id')));
    if (!orcamento || !criarAlcance(armazem, conta).ve('orcamentos', orcamento))
      return c.html(entrada('Este orçamento não existe ou não está ao seu alcance.'), 404);
    const conteudo = lerConteudo(armazem, conta.empresa, orcamento);
    const apresentacao = lerApresentacao(armazem, conta.empresa, orcamento);
    const versoes = estaAprovado(orcamento) && conteudo.versao ? [conteudo.versao] : conteudo.versoes;
    return c.html(
      pagina(
        `Orçamento ${orcamento.numero}`,
        html`${resumo(orcamento, conteudo, apresentacao, versoes)}
          <button class="principal" onclick="print()">Imprimir ou salvar como PDF</button>`,
        apresentacao.empresa,
      ),
    );
  });
};
