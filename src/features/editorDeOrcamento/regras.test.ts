import { describe, expect, test } from 'vitest';
import { basesDeItens, motivoDescontoBarrado } from './alcada';
import { renderClausula } from './clausulas/modelos';
import { CONDICAO_NOVA, type FormDaCondicao, formDaCondicao, registroDaCondicao } from './condicoes/formulario';
import { CREDITO, conferirCondicoes, DEBITO } from './condicoes/textos';
import { type Formulario, formularioDe } from './formulario';
import { type Item, novoItem, passoDaQuantidade } from './itens/item';
import { AGENDAMENTO_NOVO, calcAgNotifParams, horaDoFim, horasOcupadas } from './reserva/regras';
import { abrirGarantia, buildWarText, numeroComPrefixo, parsePaySelected, parsePrazo, rotuloDaConta } from './textos';
import { calcularTotais, descontoGeralDe, estimarMargem } from './totais';
import { responsaveisOferecidos } from './transferencia';

const linha = (preco: number, mais: Partial<Item> = {}) => novoItem('servico', { preco_unit: String(preco), ...mais });
const form = (campos: Partial<Formulario>) => ({ ...formularioDe({}), items: [linha(1000)], ...campos });
const VERSOES = [
  { id: 1, nome: 'A' },
  { id: 2, nome: 'B' },
];
const emVersoes = [linha(100), linha(50, { pacote_id: 1 }), linha(30, { pacote_id: 2 })];

describe('totals', () => {
  test.each<[string, Partial<Formulario>, number, Record<string, unknown>?]>([
    ['a percentage with a fraction', { dsrvTipo: 'percentual', dsrvValor: '7.5' }, 925],
    ['no discount passes its base', { dsrvTipo: 'percentual', dsrvValor: '150', outrasTaxas: '8' }, 8],
    ['a material is a product', { items: [linha(300, { tipo: 'material' }), linha(5)], dprdValor: '500' }, 5],
    ['an offer counts once accepted', { items: [linha(7, { opcional: 1 }), linha(9, { opcional: 1, aceito: 1 })] }, 9],
    [
      'half a cent of discount is rounded before it is taken off',
      { items: [linha(2638.2)], dsrvTipo: 'percentual', dsrvValor: '7.5' },
      2440.33,
    ],
    ['a discount on the whole stays', {}, 900, { desconto_tipo: 'percent', desconto_valor: 10 }],
    ['until one by kind comes', { dsrvValor: '1' }, 999, { desconto: 100 }],
    ['a removed one by kind does not become one on the whole', {}, 1000, { desconto: 50, desconto_servico_valor: 50 }],
  ])('%s', (_caso, campos, total, guardado = {}) => {
    expect(calcularTotais(form(campos), [], descontoGeralDe(guardado)).total).toBe(total);
  });

  test('each version carries the whole discount and the whole fee', () => {
    const totais = calcularTotais(form({ items: emVersoes, dsrvValor: '20', taxaEntrega: '10' }), VERSOES);
    expect([totais.total, ...totais.versoes.map(({ total }) => total)]).toEqual([170, 140, 120]);
  });

  test('the margin leaves out what the subtotal leaves out', () => {
    const itens = [linha(100, { catalogo_id: 1 }), linha(900, { catalogo_id: 1, opcional: 1 })];
    expect(estimarMargem(itens, new Map([[1, 60]]), 100)).toEqual({ pct: 40, itensComCusto: 1, itensTotal: 1 });
  });
});

describe('payment conditions', () => {
  const maquininhas = [
    { nome: 'Cara', debito: 100, credito: [] },
    { nome: 'Azul', debito: 1.5, credito: [3, 4, 5] },
  ];
  const precos = { totais: calcularTotais(form({})), descontoAvista: false, maquininhas };
  const sinal = { tipoCondicao: 'sinal', sinalPct: '30', formaSinal: 'PIX' } as const;
  const noCartao = {
    ...sinal,
    restanteModo: 'parcelas',
    numParcelasRestante: '3',
    formaParcelasRestante: CREDITO,
  } as const;
  const taxa = { taxaAplicada: true, maquininhaIdx: 1 };

  test.each<[Partial<FormDaCondicao>, string, string]>([
    [
      { ...noCartao, ...taxa, taxaModo: 'assumir' },
      '30% de sinal + 3× em Cartão de crédito',
      'Entrada 30%: R$ 300,00 (PIX)\nRestante em 2× de R$ 233,33 + 1× de R$ 233,34 (Cartão de crédito)\nTotal: R$ 1.000,00',
    ],
    [
      { ...noCartao, ...taxa },
      '30% de sinal + 3× em Cartão de crédito',
      'Entrada 30%: R$ 300,00 (PIX)\nRestante em 2× de R$ 245,61 + 1× de R$ 245,62 (Cartão de crédito)\nTotal: R$ 1.036,84',
    ],
    [
      { ...sinal, sinalPct: '12.5' },
      '12,5% de sinal + restante na conclusão',
      'Entrada 13%: R$ 125,00 (PIX)\nRestante na conclusão: R$ 875,00\nTotal: R$ 1.000,00',
    ],
    [
      { tipoCondicao: 'sinal', sinalModo: 'brl', sinalValor: '250.5' },
      'R$ 250,50 de sinal + restante na conclusão',
      'Entrada 25%: R$ 250,50\nRestante na conclusão: R$ 749,50\nTotal: R$ 1.000,00',
    ],
    [
      { tipoCondicao: 'sinal', sinalModo: 'brl', sinalValor: '1500' },
      'R$ 1500 de sinal + restante na conclusão',
      'Entrada 150%: R$ 1.500,00\nTotal: R$ 1.000,00',
    ],
    [
      { tipoCondicao: 'sinal' },
      'Sinal + restante na conclusão',
      'Restante na conclusão: R$ 1.000,00\nTotal: R$ 1.000,00',
    ],
    [{ formaAvista: DEBITO, ...taxa }, 'À vista em Cartão de débito', 'Total: R$ 1.015,23 (Cartão de débito)'],
    [
      { formaAvista: DEBITO, taxaAplicada: true },
      'À vista em Cartão de débito',
      'Total: R$ 1.000,00 (Cartão de débito)',
    ],
    [{}, 'À vista', 'Total: R$ 1.000,00'],
    [
      { tipoCondicao: 'parcelado', numParcelas: '10', formaParcelas: 'Boleto' },
      '10× no Boleto',
      '10× de R$ 100,00 (Boleto)\nTotal: R$ 1.000,00',
    ],
  ])('%j is written, survives an edit of its notes and is printed as it is', (escolhas, titulo, descricao) => {
    const guardada = registroDaCondicao({ ...CONDICAO_NOVA, ...escolhas }, precos);
    expect(guardada).toMatchObject({ titulo, descricao });
    const editada = registroDaCondicao({ ...formDaCondicao(guardada, maquininhas), notas: 'Até sexta' }, precos);
    expect(editada).toEqual({ ...guardada, notas: 'Até sexta' });
    expect(conferirCondicoes([guardada], 1000, null, { maquininhas }).vencidas).toBe(0);
  });

  test.each([
    ['PIX', 'A: Total: R$ 130,00 (PIX)\nB: Total: R$ 110,00 (PIX)'],
    ['Boleto', 'A: Total: R$ 150,00 (Boleto)\nB: Total: R$ 130,00 (Boleto)'],
  ])('only cash keeps a cash-only discount, in each version (%s)', (formaAvista, descricao) => {
    const totais = calcularTotais(form({ items: emVersoes, dsrvValor: '20' }), VERSOES);
    const guardada = registroDaCondicao(
      { ...CONDICAO_NOVA, formaAvista },
      { totais, descontoAvista: true, maquininhas },
    );
    expect(guardada.descricao).toBe(descricao);
  });
});

describe('authority', () => {
  const ACIMA = 'Desconto acima do seu limite de 10%.';
  const pct = (valor: number) => ({ desconto_servico_tipo: 'percentual', desconto_servico_valor: valor });
  test.each<[string, Partial<Parameters<typeof motivoDescontoBarrado>[0]>, string | null]>([
    ['at the limit', { dados: pct(10.0001) }, null],
    ['an amount counts as its percentage', { dados: { desconto_produto_valor: 100 } }, ACIMA],
    ['what was there passes', { dados: pct(15), percentualAtual: 15 }, null],
    ['until it grows', { dados: pct(15.5), percentualAtual: 15 }, ACIMA],
    [
      'a line always counts',
      { itensComDesconto: [{ preco_unit: 50, desconto: 6, descricao: 'Cabo' }] },
      `${ACIMA} (item "Cabo")`,
    ],
    [
      'a role without any',
      { dados: pct(1), alcada: { aplicar: false, maximoPct: null } },
      'Seu cargo não permite aplicar desconto.',
    ],
  ])('%s', (_caso, caso, motivo) => {
    const comum = { itens: [{ tipo: 'produto', total: 900 }], dados: {}, alcada: { aplicar: true, maximoPct: 10 } };
    expect(motivoDescontoBarrado({ ...comum, ...caso })).toBe(motivo);
  });

  test('each kind is measured by its cheapest version', () => {
    const de = (tipo: string, total: number, pacote_id?: number) => ({ tipo, total, pacote_id });
    expect(
      basesDeItens([de('servico', 1000, 1), de('servico', 500, 2), de('produto', 300, 2), de('produto', 7)]),
    ).toEqual([500, 7]);
  });

  test('who sees only his own quotes may keep the seller or take the quote', () => {
    const usuarios = [{ id: 1 }, { id: 2 }, { id: 3 }];
    expect(responsaveisOferecidos(usuarios, 3, { escopoOrcamentos: 'own', meuId: 2 })).toEqual(usuarios.slice(1));
  });
});

describe('texts', () => {
  test.each([
    ['2 semanas', 14, 'dias'],
    ['1 Mês', 30, 'dias'],
    ['3 horas', 3, 'horas'],
    ['40min', 40, 'minutos'],
    ['7', 7, 'dias'],
    ['a combinar', 0, 'dias'],
  ])('the term "%s"', (texto, num, unidade) => expect(parsePrazo(texto)).toEqual({ num, unidade }));

  test.each([
    ['1 mês', '1 mês'],
    ['2 anos — a — b', '2 anos — a — b'],
    ['12 meses para peças — sem mau uso', '12 meses — para peças — sem mau uso'],
    ['Do fabricante', 'Do fabricante'],
  ])('the warranty "%s" loses no word in its sheet', (texto, salvo) => {
    const { value, unit, terms } = abrirGarantia(texto);
    expect(buildWarText(value, unit, terms)).toBe(salvo);
  });

  test('payment methods written by hand are recognised', () => {
    expect(parsePaySelected('Credito, pix ou transferência')).toEqual(['pix', 'credito', 'transfer']);
  });

  test('a typed number keeps the year', () => {
    expect([' 8-2031', ' ', 'A-7'].map((texto) => numeroComPrefixo('A-7-2024', texto))).toEqual(['8-2024', null, null]);
  });

  test('steps keep the fraction of a quantity', () => {
    expect([passoDaQuantidade('2.25', 1), passoDaQuantidade('1', -1), passoDaQuantidade('x', 1)]).toEqual([
      '3.25',
      '0.5',
      '1',
    ]);
  });

  test('a clause keeps the names that have no value yet', () => {
    const modelo = '{cliente}|{Cliente}|{numero}|{empresa}|{total}|{validade}|{garantia}|{constructor}';
    expect(renderClausula(modelo, { numero: 'RASCUNHO-1', total: 1234567.891, validade: '2024-03-05T10' })).toBe(
      '|{Cliente}|{numero}|{empresa}|R$ 1.234.567,89|05/03/2024|conforme contrato|{constructor}',
    );
  });
});

test('a bank account shows its nickname, else its bank, else its PIX key', () => {
  const conta = { id: 1, apelido: 'Da loja', banco_codigo: '260', banco_nome: 'Nubank', chave_pix: 'a@b.co' };
  const semApelido = { ...conta, apelido: null };
  const soPix = { ...semApelido, banco_codigo: null, banco_nome: '' };
  expect([conta, semApelido, soPix].map(rotuloDaConta)).toEqual(['Da loja', '260 – Nubank', 'a@b.co']);
});

test("a booking's times stay within their day", () => {
  expect(horaDoFim({ ...AGENDAMENTO_NOVO, inicio: '22:00', duracao: 4 })).toBe('02:00');
  expect(calcAgNotifParams('00:10', '30min', '2026-03-01')).toEqual({ dia: '2026-03-01', hora: '00:00' });
  expect(calcAgNotifParams('08:00', '1dia', '2026-03-01')).toEqual({ dia: '2026-02-28', hora: '08:00' });
  expect([
    ...horasOcupadas([
      { inicio: '19:00', duracao: 3 },
      { inicio: '08:30', duracao: 1.5 },
    ]),
  ]).toEqual([19, 20, 8, 9]);
});
