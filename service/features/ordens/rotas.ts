import { ehAdministrador, exigir, lerDoUsuario } from '@service/base/direitos';
import { type Ambiente, ErroDoServico, type Rotas } from '@service/base/http';
import type { Context } from 'hono';
import { briefing } from './briefing';
import { etapasDaEntrega, visitasPorFazer } from './entrega';
import { novaChavePublica } from './paginas';
import { resultadoDaOs } from './resultado';

/** What one order asks of the service. */
export const rotasDaOs: Rotas = ({ app, armazem }) => {
  const pedida = (c: Context<Ambiente>) => {
    const conta = c.get('conta');
    return [armazem, conta.empresa, lerDoUsuario(armazem, conta, 'os', c.req.param('id'))] as const;
  };

  app.get('/api/app/os/:id/briefing', (c) => c.json({ ok: true, ...briefing(...pedida(c)) }));
  app.get('/api/app/os/:id/entrega', (c) => c.json({ ok: true, etapas: etapasDaEntrega(...pedida(c)) }));

  app.get('/api/app/os/:id/resultado', (c) => {
    const conta = c.get('conta');
    exigir(ehAdministrador(conta) || ['administrador', 'gerente'].includes(String(conta.usuario.papel)));
    return c.json({ ok: true, ...resultadoDaOs(...pedida(c)) });
  });

  app.post('/api/app/os/:id/confirmar-visita', (c) => {
    const visitas = visitasPorFazer(...pedida(c));
    if (visitas.length === 0) throw new ErroDoServico(422, 'Esta OS não tem visita a confirmar.');
    const visita = visitas.find(({ status }) => status === 'agendado');
    if (visita)
      armazem.gravar(c.get('conta').empresa, 'agenda_visitas', {
        ...visita,
        status: 'confirmado',
        confirmado_cliente_em: armazem.agora(),
      });
    return c.json({ ok: true, marcada: visita !== undefined });
  });

  app.post('/api/app/os/:id/gerar-link-conclusao', (c) => {
    const [, empresa, os] = pedida(c);
    const chave = os._chave_conclusao ?? novaChavePublica();
    if (!os._chave_conclusao) armazem.gravar(empresa, 'os', { ...os, _chave_conclusao: chave });
    return c.json({ ok: true, link: `${new URL(c.req.url).origin}/os/${os.id}/conclusao?chave=${chave}` });
  });
};
