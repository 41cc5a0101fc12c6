import { describe, expect, test } from 'vitest';
import { calcularOferta } from './precoDaOferta';
import { type CamposDoTotal, composicaoDaVersao, faixaDasVersoes, type ItemDoTotal, partesDaVersao } from './totais';

const [A, B] = [1, 2];
const ITENS: ItemDoTotal[] = [
  { tipo: 'servico', valor: 400 },
  { tipo: 'produto', valor: 200, pacote_id: A },
  { tipo: 'material', valor: 400, pacote_id: B },
];
const CEM_A_MENOS = { desconto_tipo: 'valor', desconto_valor: 100, taxa_entrega: 30 };
const OFERTA = { tipo: 'produto', valor: 50, opcional: 1 };

describe('the total of a version', () => {
  test.each<[string, ItemDoTotal[], CamposDoTotal, number | null, number[]]>([
    ['an amount off is shared among the versions', ITENS, CEM_A_MENOS, A, [600, 60, 570]],
    ['without a version all lines count', ITENS, CEM_A_MENOS, null, [1000, 100, 930]],
    ['a percentage is not shared', ITENS, { desconto_tipo: 'percent', desconto_valor: 10 }, A, [600, 60, 540]],
    ['the oldest discount is an amount', ITENS, { desconto_tipo: 'percentual', desconto: 50 }, A, [600, 50, 550]],
    [
      "a version without products has no share in the products' discount",
      [
        { tipo: 'servico', valor: 300, pacote_id: A },
        { tipo: 'produto', valor: 500, pacote_id: B },
      ],
      { desconto_produto_tipo: 'valor', desconto_produto_valor: 400, desconto: 400 },
      A,
      [300, 0, 300],
    ],
    ['a pending offer changes nothing', [...ITENS, OFERTA], CEM_A_MENOS, A, [600, 60, 570]],
    ['an accepted one counts', [...ITENS, { ...OFERTA, aceito: 1 }], {}, A, [650, 0, 650]],
    ['another kind only thins the share', [...ITENS, { tipo: 'frete', valor: 1000 }], CEM_A_MENOS, A, [600, 30, 600]],
    ['no discount exceeds its lines', [], CEM_A_MENOS, null, [0, 0, 30]],
  ])('%s', (_caso, itens, campos, versao, [subtotal, desconto, total]) => {
    expect(partesDaVersao(itens, campos, versao)).toEqual({ subtotal, desconto, total });
  });

  test('discounts by kind stop at their lines and take the place of the one on the whole', () => {
    const porTipo = { desconto_servico_tipo: 'percentual', desconto_servico_valor: 150, desconto_produto_valor: 999 };
    expect(composicaoDaVersao(ITENS, { ...CEM_A_MENOS, ...porTipo }, A)).toMatchObject({
      descontoServico: 400,
      descontoProduto: 200,
      descontoGlobal: 0,
      total: 30,
    });
  });

  test('a range takes two versions', () => {
    expect(faixaDasVersoes(ITENS, CEM_A_MENOS, [B, A])).toEqual({ min: 570, max: 750 });
    expect(faixaDasVersoes(ITENS, CEM_A_MENOS, [A])).toBeNull();
  });
});

test.each<[Parameters<typeof calcularOferta>[0], number, number, number | null]>([
  [{ base: 100 }, 100, 100, null],
  [{ base: 100, descontoPct: 95, quantidade: 2 }, 10, 20, 200],
  [{ base: 100, quantidade: 0 }, 100, 0, null],
  [{ base: 100, tipo: 'brinde' }, 0, 0, null],
  [{ base: 100, sobConsulta: true }, 0, 0, null],
  [{ base: 40, tipo: 'combo', somaCombo: 100, quantidade: 2 }, 40, 80, 100],
  [{ base: 60, tipo: 'combo', somaCombo: 100, quantidade: 2 }, 60, 120, null],
])('the offer %j', (opcoes, unit, total, de) => {
  expect(calcularOferta(opcoes)).toEqual({ unit, total, de });
});
