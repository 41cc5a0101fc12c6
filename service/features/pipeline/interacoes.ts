import type { Registro } from '@service/base/armazem';
import { lerDoUsuario } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';

const mostrar = ({ id, tipo, descricao, usuario_nome, criado_em }: Registro) => ({
  id,
  tipo,
  descricao,
  usuario_nome,
  created_at: criado_em,
});

/** The log of what was said and done about a quote, the newest first. */
export const rotasDeInteracoes: Rotas = ({ app, armazem }) => {
  app.get('/api/app/pipeline/:id/interacoes', (c) => {
    const conta = c.get('conta');
    const { id } = lerDoUsuario(armazem, conta, 'orcamentos', c.req.param('id'));
    return c.json({
      ok: true,
      interacoes: armazem.filhos(conta.empresa, 'pipeline_interacoes', [id]).reverse().map(mostrar),
    });
  });

  app.post('/api/app/pipeline/:id/interacoes', async (c) => {
    const conta = c.get('conta');
    const { tipo = 'nota', descricao } = await c.req.json();
    const { id } = lerDoUsuario(armazem, conta, 'orcamentos', c.req.param('id'));
    if (!descricao) throw new ErroDoServico(422, 'Descreva a interação.');
    const interacao = armazem.gravar(conta.empresa, 'pipeline_interacoes', {
      orcamento_id: id,
      tipo,
      descricao,
      usuario_nome: conta.usuario.nome,
      criado_em: armazem.agora(),
    });
    return c.json({ ok: true, interacao: mostrar(interacao) });
  });

  app.delete('/api/app/pipeline/interacoes/:id', (c) => {
    const conta = c.get('conta');
    const { id } = lerDoUsuario(armazem, conta, 'pipeline_interacoes', c.req.param('id'));
    return c.json({ ok: armazem.excluir(conta.empresa, 'pipeline_interacoes', id) });
  });
};
