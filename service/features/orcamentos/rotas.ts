import type { Registro } from '@service/base/armazem';
import { exigir, lerDoUsuario, pode } from '@service/base/direitos';
import { type Ambiente, ErroDoServico, type Rotas } from '@service/base/http';
import type { Context } from 'hono';
import { desfazerAprovacao, estaAprovado, gerarOs } from './aprovacao';
import { caminhoDoLink } from './link';

const ORCAMENTO = '/api/app/orcamentos/:id';

function exigirAprovado(orcamento: Registro) {
  if (!estaAprovado(orcamento)) throw new ErroDoServico(422, 'Este orçamento ainda não foi aprovado.');
}

/** What only the service does for a quote: its link, its approval, its order and its payment. */
export const rotasDeOrcamentos: Rotas = ({ app, armazem }) => {
  /** Answers with what `fazer` makes of the quote that the address names. */
  const responder = (
    c: Context<Ambiente>,
    permissao: string,
    fazer: (orcamento: Registro, empresa: number) => unknown,
  ) => {
    const conta = c.get('conta');
    exigir(pode(conta, permissao));
    const orcamento = lerDoUsuario(armazem, conta, 'orcamentos', c.req.param('id'));
    return c.json(
      Object.assign(
        { ok: true },
        armazem.transacao(() => fazer(orcamento, conta.empresa)),
      ),
    );
  };

  app.get(`${ORCAMENTO}/approval-link`, (c) =>
    responder(c, 'orcamentos', (orcamento, empresa) => {
      const caminho = caminhoDoLink(armazem, empresa, orcamento);
      return caminho ? { link: new URL(caminho, c.req.url).href } : { ok: false };
    }),
  );

  app.get(`${ORCAMENTO}/aprovacao`, (c) =>
    responder(c, 'orcamentos', ({ _aprovacao = null }) => ({ data: _aprovacao })),
  );

  app.post(`${ORCAMENTO}/aprovacao/desfazer`, (c) =>
    responder(c, 'orcamento_aprovar', (orcamento, empresa) => desfazerAprovacao(armazem, empresa, orcamento)),
  );

  app.post(`${ORCAMENTO}/gerar-os`, (c) =>
    responder(c, 'orcamentos', (orcamento, empresa) => {
      exigirAprovado(orcamento);
      return { id: gerarOs(armazem, empresa, orcamento).id };
    }),
  );

  app.get(`${ORCAMENTO}/pagamento/status`, (c) =>
    responder(c, 'orcamentos', ({ _pagamento }) => Object.assign({ pago: Boolean(_pagamento) }, _pagamento)),
  );

  app.post(`${ORCAMENTO}/pagamento/marcar`, async (c) => {
    const { meio } = await c.req.json<{ meio?: unknown }>();
    return responder(c, 'pagamento_receber', (orcamento, empresa) => {
      exigirAprovado(orcamento);
      if (typeof meio !== 'string' || !meio) throw new ErroDoServico(422, 'Informe como o pagamento foi recebido.');
      armazem.gravar(empresa, 'orcamentos', { ...orcamento, _pagamento: { meio, em: armazem.agora() } });
    });
  });

  app.post(`${ORCAMENTO}/pagamento/desfazer`, (c) =>
    responder(c, 'pagamento_receber', (orcamento, empresa) => {
      armazem.gravar(empresa, 'orcamentos', { ...orcamento, _pagamento: null });
    }),
  );
};
