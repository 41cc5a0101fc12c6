/*
 * Stores a financial entry for an account that has the 'financeiro' right and answers with its id.
 */
import { exigir, pode } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';

/** Financial entries made on a phone. */
export const rotasDeLancamentos: Rotas = ({ app, armazem }) => {
  app.post('/api/app/lancamentos', async (c) => {
    const conta = c.get('conta');
    exigir(pode(conta, 'financeiro'));
    const { tipo, categoria, descricao, valor, data, forma_pagamento, observacoes, client_uuid } = await c.req.json();
    // A missing `valor` becomes NaN and is refused; numeric text such as "12.5" passes and is
    // stored as it was sent.
    if (!descricao || !data || !Number.isFinite(Number(valor)))
      throw new ErroDoServico(422, 'Informe a descrição, o valor e a data do lançamento.');
    const dados = { tipo, categoria, descricao, valor, data, forma_pagamento, observacoes };
    const criar = () => armazem.gravar(conta.empresa, 'lancamentos', { ...dados, criado_em: armazem.agora() }).id;
    // The prefix keeps these keys apart from those of other tables.
    return c.json({ ok: true, id: armazem.umaVez(conta.empresa, client_uuid && `lancamentos:${client_uuid}`, criar) });
  });
};
