import type { Registro } from '@service/base/armazem';
import { exigir, lerDoUsuario, pode } from '@service/base/direitos';
import type { Rotas } from '@service/base/http';
import type { Dados } from '@service/sync/envio';

const TABELA = 'contas_bancarias';
const CONTAS = '/api/app/contas-bancarias';

/** The bank accounts and PIX keys into which clients pay; at most one is the default. */
export const rotasDeContas: Rotas = ({ app, armazem }) => {
  const gravar = (empresa: number, dados: Partial<Registro>) =>
    armazem.transacao(() => {
      const conta = armazem.gravar(empresa, TABELA, { ...dados, padrao: dados.padrao ? 1 : 0 });
      for (const outra of armazem.listar(empresa, TABELA))
        if (conta.padrao && outra.padrao && outra.id !== conta.id)
          armazem.gravar(empresa, TABELA, { ...outra, padrao: 0 });
      return conta.id;
    });

  app.use(`${CONTAS}/*`, async (c, seguir) => {
    exigir(pode(c.get('conta'), 'financeiro'));
    await seguir();
  });

  app.get(CONTAS, (c) => c.json(armazem.listar(c.get('conta').empresa, TABELA)));

  app.post(CONTAS, async (c) => {
    const { empresa } = c.get('conta');
    const { id: _id, client_uuid, ...dados } = await c.req.json<Dados>();
    const nova = () => gravar(empresa, { ...dados, criado_em: armazem.agora() });
    return c.json({ ok: true, id: armazem.umaVez(empresa, client_uuid && `${TABELA}:${client_uuid}`, nova) });
  });

  app.put(`${CONTAS}/:id`, async (c) => {
    const conta = c.get('conta');
    const dados = await c.req.json<Dados>();
    const antes = lerDoUsuario(armazem, conta, TABELA, c.req.param('id'));
    // Taken whole: what is left out is blank.
    gravar(conta.empresa, { criado_em: antes.criado_em, ...dados, id: antes.id });
    return c.json({ ok: true });
  });

  app.post(`${CONTAS}/:id/padrao`, (c) => {
    const conta = c.get('conta');
    gravar(conta.empresa, { ...lerDoUsuario(armazem, conta, TABELA, c.req.param('id')), padrao: 1 });
    return c.json({ ok: true });
  });

  app.delete(`${CONTAS}/:id`, (c) => {
    armazem.excluir(c.get('conta').empresa, TABELA, Number(c.req.param('id')));
    return c.json({ ok: true });
  });
};
