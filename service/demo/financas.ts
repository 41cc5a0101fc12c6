/*
 * Gives the demo its money: receipts for past and recent sales, six months of expenses and a bank
 * account. Orders and approved quotes are first brought to one shape, with the source record,
 * value, origin, day and receipt state, and then a single loop turns them into receipts with their
 * payments.
 */
import type { Registro } from '@service/base/armazem';
import { dia, momento } from '@service/base/dias';
import { escolher, type Gravar } from './semeador';
import { FEITOS_HA, POR_PAGAR } from './trabalhos';

const FORMAS = ['PIX', 'Cartão de crédito', 'Boleto'];

/** What was spent in each month, the latest first, so many days before the rent. */
const DESPESAS = [
  ['aluguel', 'Aluguel da loja', [1400, 1400, 1400, 1400, 1320, 1320], 0],
  ['combustivel', 'Combustível da van', [412.7, 365.2, 448.9, 331.5, 397.4, 352.8], 6],
  ['material', 'Compra na distribuidora', [2215.4, 4870.15, 1934.6, 2760.9, 1488.3, 3125.75], 13],
] as const;

/** Receipts of approved quotes and finished orders, what the company spent, and its bank account. */
export function semearFinancas(
  gravar: Gravar,
  clientes: readonly Registro[],
  { orcamentos, ordens, passadas }: Record<'orcamentos' | 'ordens' | 'passadas', readonly Registro[]>,
  numeroDoRecibo: () => string,
) {
  const daOrdem = (os: Registro) => ({
    de: os,
    valor: os.valor_final,
    origem: { id_os: os.id, id_orcamento: os.orcamento_id, referencia: os.titulo },
  });
  // Quotes arrive newest first, which is why dropping the first approved one leaves out the
  // newest. Their value is `_preco`, the price of the version sold, since `total` adds up the
  // versions.
  const recentes = [
    ...orcamentos
      .filter(({ status }) => status === 'aprovado')
      .slice(1) // the newest is still to be billed
      .map((o) => ({ de: o, valor: o._preco, origem: { id_orcamento: o.id, referencia: o.referencia } })),
    ...ordens.filter(({ status }) => status === 'concluida').map(daOrdem),
  ];
  // The last one is of today, so that the month has an income also on its first day.
  const vendas = [
    ...FEITOS_HA.map((dias, i) => ({
      ...daOrdem(escolher(passadas, i)),
      quando: -dias,
      status_recibo: POR_PAGAR[dias] ?? 'recebido',
    })),
    ...recentes.map((venda, i) => ({
      ...venda,
      quando: i + 1 - recentes.length,
      status_recibo: 'recebido',
    })),
  ];
  for (const [i, { de, valor, origem, quando, status_recibo }] of vendas.entries()) {
    // Each sale's client has to be in `clientes`; otherwise reading its id below throws.
    const cliente = clientes.find(({ id }) => id === de.cliente_id) as Registro;
    const forma_pagamento = escolher(FORMAS, i);
    const pago = status_recibo === 'recebido';
    // Unpaid receipts get no payment date. Today's sale is stamped 03:00, because 20:00 could
    // still lie ahead.
    const recibo = gravar('recibos', {
      numero: numeroDoRecibo(),
      cliente_id: cliente.id,
      cliente_nome: cliente.nome,
      cliente_documento: cliente.cpf_cnpj,
      cliente_telefone: cliente.celular,
      cliente_email: cliente.email,
      cliente_endereco: [cliente.endereco, cliente.numero, cliente.bairro, cliente.cidade, cliente.estado].join(', '),
      ...origem,
      valor,
      forma_pagamento,
      status_recibo,
      template_pdf: 'formal',
      data_emissao: dia(quando),
      data_pagamento: pago ? dia(quando) : null,
      criado_em: momento(quando, quando ? '20:00' : '03:00'),
    });
    gravar('recibo_pagamentos', { recibo_id: recibo.id, forma_pagamento, valor, num_parcelas: 1 });
  }
  // A month counts as 30 days and `mes` also picks the amount, so each list needs six values. For
  // `mes` 2, rent falls 60 days ago, fuel (448.9) 66 and material (1934.6) 73.
  for (let mes = 0; mes < 6; mes++)
    for (const [categoria, descricao, valores, antes] of DESPESAS)
      gravar('lancamentos', {
        tipo: 'despesa',
        categoria,
        descricao,
        valor: valores[mes],
        forma_pagamento: 'PIX',
        data: dia(-mes * 30 - antes),
      });
  gravar('contas_bancarias', {
    apelido: 'Conta principal',
    banco_codigo: '001',
    banco_nome: 'Banco do Brasil',
    agencia: '1234-5',
    conta: '67890-1',
    tipo_conta: 'corrente',
    chave_pix: 'contato@demo.com.br',
    padrao: 1,
  });
}
