import { exigir, pode } from './direitos';
import { ErroDoServico, type Rotas } from './rotas';
import { reservarRecibos } from './sync/regras/recibos';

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
