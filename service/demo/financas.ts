import type { Registro } from '@service/base/armazem';
import { dia, escolher, type Gravar, momento } from './semeador';

const FORMAS = ['PIX', 'Cartão de crédito', 'Boleto'];
const SITUACOES = ['recebido', 'a_receber', 'recebido', 'em_atraso'];

/** Receipts of approved quotes and finished orders, what the company spent, and its bank account. */
export function semearFinancas(
  gravar: Gravar,
  clientes: readonly Registro[],
  { orcamentos, ordens }: Record<'orcamentos' | 'ordens', readonly Registro[]>,
  numeroDoRecibo: () => string,
) {
  const vendas = [
    ...orcamentos
      .filter(({ status }) => status === 'aprovado')
      .map((o) => ({ de: o, valor: o._preco, origem: { id_orcamento: o.id, referencia: o.referencia } })),
    ...ordens
      .filter(({ status }) => status === 'concluida')
      .map((os) => ({ de: os, valor: os.valor_final, origem: { id_os: os.id, referencia: os.titulo } })),
  ];
  for (const [i, { de, valor, origem }] of vendas.entries()) {
    const cliente = clientes.find(({ id }) => id === de.cliente_id) as Registro;
    const [forma_pagamento, status_recibo] = [escolher(FORMAS, i), escolher(SITUACOES, i)];
    const quando = (i - vendas.length) * 4;
    const pago = status_recibo === 'recebido';
    const recibo = gravar('recibos', {
      numero: numeroDoRecibo(),
      cliente_id: cliente.id,
      cliente_nome: cliente.nome,
      cliente_documento: cliente.cpf_cnpj,
      cliente_telefone: cliente.celular,
      cliente_email: cliente.email,
      cliente_endereco: [cliente.endereco, cliente.bairro, cliente.cidade, cliente.estado].join(', '),
      ...origem,
      valor,
      forma_pagamento,
      status_recibo,
      template_pdf: 'formal',
      data_emissao: dia(quando),
      data_pagamento: pago ? dia(quando) : null,
      criado_em: momento(quando, '14:00'),
    });
    gravar('recibo_pagamentos', { recibo_id: recibo.id, forma_pagamento, valor, num_parcelas: 1 });
  }
  for (const [i, [categoria, descricao, valor]] of [
    ['combustivel', 'Combustível da van', 380],
    ['ferramenta', 'Alicate de crimpar', 215.4],
    ['aluguel', 'Aluguel da loja', 2400],
  ].entries())
    gravar('lancamentos', {
      tipo: 'despesa',
      categoria,
      descricao,
      valor,
      data: dia(-i * 6),
      forma_pagamento: 'PIX',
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
