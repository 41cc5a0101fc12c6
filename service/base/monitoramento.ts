import { ErroDoServico, type Rotas } from './http';

/** Adds up the incidents that the phones report, by kind. */
export const rotasDeMonitoramento: Rotas = ({ app, armazem }) => {
  app.post('/api/app/monitoramento/eventos', async (c) => {
    const { eventos } = await c.req.json();
    if (!Array.isArray(eventos)) throw new ErroDoServico(422, 'Envie a lista de eventos.');
    for (const { tipo, quantidade } of eventos) armazem.proximo(`incidentes:${tipo}`, Number(quantidade));
    return c.json({ ok: true });
  });
};
