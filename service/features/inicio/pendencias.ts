import type { Registro } from '@service/base/armazem';
import { pode } from '@service/base/direitos';
import { ErroDoServico, type Rotas } from '@service/base/http';
import { lerConteudo } from '../orcamentos/valores';
import { emUm, lerSituacao, type Situacao } from './situacao';

const POR_PAGINA = 10;

type Tipo = {
  titulo: string;
  sub: string;
  modulo: string;
  etapa: string;
  listar: (situacao: Situacao) => Registro[];
  /** Which of a record's dates is shown, and its caption. */
  data: [coluna: string, rotulo: string];
  acao: string;
  /** Its records are quotes, whose stored total adds up all versions. */
  deOrcamentos?: boolean;
};

/** The approved quotes that no record of this table names yet. */
const aprovadosSem = (tabela: string) => (situacao: Situacao) => {
  const atendidos = new Set(
    situacao.listar(tabela).flatMap((registro) => [registro.orcamento_id, registro.id_orcamento]),
  );
  return situacao
    .listar('orcamentos')
    .filter((orcamento) => emUm(orcamento, ['aprovado', 'aceito']) && !atendidos.has(orcamento.id));
};

const TIPOS = new Map<string, Tipo>(
  Object.entries({
    site: {
      titulo: 'Pedidos do site',
      sub: 'Clientes esperando um orçamento',
      modulo: 'orcamentos',
      etapa: 'Vender',
      listar: (situacao) =>
        situacao.pedidosNovosDoSite().map((pedido) => ({ ...pedido, cliente_nome: pedido.nome, status: 'pedido' })),
      data: ['created_at', 'Pedido em'],
      acao: 'Responder pedido',
    },
    vencidos: {
      titulo: 'Orçamentos vencidos',
      sub: 'Renove a validade ou encerre',
      modulo: 'orcamentos',
      etapa: 'Vender',
      listar: (situacao) => situacao.orcamentosVencidos(),
      data: ['validade', 'Venceu em'],
      acao: 'Revisar validade',
      deOrcamentos: true,
    },
    semos: {
      titulo: 'Aprovados sem OS',
      sub: 'O cliente disse sim: falta a ordem',
      modulo: 'os',
      etapa: 'Executar',
      listar: aprovadosSem('os'),
      data: ['atualizado_em', 'Aprovado em'],
      acao: 'Abrir orçamento',
      deOrcamentos: true,
    },
    atraso: {
      titulo: 'Serviços atrasados',
      sub: 'A data prevista já passou',
      modulo: 'os',
      etapa: 'Executar',
      listar: (situacao) => situacao.osAtrasadas(),
      data: ['data_prevista', 'Previsto para'],
      acao: 'Reagendar',
    },
    compras: {
      titulo: 'Compras pendentes',
      sub: 'Pedidos esperando o comprador',
      modulo: 'compras',
      etapa: 'Executar',
      listar: ({ listar }) => listar('pedidos_compra').filter((pedido) => emUm(pedido, ['pendente', 'aguardando'])),
      data: ['criado_em', 'Pedido em'],
      acao: 'Conferir compra',
    },
    semrec: {
      titulo: 'Aprovados sem recibo',
      sub: 'Nenhum pagamento registrado',
      modulo: 'recibos',
      etapa: 'Receber',
      listar: aprovadosSem('recibos'),
      data: ['atualizado_em', 'Aprovado em'],
      acao: 'Emitir recibo',
      deOrcamentos: true,
    },
    areceber: {
      titulo: 'Recibos a receber',
      sub: 'Emitidos e ainda não pagos',
      modulo: 'recibos',
      etapa: 'Receber',
      listar: ({ listar }) =>
        listar('recibos')
          .map((recibo) => ({ ...recibo, status: recibo.status_recibo }))
          .filter((recibo) => emUm(recibo, ['a_receber', 'em_atraso'])),
      data: ['data_emissao', 'Emitido em'],
      acao: 'Conferir recebimento',
    },
    garantias: {
      titulo: 'Garantias vencendo',
      sub: 'Terminam em até 30 dias',
      modulo: 'orcamentos',
      etapa: 'Pós-venda',
      listar: (situacao) => situacao.garantiasVencendo(),
      data: ['data_fim', 'Termina em'],
      acao: 'Revisar garantia',
    },
  } satisfies Record<string, Tipo>),
);

/** What waits for somebody: counts by kind, and a kind's records page by page. */
export const rotasDasPendencias: Rotas = ({ app, armazem }) => {
  app.get('/api/app/dashboard/pendencias', (c) => {
    const situacao = lerSituacao(armazem, c.get('conta'));
    const items = [...TIPOS].map(([chave, { titulo, sub, modulo, etapa, listar }]) => [
      chave,
      { titulo, sub, modulo, etapa, quantidade: listar(situacao).length },
    ]);
    return c.json({ items: Object.fromEntries(items), atualizado_em: armazem.agora() });
  });

  app.get('/api/app/dashboard/pendencias/:tipo', (c) => {
    const conta = c.get('conta');
    const chave = c.req.param('tipo');
    const tipo = TIPOS.get(chave);
    if (!tipo) throw new ErroDoServico(404, 'Esta pendência não existe.');
    const { titulo, sub, modulo, data, acao } = tipo;
    const busca = (c.req.query('q') ?? '').toLowerCase();
    const pagina = Math.max(1, Number(c.req.query('page')) || 1);
    const valorDe = (registro: Registro) =>
      tipo.deOrcamentos
        ? lerConteudo(armazem, conta.empresa, registro).valor
        : (registro.total ?? registro.valor ?? null);
    const registros = (pode(conta, modulo) ? tipo.listar(lerSituacao(armazem, conta)) : [])
      .map((registro) => ({
        id: registro.id,
        numero: String(registro.numero ?? registro.id),
        status: registro.status,
        cliente: String(registro.cliente_nome ?? '—'),
        titulo: registro.titulo ?? registro.referencia ?? registro.descricao ?? '',
        data_label: data[1],
        data: registro[data[0]] ?? '',
        valor: pode(conta, 'valores_ver') ? valorDe(registro) : null,
        acoes: { principal: true, label: acao, gerar_os: chave === 'semos' },
      }))
      .filter(({ numero, cliente }) => `${numero} ${cliente}`.toLowerCase().includes(busca));
    return c.json({
      meta: { titulo, sub, modulo },
      registros: {
        data: registros.slice((pagina - 1) * POR_PAGINA, pagina * POR_PAGINA),
        total: registros.length,
        last_page: Math.max(1, Math.ceil(registros.length / POR_PAGINA)),
      },
      atualizado_em: armazem.agora(),
    });
  });
};
