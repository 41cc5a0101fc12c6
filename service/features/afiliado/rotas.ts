import type { Rotas } from '@service/base/http';

/** Companies that bring in others for a commission. */
export const rotasDeAfiliados: Rotas = ({ app, armazem }) => {
  app.get('/api/app/afiliado/status', (c) =>
    c.json({ ok: true, afiliado: armazem.lerAjuste<boolean>(c.get('conta').empresa, 'afiliado') ?? false }),
  );
};
