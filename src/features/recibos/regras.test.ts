import { describe, expect, test } from 'vitest';
import type { ItemContratado, Origem } from './consultas';
import { buildHTML } from './documento/buildHTML';
import { novaLinha, reciboEmBranco } from './formulario/dados';
import { type NovoRecibo, preencherNovo } from './formulario/preenchimento';
import { type Recibo, resumoDoRecibo } from './regras';

const recibo = { numero: 'REC-0001/2024', cliente_nome: 'A <b> & C', valor: 300, data_emissao: '2024-05-03' } as Recibo;
const pagamentos = [{ id: 1, forma_pagamento: 'Cartão de crédito', valor: 300, num_parcelas: 3 }];
const semQuebra = (texto: string) => texto.replaceAll('\u00a0', ' ');

describe.each(['formal', 'moderno', 'comprovante'])('the %s layout', (modelo) => {
  const itens = [
    { descricao: '<img>', tipo: 'produto', quantidade: 1234.5, preco_unit: 2, total: 5 } as ItemContratado,
  ];
  const imprimir = (campos: Partial<Recibo>) =>
    semQuebra(buildHTML(modelo, { ...recibo, ...campos }, pagamentos, null, { nome: '<script>' }, itens));

  test('prints texts as typed, decimal quantities and instalments', () => {
    const html = imprimir({});
    for (const trecho of [
      'A &lt;b&gt; &amp; C',
      '1.234,5',
      '3x R$ 100,00',
      '03/05/2024',
      'Materiais',
      'irrevogável quitação',
    ])
      expect(html).toContain(trecho);
    expect(html).not.toMatch(/<img|<script|undefined|null|false|>Serviços|Ref\. ORC/);
  });

  test('names the day of the service, or else that of the issue', () => {
    const dia = (campos: Partial<Recibo>) => /quantia de .*? em <b>([\d/]+)</s.exec(imprimir(campos))?.[1];
    const pago = { data_pagamento: '2024-06-01' };
    expect([dia({ ...pago, data_servico: '2024-05-20' }), dia(pago)]).toEqual(['20/05/2024', '03/05/2024']);
  });

  test.each([
    ['31988776655', '(31) 98877-6655'],
    ['0800 123 4567', '0800 123 4567'],
  ])('prints the phone %s as %s', (cliente_telefone, impresso) => {
    expect(imprimir({ cliente_telefone }).includes(impresso)).toBe(modelo !== 'moderno');
  });

  test.each(['a_receber', 'em_atraso', 'outro'])('grants no discharge while %s', (status_recibo) => {
    const html = imprimir({ status_recibo });
    expect(html).toContain('Não comprova recebimento nem concede quitação.');
    expect(html).not.toMatch(/irrevogável|recebemos|total recebido|>Recebido</i);
  });
});

test('the summary for a chat', () => {
  expect(semQuebra(resumoDoRecibo(recibo, pagamentos))).toBe(
    '*Recibo #REC-0001/2024*\nA <b> & C\nTotal: *R$ 300,00*\nRecebido\n\nPagamento:\n• Cartão de crédito (3x): R$ 300,00\nEmissão: 03/05/2024',
  );
});

describe('what a quote fills in', () => {
  const origem = (id: number, min: number, max = min, emitido = 0) =>
    ({
      emitido,
      orcamento: { id, referencia: `ref ${id}`, preco: { min, max } },
      cliente: { id, nome: `cliente ${id}` },
    }) as Origem;
  const escolher = (form: NovoRecibo, de: Origem) => preencherNovo({ ...form, orcamento: de.orcamento }, de);
  const lido = ({ linhas, referencia, nome }: NovoRecibo) => [linhas[0]?.valor, referencia, nome];
  const vazio = { ...reciboEmBranco(), memoria: {} };
  const primeiro = escolher(vazio, origem(1, 150.004));

  test.each<[string, Partial<NovoRecibo>, string[]]>([
    ['what the first one wrote follows the second', {}, ['200', 'ref 2', 'cliente 2']],
    [
      'what was typed stays',
      {
        linhas: [{ ...novaLinha(), valor: '120' }],
        referencia: 'minha',
        cliente: { id: 7, nome: 'Ana', tipo: null },
        nome: 'Ana',
      },
      ['120', 'minha', 'Ana'],
    ],
    ['two payment lines get no amount', { linhas: [novaLinha(), novaLinha()] }, ['', 'ref 2', 'cliente 2']],
  ])('%s', (_, mudancas, esperado) => {
    expect(lido(escolher({ ...primeiro, ...mudancas }, origem(2, 200)))).toEqual(esperado);
  });

  test('the amount has whole cents, and is what earlier receipts left; a range of prices gives none', () => {
    const origens = [origem(1, 150, 150, 40.1), origem(1, 150, 150, 150), origem(1, 100, 200)];
    const valores = [primeiro, ...origens.map((de) => escolher(vazio, de))].map((form) => lido(form)[0]);
    expect(valores).toEqual(['150', '109.9', '', '']);
  });

  test('a late answer for the first quote changes nothing once the second is chosen', () => {
    const segundo = escolher(primeiro, origem(2, 200));
    expect(preencherNovo(segundo, origem(1, 150))).toBe(segundo);
  });
});
