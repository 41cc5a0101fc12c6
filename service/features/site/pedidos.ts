import type { Armazem, Registro } from '@service/base/armazem';
import type { Conta } from '@service/base/contas';
import { dia } from '@service/base/dias';
import { lerDoUsuario } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { numeroNovo } from '@service/features/orcamentos/numero';
import { arredondar } from '@/core/numeros';
import { empresaDoSite } from './site';

const TABELA = 'site_pedidos';

/** A line of the cart as the customer left it. */
type LinhaDoCarrinho = { catalogo_id: number; nome: string; quantidade: number; sob_consulta?: boolean };

/** The cart's lines as the catalogue stands today. */
const itensDe = (armazem: Armazem, empresa: number, pedido: Registro) =>
  (pedido.carrinho as LinhaDoCarrinho[]).map(({ catalogo_id, nome, quantidade, sob_consulta }) => {
    const item = armazem.ler(empresa, 'catalogo', catalogo_id);
    const preco_atual = (!sob_consulta && Number(item?.preco)) || null;
    return {
      nome,
      quantidade,
      preco_atual,
      catalogo_id: item?.id,
      tipo: item?.tipo,
      unidade: item?.unidade,
      subtotal: preco_atual && arredondar(preco_atual * quantidade),
      sem_preco: Boolean(item) && !preco_atual,
      fora_de_venda: !item?.ativo,
      sem_estoque: Boolean(item?.controla_estoque) && Number(item?.estoque_atual) < quantidade,
      sumiu: !item,
    };
  });

function detalhar(armazem: Armazem, empresa: number, pedido: Registro) {
  const { id, carrinho: _carrinho, ...campos } = pedido;
  const itens = itensDe(armazem, empresa, pedido);
  const contar = (marca: 'sem_preco' | 'fora_de_venda' | 'sem_estoque') => itens.filter((item) => item[marca]).length;
  const travas = {
    sem_preco: contar('sem_preco'),
    indisponiveis: contar('fora_de_venda'),
    sem_estoque: contar('sem_estoque'),
  };
  return {
    ...campos,
    ...travas,
    itens,
    id_carrinho: id,
    novo: Boolean(pedido.novo),
    situacao: pedido.id_orcamento ? 'Virou orçamento' : 'Aguardando atendimento',
    travado: !pedido.id_orcamento && Object.values(travas).some(Boolean),
    total: arredondar(itens.reduce((soma, { subtotal }) => soma + (subtotal ?? 0), 0)) || null,
  };
}

function criarOrcamento(armazem: Armazem, { empresa, usuario }: Conta, pedido: Registro) {
  const { nome, telefone, email } = pedido;
  const { itens, total } = detalhar(armazem, empresa, pedido);
  const criado_em = armazem.agora();
  const cliente =
    armazem.listar(empresa, 'clientes').find((outro) => email && outro.email === email) ??
    armazem.gravar(empresa, 'clientes', { nome, email, celular: telefone, tipo: 'pf', criado_em });
  const { id, numero } = armazem.gravar(empresa, 'orcamentos', {
    numero: numeroNovo(armazem, empresa),
    status: 'rascunho',
    referencia: 'Pedido do site',
    cliente_id: cliente.id,
    cliente_nome: cliente.nome,
    observacoes: pedido.mensagem,
    subtotal: total ?? 0,
    total: total ?? 0,
    desconto: 0,
    data_emissao: dia(0),
    validade: dia(15),
    validade_dias: 15,
    usuario_criador_id: usuario.id,
    usuario_criador_nome: usuario.nome,
    _criador: usuario.id,
    criado_em,
    atualizado_em: criado_em,
  });
  for (const [ordem, item] of itens.entries())
    armazem.gravar(empresa, 'orcamento_itens', {
      orcamento_id: id,
      ordem,
      catalogo_id: item.catalogo_id,
      tipo: item.tipo ?? 'produto',
      descricao: item.nome,
      unidade: item.unidade ?? 'un',
      quantidade: item.quantidade,
      preco_unit: item.preco_atual ?? 0,
      desconto: 0,
      total: item.subtotal ?? 0,
      opcional: 0,
      aceito: 0,
    });
  armazem.gravar(empresa, TABELA, { ...pedido, novo: false, id_orcamento: id, numero });
  return { ok: true, id_orcamento: id, numero };
}

/** What customers ordered through the site's cart. */
export const rotasDePedidosDoSite: Rotas = ({ app, armazem }) => {
  app.get('/api/app/site-pedidos', (c) => {
    const empresa = empresaDoSite(c);
    const pedidos = armazem
      .listar(empresa, TABELA)
      .sort((a, b) => b.id - a.id)
      .map((pedido) => detalhar(armazem, empresa, pedido))
      .map((pedido) => ({ ...pedido, itens: pedido.itens.length }));
    const novos = pedidos.filter(({ novo }) => novo).length;
    return c.json({
      contagens: { todos: pedidos.length, novos, travados: pedidos.filter(({ travado }) => travado).length },
      pedidos,
    });
  });

  app.get('/api/app/site-pedidos/:id', (c) =>
    c.json({
      pedido: detalhar(armazem, empresaDoSite(c), lerDoUsuario(armazem, c.get('conta'), TABELA, c.req.param('id'))),
    }),
  );

  app.post('/api/app/site-pedidos/:id/orcamento', (c) => {
    empresaDoSite(c);
    const pedido = lerDoUsuario(armazem, c.get('conta'), TABELA, c.req.param('id'));
    if (pedido.id_orcamento) throw new ErroDoServico(409, `Este pedido já virou o orçamento ${pedido.numero}.`);
    return c.json(armazem.transacao(() => criarOrcamento(armazem, c.get('conta'), pedido)));
  });
};
