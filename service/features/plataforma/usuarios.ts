import { encerrarSessoes, mudarAcesso } from '@service/base/contas';
import { PLATAFORMA } from '@service/base/correio';
import { exigirOperador } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { lerLotes } from '@service/sync/lotes';
import { SELO_CONFIG } from '@/features/rede/selos';
import { auditar, lerAuditoria } from './auditoria';
import { online, paginar, todosOsUsuarios } from './cadastros';
import { comContagem, contarLotes, porCento } from './sincronizacao';

export const rotasDosUsuarios: Rotas = ({ app, armazem }) => {
  function usuarioDe(id: string) {
    const usuario = todosOsUsuarios(armazem).find(({ id_usuario }) => id_usuario === Number(id));
    if (!usuario) throw new ErroDoServico(404, 'Usuário não encontrado.');
    return usuario;
  }

  app.get('/api/app/dev/usuarios', (c) => {
    const filtro = c.req.query();
    const usuarios = todosOsUsuarios(armazem)
      .filter(({ last_seen_at }) => !filtro.online || online(last_seen_at))
      .filter(({ device_platform }) => !filtro.plataforma || device_platform === filtro.plataforma);
    return paginar(c, usuarios, ({ nome, email }) => [nome, email]);
  });

  app.get('/api/app/dev/suporte/usuario/:id', (c) => {
    const usuario = usuarioDe(c.req.param('id'));
    const dele = ({ usuario_id }: { usuario_id: number }) => usuario_id === usuario.id_usuario;
    const lotes = lerLotes(armazem).filter(dele);
    const { batches, total, erros } = contarLotes(lotes);
    const resumo = {
      total_batches: batches,
      total_items: total,
      total_erros: erros,
      taxa_erro_pct: porCento(erros, total),
      ultimo_sync: lotes[0]?.created_at ?? null,
    };
    const historico = lotes.slice(0, 10).map(comContagem);
    return c.json({ usuario, sync: { resumo, historico }, auditoria: lerAuditoria(armazem).filter(dele).slice(0, 15) });
  });

  app.post('/api/app/dev/usuarios/:id/force-logout', (c) => {
    const { id_usuario, id_empresa, nome } = usuarioDe(c.req.param('id'));
    encerrarSessoes(armazem, id_usuario);
    mudarAcesso(armazem, id_usuario, { derrubado: true });
    auditar(armazem, c.get('conta'), {
      acao: 'logout',
      descricao: `Encerrou as sessões de ${nome}`,
      empresa_id: id_empresa,
    });
    return c.json({ ok: true });
  });

  app.post('/api/app/perfil-social/:id/selo', async (c) => {
    exigirOperador(c.get('conta'));
    const { selo } = await c.req.json();
    if (!Object.hasOwn(SELO_CONFIG, selo)) throw new ErroDoServico(422, 'Este selo não existe.');
    armazem.gravarAjuste(PLATAFORMA, `selo:${usuarioDe(c.req.param('id')).id_usuario}`, selo);
    return c.json({ ok: true });
  });

  app.get('/api/app/dev/auditoria', (c) => {
    const pedida = c.req.query('acao');
    const acoes = lerAuditoria(armazem).filter(({ acao }) => !pedida || acao === pedida);
    return paginar(c, acoes, ({ usuario_nome, acao, descricao }) => [usuario_nome, acao, descricao]);
  });
};
