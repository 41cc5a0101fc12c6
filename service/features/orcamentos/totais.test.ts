import { expect, test } from 'vitest';
import { type LinhaDoOrcamento, valoresDaVersao } from './totais';

const [A, B] = [1, 2];
const LINHAS: LinhaDoOrcamento[] = [
  { tipo: 'servico', total: 400 },
  { tipo: 'produto', total: 199.9, pacote_id: A },
  { tipo: 'material', total: 400.1, pacote_id: B },
  { tipo: 'produto', total: 80, opcional: 1 },
];

test.each([
  ['100 off all, shared by the versions', { desconto_valor: 100, taxa_entrega: 30 }, A, [599.9, 59.99, 569.91]],
  ['without a version', { desconto_valor: 100, taxa_entrega: 30 }, undefined, [1000, 100, 930]],
  ['a tenth off', { desconto_tipo: 'percentual', desconto_valor: 10 }, A, [599.9, 59.99, 539.91]],
  [
    'a third off the services',
    { desconto_servico_tipo: 'percent', desconto_servico_valor: 33.333 },
    B,
    [800.1, 133.33, 666.77],
  ],
  ['more off the products than they cost', { desconto_produto_valor: 500, desconto: 50 }, A, [599.9, 199.9, 400]],
  ['the oldest discount', { desconto: 50, outras_taxas: 0.5 }, undefined, [1000, 50, 950.5]],
])('a quote with %s costs the same as on paper', (_caso, orcamento, versao, [subtotal, desconto, total]) => {
  expect(valoresDaVersao(LINHAS, orcamento, versao)).toEqual({ subtotal, desconto, total });
});
