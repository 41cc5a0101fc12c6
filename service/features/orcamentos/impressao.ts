import { lerDoUsuario } from '@service/base/direitos';
import type { Rotas } from '@service/base/http';
import { paginaComSenha } from '@service/base/paginaComSenha';
import { pagina } from '@service/base/paginas';
import { html } from 'hono/html';
import { lerApresentacao } from './apresentacao';
import { estaAprovado } from './aprovacao';
import { resumo } from './paginas';
import { lerConteudo } from './valores';

const ENTRADA = {
  titulo: 'Ver orçamento',
  convite: 'Entre com a sua conta para ver o orçamento.',
  botao: 'Entrar',
};

/** A quote's printable page. Anybody can guess its running number, so it asks who is there. */
export const rotasDeImpressao: Rotas = ({ app, armazem }) =>
  paginaComSenha({ app, armazem }, '/orcamentos/:id/pdf', ENTRADA, (c, conta) => {
    const orcamento = lerDoUsuario(armazem, conta, 'orcamentos', c.req.param('id'));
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
