import { exigir, pode } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { reservarRecibos } from './regras';

/** Numbers that a phone may give to receipts without asking again. */
export const rotasDeRecibos: Rotas = ({ app, armazem }) => {
  app.post('/api/app/recibos/reservar-numeros', async (c) => {
    const conta = c.get('conta');
    exigir(pode(conta, 'recibos'));
    const { quantidade } = await c.req.json();
    if (!Number.isInteger(quantidade) || quantidade < 1 || quantidade > 1000)
      throw new ErroDoServico(422, 'Peça de 1 a 1.000 números.');
    return c.json({ ok: true, ...reservarRecibos(armazem, conta.empresa, quantidade) });
  });
};
