import type { Rotas } from '@service/base/http';

/** The professionals' network. Whether it is released is one setting for everybody, also before signing in. */
export const rotasDaRede: Rotas = ({ app, armazem }) => {
  app.get('/api/app/brovelabook/estado', (c) =>
    c.json({ ok: true, liberado: armazem.lerAjuste<boolean>(0, 'brovelabook_liberado') ?? false }),
  );
};
