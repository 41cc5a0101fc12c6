import type { Armazem, Registro } from '@service/base/armazem';
import { PLATAFORMA } from '@service/base/correio';
import type { Rotas } from '@service/base/http';
import type { Secoes } from '@service/sync/resposta';

export type Aviso = {
  /** "orcamento_aprovado", "os_atribuida" … */
  tipo: string;
  titulo: string;
  corpo: string;
  /** What a tap opens: an id at the service, or the `url` of something on the network. */
  dados?: Record<string, unknown>;
  lida?: number;
  criado_em?: string;
};

/** Leaves a notification for one user, who gets it with the next pull. */
export const notificar = (armazem: Armazem, empresa: number, usuario_id: number, aviso: Aviso) =>
  armazem.gravar(empresa, 'notificacoes', { lida: 0, criado_em: armazem.agora(), ...aviso, usuario_id });

/** Tells the company's owner, unless that is the user who knows already. */
export function avisarProprietario(armazem: Armazem, empresa: number, jaSabe: number, aviso: Aviso) {
  for (const { id, proprietario } of armazem.listar(empresa, 'usuarios'))
    if (proprietario && id !== jaSabe) notificar(armazem, empresa, id, aviso);
}

const doUsuario = (armazem: Armazem, empresa: number, usuario: number, desde?: string) =>
  armazem.listar(empresa, 'notificacoes', desde).filter(({ usuario_id }) => usuario_id === usuario);

export const novidadesPublicadas = (armazem: Armazem, desde?: string) =>
  armazem.listar(PLATAFORMA, 'novidades', desde).filter(({ publicado }) => publicado !== false);

/** The platform's news are everybody's; phones tell them from the user's own notifications by a negative id. */
const comoAviso = ({ id, titulo, resumo, conteudo, created_at }: Registro) => ({
  id: -id,
  tipo: 'plataforma_novidade',
  titulo,
  corpo: resumo ?? conteudo,
  criado_em: created_at,
});

export const notificacoesNoPull: Secoes = ({ armazem, conta, desde }) => ({
  notificacoes: [
    ...doUsuario(armazem, conta.empresa, conta.id, desde).map(({ usuario_id: _, ...aviso }) => aviso),
    ...novidadesPublicadas(armazem, desde).map(comoAviso),
  ],
});

/** Read marks, and the phones that want pushes. */
export const rotasDeNotificacoes: Rotas = ({ app, armazem }) => {
  const marcar = (empresa: number, avisos: Registro[]) => {
    for (const aviso of avisos) if (!aviso.lida) armazem.gravar(empresa, 'notificacoes', { ...aviso, lida: 1 });
  };
  app.put('/api/app/notificacoes/todas-lidas', (c) => {
    const { id, empresa } = c.get('conta');
    marcar(empresa, doUsuario(armazem, empresa, id));
    return c.json({ ok: true });
  });
  app.put('/api/app/notificacoes/:id/lida', (c) => {
    const { id, empresa } = c.get('conta');
    marcar(
      empresa,
      doUsuario(armazem, empresa, id).filter((aviso) => aviso.id === Number(c.req.param('id'))),
    );
    return c.json({ ok: true });
  });

  /** A phone belongs to who registered it last. */
  const esquecerAparelho = (token: unknown) => {
    for (const aparelho of armazem.listar(PLATAFORMA, 'aparelhos'))
      if (aparelho.token === token) armazem.excluir(PLATAFORMA, 'aparelhos', aparelho.id);
  };
  app.post('/api/app/push-token', async (c) => {
    const { token, plataforma } = await c.req.json<{ token: unknown; plataforma: unknown }>();
    esquecerAparelho(token);
    armazem.gravar(PLATAFORMA, 'aparelhos', { token, plataforma, usuario_id: c.get('conta').id });
    return c.json({ ok: true });
  });
  app.delete('/api/app/push-token', async (c) => {
    esquecerAparelho((await c.req.json<{ token: unknown }>()).token);
    return c.json({ ok: true });
  });
};
