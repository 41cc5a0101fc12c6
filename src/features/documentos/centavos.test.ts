import { valoresDaVersao } from '@service/features/orcamentos/totais';
import { expect, test } from 'vitest';
import { type Formulario, formularioDe } from '@/features/editorDeOrcamento/formulario';
import { novoItem } from '@/features/editorDeOrcamento/itens/item';
import { calcularTotais, colunasDosTotais } from '@/features/editorDeOrcamento/totais';
import { PROPOSTA_COMERCIAL_DEFAULT } from '@/features/orcamentos/proposta/conteudo';
import { linhaDoItem } from '@/negocio/orcamentos/itens';
import { composicaoDaVersao, paraTotais, partesDaVersao } from '@/negocio/orcamentos/totais';
import { buildOrcamentoPDF } from './modelo/buildOrcamentoPDF';
import { buildPropostaComercialPDF } from './proposta/buildPropostaComercialPDF';

type Linha = [quantidade: string, preco: string, desconto?: string];
type Conta = { linhas: Linha[]; form?: Partial<Formulario>; valores: number[]; desconto?: number; total: number };

/** Worked out by hand: what each line costs, what is taken off, and what the client pays. */
const CONTAS: Conta[] = [
  { linhas: [['1.5', '67.55']], valores: [101.33], total: 101.33 },
  { linhas: Array(3).fill(['0.5', '10.01']), valores: [5.01, 5.01, 5.01], total: 15.03 },
  {
    linhas: [
      ['0.25', '4.02'],
      ['0.75', '0.5'],
    ],
    valores: [1.01, 0.38],
    total: 1.39,
  },
  { linhas: [['0.5', '10.01', '0.5']], valores: [4.51], total: 4.51 },
  {
    linhas: [
      ['1.5', '67.55'],
      ['0.5', '10.01'],
    ],
    form: { dsrvTipo: 'percentual', dsrvValor: '7.5', taxaEntrega: '12.35' },
    valores: [101.33, 5.01],
    desconto: 7.98,
    total: 110.71,
  },
];

const emReais = (valor: number) => valor.toFixed(2).replace('.', ',');
const textoDe = (html: string) => html.replace(/<style>.*?<\/style>/gs, '').replace(/<[^>]+>/g, ' ');

test.each(CONTAS)(
  '$linhas cost $total wherever somebody reads it',
  ({ linhas, form, valores, desconto = 0, total }) => {
    const items = linhas.map(([quantidade, preco_unit, menos]) =>
      novoItem('servico', { quantidade, preco_unit, desconto: menos ?? '0', descricao: 'Cabo' }),
    );
    const digitado = { ...formularioDe({}), ...form, items };
    const editor = calcularTotais(digitado);
    const itens = items.map(linhaDoItem);
    const linha = {
      ...colunasDosTotais(editor),
      desconto_servico_tipo: digitado.dsrvTipo,
      desconto_servico_valor: Number(digitado.dsrvValor),
      taxa_entrega: Number(digitado.taxaEntrega),
    };
    const soma = Math.round(valores.reduce((parte, valor) => parte + valor * 100, 0)) / 100;
    const esperado = { subtotal: soma, desconto, total };

    expect(itens.map((item) => item.total)).toEqual(valores);
    expect(colunasDosTotais(editor)).toEqual(esperado);
    expect(partesDaVersao(paraTotais(itens), linha, null)).toEqual(esperado);
    expect(valoresDaVersao(itens, linha)).toEqual(esperado);
    const composicao = composicaoDaVersao(paraTotais(itens), linha, null);
    for (const papel of [
      buildOrcamentoPDF(linha, itens, null, ''),
      buildPropostaComercialPDF(linha, itens, null, {}, PROPOSTA_COMERCIAL_DEFAULT, [], [], undefined, composicao),
    ])
      for (const valor of [...valores, soma, total, ...(desconto ? [desconto] : [])])
        expect(textoDe(papel)).toContain(emReais(valor));
  },
);
