import { ehAdministrador, exigir } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { notificar } from '@service/features/notificacoes/rotas';
import { lerConteudo } from './valores';

export const PEDIDOS_DE_DESCONTO = 'aprovacoes_desconto';
const ENDERECO = '/api/app/orcamentos/aprovacoes-desconto';

/** Sellers' requests for a discount beyond their limit, which administrators decide. */
export const rotasDeDescontos: Rotas = ({ app, armazem }) => {
  app.get(ENDERECO, (c) => {
    const conta = c.get('conta');
    exigir(ehAdministrador(conta));
    const pendencias = armazem.listar(conta.empresa, PEDIDOS_DE_DESCONTO).flatMap((pedido) => {
      const orcamento = armazem.ler(conta.empresa, 'orcamentos', Number(pedido.orcamento_id));
      if (pedido.decisao || !orcamento) return [];
      const { id, desconto_pct_solicitado, created_at } = pedido;
      return {
        id,
        desconto_pct_solicitado,
        created_at,
        numero: orcamento.numero,
        cliente_nome: orcamento.cliente_nome,
        total: lerConteudo(armazem, conta.empresa, orcamento).valor,
        usuario_nome: armazem.ler(conta.empresa, 'usuarios', Number(pedido.usuario_id))?.nome,
      };
    });
    return c.json({ ok: true, pendencias, total: pendencias.length });
  });

  app.post(`${ENDERECO}/:id/:acao{aprovar|rejeitar}`, (c) => {
    const conta = c.get('conta');
    const { empresa } = conta;
    exigir(ehAdministrador(conta));
    const pedido = armazem.ler(empresa, PEDIDOS_DE_DESCONTO, Number(c.req.param('id')));
    if (!pedido) throw new ErroDoServico(404, 'Este pedido não existe.');
    if (pedido.decisao) throw new ErroDoServico(409, 'Este pedido já foi decidido.');
    const decisao = c.req.param('acao') === 'aprovar' ? 'aprovado' : 'rejeitado';
    const numero = armazem.ler(empresa, 'orcamentos', Number(pedido.orcamento_id))?.numero ?? '';
    armazem.transacao(() => {
      armazem.gravar(empresa, PEDIDOS_DE_DESCONTO, { ...pedido, decisao, decidido_por: conta.id });
      notificar(armazem, empresa, Number(pedido.usuario_id), {
        tipo: 'orcamento_desconto',
        titulo: `Desconto ${decisao}`,
        corpo: `O seu pedido de desconto no orçamento ${numero} foi ${decisao}.`,
        dados: { orcamento_id: pedido.orcamento_id },
      });
    });
    return c.json({ ok: true });
  });
};
