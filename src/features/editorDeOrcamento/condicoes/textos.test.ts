import { expect, test } from 'vitest';
import { type BasesDoDocumento, type Condicao, CREDITO, conferirCondicoes } from './textos';

const DE_MIL = 'Total: R$ 1.000,00';
const sinal = {
  forma_entrada: 'PIX',
  forma_parcelas: CREDITO,
  num_parcelas: 2,
  descricao: `Entrada 30%: …\n${DE_MIL}`,
};
const fixo = { forma_entrada: 'PIX', valor_entrada: 250, num_parcelas: 1 };
const boleto = { forma_parcelas: 'Boleto', num_parcelas: 10, descricao: DE_MIL };
const comTaxa = {
  ...sinal,
  titulo: '30% de sinal + 3× em Cartão de crédito',
  num_parcelas: 3,
  taxa_modo: 'repassar',
  taxa_maquininha: 'Azul',
  descricao: 'Entrada 30%: … Total: R$ 1.036,84',
};
const config = { sim_maquininha: 'Azul', sim_taxa_debito: 1, sim_taxa_credito: '[3,4,5]' };
const maquininhas = [{ nome: 'Azul', debito: 1, credito: [3, 4, 30] }];

test.each<[string, Condicao, number, string | null, BasesDoDocumento?]>([
  ['a text without a total stays', { descricao: 'A combinar' }, 5, null],
  ['one cent is no difference', sinal, 1000.01, null],
  [
    'a percentage follows the total',
    sinal,
    1999.99,
    'Entrada 30%: R$ 600,00 (PIX)\nRestante em 1× de R$ 699,99 + 1× de R$ 700,00 (Cartão de crédito)\nTotal: R$ 1.999,99',
  ],
  [
    'an amount that was a percentage follows it too',
    { ...fixo, descricao: `Entrada 25% ${DE_MIL}` },
    1200,
    'Entrada 25%: R$ 300,00 (PIX)\nRestante em 1× de R$ 900,00\nTotal: R$ 1.200,00',
  ],
  [
    'any other amount stays',
    { ...fixo, descricao: `Entrada 20% ${DE_MIL}` },
    1200,
    'Entrada 21%: R$ 250,00 (PIX)\nRestante em 1× de R$ 950,00\nTotal: R$ 1.200,00',
  ],
  ['instalments', boleto, 1234.56, '9× de R$ 123,45 + 1× de R$ 123,51 (Boleto)\nTotal: R$ 1.234,56'],
  ['cash', { forma_entrada: 'PIX', descricao: DE_MIL }, 950, 'Total: R$ 950,00 (PIX)'],
  [
    'a rest on completion is no cash payment',
    { titulo: '12,5% de sinal + restante na conclusão', forma_entrada: 'PIX', descricao: `Entrada 13% ${DE_MIL}` },
    2000,
    'Entrada 13%: R$ 250,00 (PIX)\nRestante na conclusão: R$ 1.750,00\nTotal: R$ 2.000,00',
  ],
  ['an entry beyond the total loses its amounts', { ...fixo, descricao: DE_MIL }, 200, ''],
  ['so does a fee of unknown rate', comTaxa, 1000, ''],
  ['instalments do not get a cash-only discount', boleto, 900, null, { totalSemDesconto: 1000 }],
  ['cash does', { forma_entrada: 'PIX', descricao: DE_MIL }, 900, 'Total: R$ 900,00 (PIX)', { totalSemDesconto: 1000 }],
  ['the rate saved with the quote comes first', comTaxa, 1000, null, { config, maquininhas }],
  [
    "else the machine's table",
    comTaxa,
    1000,
    'Entrada 30%: R$ 300,00 (PIX)\nRestante em 2× de R$ 333,33 + 1× de R$ 333,34 (Cartão de crédito)\nTotal: R$ 1.300,00',
    { maquininhas },
  ],
])('%s', (_caso, condicao, total, nova, bases) => {
  expect(conferirCondicoes([condicao], total, null, bases)).toEqual({
    lista: [{ ...condicao, descricao: nova ?? condicao.descricao }],
    vencidas: nova === null ? 0 : 1,
    omitidas: nova === '' ? 1 : 0,
  });
});

test("a version's document prints only that version's line", () => {
  const condicao = { forma_entrada: 'PIX', descricao: `Econômica: Total: R$ 500,00\nCompleta: ${DE_MIL}` };
  expect(conferirCondicoes([condicao], 1000, ' completa ')).toMatchObject({
    lista: [{ descricao: DE_MIL }],
    vencidas: 0,
  });
  expect(conferirCondicoes([condicao], 1000, 'Outra').vencidas).toBe(1);
});
