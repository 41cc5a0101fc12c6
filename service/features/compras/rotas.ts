import type { Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { enviarEmail } from '@service/base/correio';
import { ehAdministrador, exigir, lerDoUsuario, pode } from '@service/base/direitos';
import { osEncerrada } from '@service/base/estados';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { movimentarEstoque } from '@service/features/catalogo/estoque';
import { arredondar } from '@/core/numeros';
import { solicitacoesDe } from './solicitante';

type Dados = Record<string, unknown>;

const ehComprador = (conta: Conta) =>
  ehAdministrador(conta) || conta.usuario.papel === 'gerente' || pode(conta, 'compras');

/** Where an order may go from each status. Approval and payment have requests of their own. */
const PASSOS: Readonly<Record<string, readonly string[]>> = {
  rascunho: ['pendente'],
  pendente: ['cancelado'],
  aprovado: ['enviado', 'recebido'],
  enviado: ['recebido'],
};
const DATAS: Readonly<Record<string, string>> = { enviado: 'data_envio', recebido: 'data_recebimento' };

/** Purchase orders: from the request to the payment. */
export const rotasDeCompras: Rotas = ({ app, armazem }) => {
  const mudar = (conta: Conta, pedido: Registro, mudancas: Dados) =>
    armazem.gravar(conta.empresa, 'pedidos_compra', { ...pedido, ...mudancas, atualizado_em: armazem.agora() });
  const itensDe = (conta: Conta, pedido: Registro) => armazem.filhos(conta.empresa, 'pedido_compra_itens', [pedido.id]);

  function lerPedido(conta: Conta, id: string, ...situacoes: string[]) {
    const pedido = lerDoUsuario(armazem, conta, 'pedidos_compra', id);
    if (!situacoes.includes(String(pedido.status)))
      throw new ErroDoServico(422, `O pedido está como "${pedido.status}" e não aceita esta mudança.`);
    return pedido;
  }

  /** What came in, or went out, of each product of an order. */
  function movimentar(conta: Conta, pedido: Registro, sentido: 1 | -1) {
    for (const { id_item_catalogo: id, quantidade } of itensDe(conta, pedido))
      movimentarEstoque(armazem, conta.empresa, id, sentido * Number(quantidade), `Pedido ${pedido.numero}`);
  }

  /** The balance without what quotes were served from it: that leaves the stock with their orders. */
  function saldoLivre(conta: Conta, { id, estoque_atual }: Registro) {
    const ordens = armazem.listar(conta.empresa, 'os').filter((os) => os.orcamento_id && !osEncerrada(os.status));
    const separadas = armazem
      .listar(conta.empresa, 'pedidos_compra')
      .filter((p) => p.status === 'atendido_estoque' && ordens.some((os) => os.orcamento_id === p.id_orcamento))
      .flatMap((pedido) => itensDe(conta, pedido).filter((linha) => linha.id_item_catalogo === id));
    return separadas.reduce((saldo, { quantidade }) => saldo - Number(quantidade), Number(estoque_atual));
  }

  app.post('/api/app/compras', async (c) => {
    const conta = c.get('conta');
    const { itens, client_uuid, enviar_para_aprovacao, ...dados } = await c.req.json<Dados>();
    if (!Array.isArray(itens) || itens.length === 0) throw new ErroDoServico(422, 'Inclua pelo menos um item.');
    const { obs = null, data_necessidade = null, id_os = null, id_orcamento = null, motivo = null } = dados;
    const criar = () => {
      const ano = new Date().getFullYear();
      const sequencia = armazem.proximo(`compras:${conta.empresa}:${ano}`);
      const linhas = itens.map((item: Dados) => ({
        ...item,
        total: arredondar((Number(item.quantidade) || 1) * (Number(item.valor_unitario) || 0)),
      }));
      const pedido = mudar(conta, {} as Registro, {
        numero: `PC-${String(sequencia).padStart(4, '0')}/${ano}`,
        status: enviar_para_aprovacao ? 'pendente' : 'rascunho',
        obs,
        data_necessidade,
        id_os,
        id_orcamento,
        motivo,
        total: linhas.reduce((soma, { total }) => soma + total, 0),
        solicitante_nome: conta.usuario.nome,
        id_usuario_solicitante: conta.id,
        criado_em: armazem.agora(),
      });
      for (const linha of linhas)
        armazem.gravar(conta.empresa, 'pedido_compra_itens', { ...linha, id: undefined, id_pedido: pedido.id });
      return { ok: true, id: pedido.id, numero: pedido.numero, status: pedido.status };
    };
    const chave = client_uuid && `compras:${conta.id}:${client_uuid}`;
    return c.json(armazem.transacao(() => armazem.umaVez(conta.empresa, chave, criar)));
  });

  app.post('/api/app/compras/:id/status', async (c) => {
    const conta = c.get('conta');
    const { status } = await c.req.json();
    const id = Number(c.req.param('id'));
    const pedido =
      solicitacoesDe(armazem, conta).find((seu) => seu.id === id) ?? lerDoUsuario(armazem, conta, 'pedidos_compra', id);
    if (pedido.status === status) return c.json({ ok: true }); // sent again after a lost answer
    const doSolicitante = ['pendente', 'cancelado'].includes(status) && pedido.id_usuario_solicitante === conta.id;
    exigir(doSolicitante || ehComprador(conta));
    if (!PASSOS[String(pedido.status)]?.includes(status))
      throw new ErroDoServico(422, `O pedido está como "${pedido.status}" e não pode passar a "${status}".`);
    armazem.transacao(() => {
      const data = DATAS[status];
      mudar(conta, pedido, { status, ...(data && { [data]: armazem.agora() }) });
      if (status !== 'recebido') return;
      movimentar(conta, pedido, 1);
      for (const item of itensDe(conta, pedido))
        armazem.gravar(conta.empresa, 'pedido_compra_itens', { ...item, quantidade_recebida: item.quantidade });
    });
    return c.json({ ok: true });
  });

  app.post('/api/app/compras/:id/aprovar', async (c) => {
    const conta = c.get('conta');
    exigir(ehComprador(conta));
    const { fornecedor, fornecedor_contato = null } = await c.req.json();
    if (!fornecedor) throw new ErroDoServico(422, 'Informe o fornecedor para aprovar.');
    const pedido = lerPedido(conta, c.req.param('id'), 'pendente', 'aprovado');
    // The approval names no prices: a catalogue item that came without one is bought at its cost.
    const linhas = itensDe(conta, pedido).map((linha) => {
      const item = armazem.ler(conta.empresa, 'catalogo', Number(linha.id_item_catalogo));
      const valor_unitario = Number(linha.valor_unitario) || Number(item?.custo) || 0;
      const total = arredondar(Number(linha.quantidade) * valor_unitario);
      return armazem.gravar(conta.empresa, 'pedido_compra_itens', { ...linha, valor_unitario, total });
    });
    mudar(conta, pedido, {
      total: arredondar(linhas.reduce((soma, { total }) => soma + Number(total), 0)),
      status: 'aprovado',
      fornecedor,
      fornecedor_contato,
      aprovador_nome: conta.usuario.nome,
      id_usuario_aprovador: conta.id,
      data_aprovacao: pedido.data_aprovacao ?? armazem.agora(),
    });
    return c.json({ ok: true });
  });

  app.post('/api/app/compras/:id/pagamento', async (c) => {
    const conta = c.get('conta');
    exigir(ehComprador(conta));
    const { valor, forma_pagamento, data } = await c.req.json();
    const pedido = lerPedido(conta, c.req.param('id'), 'aprovado', 'recebido', 'pago');
    if (pedido.id_lancamento) return c.json({ ok: true }); // sent again after a lost answer
    const { id } = armazem.gravar(conta.empresa, 'lancamentos', {
      tipo: 'despesa',
      categoria: 'Compras',
      descricao: `Pedido ${pedido.numero}`,
      valor: Number(valor) || pedido.total, // paid before the phone had learnt the prices of the approval
      data,
      forma_pagamento,
    });
    mudar(conta, pedido, { status: 'pago', data_pagamento: data, id_lancamento: id });
    return c.json({ ok: true });
  });

  app.post('/api/app/compras/:id/atender-estoque', (c) => {
    const conta = c.get('conta');
    exigir(ehComprador(conta));
    const pedido = lerPedido(conta, c.req.param('id'), 'pendente');
    const falta = itensDe(conta, pedido).find(({ id_item_catalogo, quantidade }) => {
      const item = armazem.ler(conta.empresa, 'catalogo', Number(id_item_catalogo));
      return !item || saldoLivre(conta, item) < Number(quantidade);
    });
    if (falta) throw new ErroDoServico(422, `Estoque insuficiente de ${falta.nome}.`);
    armazem.transacao(() => {
      if (!pedido.id_orcamento) movimentar(conta, pedido, -1);
      mudar(conta, pedido, { status: 'atendido_estoque' });
    });
    return c.json({ ok: true });
  });

  app.post('/api/app/compras/:id/enviar-email', (c) => {
    const conta = c.get('conta');
    exigir(ehComprador(conta));
    const pedido = lerPedido(conta, c.req.param('id'), 'aprovado', 'enviado', 'recebido', 'pago');
    const para = String(pedido.fornecedor_contato ?? '');
    if (!para.includes('@')) throw new ErroDoServico(422, 'O fornecedor não tem um e-mail cadastrado.');
    const linhas = itensDe(conta, pedido).map(({ nome, quantidade, unidade }) => `${quantidade} ${unidade} — ${nome}`);
    enviarEmail(armazem, { para, assunto: `Pedido de compra ${pedido.numero}`, texto: linhas.join('\n') });
    return c.json({ ok: true });
  });
};
