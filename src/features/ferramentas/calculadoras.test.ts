import { describe, expect, it } from 'vitest';
import * as btu from './ac/btu';
import { converter, formatar, type Unidade } from './ac/conversor';
import * as armazenamento from './cftv/armazenamento';
import * as bandwidth from './cftv/bandwidth';
import * as demanda from './eletrica/demanda';
import * as fio from './eletrica/fio';
import { calculadas, calcularPar, exibir, type Grandeza, parDepoisDe } from './eletrica/ohm';
import * as queda from './eletrica/queda';
import * as distancia from './fibra/distancia';
import * as orcamento from './fibra/orcamento';
import { type Resultado, textoDoResultado } from './resultado';
import * as solar from './solar/dimensionamento';
import * as payback from './solar/payback';

/** What a client reads, or what the technician is asked for. */
const linhas = (resultado: Resultado | string) =>
  typeof resultado === 'string' ? [resultado] : textoDoResultado(resultado).split('\n');

/** Each row: the inputs that differ from the defaults, and lines of the answer. */
function calculadora<T>(
  nome: string,
  padrao: T,
  calcular: (e: T) => Resultado | string,
  casos: [Partial<T>, string[]][],
) {
  describe(nome, () => {
    it.each(casos)('%j', (entradas, esperadas) => {
      expect(linhas(calcular({ ...padrao, ...entradas }))).toEqual(expect.arrayContaining(esperadas));
    });
  });
}

const CIRCUITO = { potencia: '2000', comprimento: '30' };

it('shares a voltage drop that a client understands', () => {
  expect(linhas(queda.quedaDeTensao({ ...queda.PADRAO, ...CIRCUITO }))).toEqual([
    '*Queda de tensão*',
    '4.84 V',
    '✅ 2,20% dentro de 4% no circuito terminal; o total desde a entrega não deve passar de 5%',
    'Queda percentual: 2.20%',
    'Tensão na carga: 215.2 V',
    'Corrente: 9.09 A',
    'Bitola usada: 2.5 mm² cobre',
    'ΔV = k·I·L·(R·cos φ + X·sen φ). Limites da NBR 5410:2004 pelo Guia Prysmian Rev. 9. Cálculo de apoio, sem validação profissional.',
    '— Ferramentas técnicas · Brovela App',
  ]);
});

const FALTAM_DADOS = ['Preencha os dados para ver o resultado'];
calculadora('voltage drop', queda.PADRAO, queda.quedaDeTensao, [
  [{}, FALTAM_DADOS],
  [
    { ...CIRCUITO, tensao: '127' },
    ['8.38 V', '❌ 6,60% acima de 4% no circuito terminal; o total desde a entrega não deve passar de 5%'],
  ],
  [
    { tensao: '380', circuito: 'trifasico', potencia: '10.000', fp: '0,92', comprimento: '80', bitola: 4 },
    ['11.71 V', 'Queda percentual: 3.08%', 'Corrente: 16.51 A'],
  ],
  [{ ...CIRCUITO, entradaTipo: 'corrente', corrente: '10,5' }, ['Corrente: 10.50 A']],
  [{ ...CIRCUITO, material: 'aluminio' }, ['Sem resistência tabelada para 2,5 mm² de aluminio']],
  [{ ...CIRCUITO, fp: '' }, FALTAM_DADOS],
  [{ ...CIRCUITO, fp: '1,2' }, FALTAM_DADOS],
]);

calculadora('wire sizing', fio.PADRAO, (e) => fio.bitolaMinima(e, fio.dimensionar(e)), [
  [{ corrente: '-5' }, ['Informe a corrente de projeto para ver a bitola recomendada']],
  [{ corrente: '20' }, ['2,5 mm²', '✅ Suporta até 24.0 A com os fatores aplicados', 'Corrente corrigida: 20.0 A']],
  [{ corrente: '20', temp: 40, grupo: 3 }, ['6 mm²', 'Corrente corrigida: 32.8 A']],
  [{ corrente: '24,1', carregados: '2' }, ['4 mm²', 'Corrente de projeto: 24.1 A']],
  [{ corrente: '250' }, ['>95 mm²', '❌ Acima de 95mm² — consulte projeto específico']],
]);

describe('load demand', () => {
  const de = (potencia: string) => demanda.acrescentar(demanda.PADRAO.cargas, 'Chuveiro', potencia);
  calculadora('sum', demanda.PADRAO, demanda.consumoMensal, [
    [{}, ['0 kWh/mês', 'Disjuntor pela corrente a 220V: 6 A']],
    [
      { cargas: de('6000'), tarifa: '0,90' },
      [
        '720 kWh/mês',
        'Potência instalada: 6.00 kW',
        'Corrente a 220V: 27.3 A',
        'Corrente a 127V: 47.2 A',
        'Disjuntor pela corrente a 220V: 32 A',
        'Faixa Cemig ND 5.1 (127/220 V): A1: 1 fase(s), 63 A',
        'Custo estimado: R$ 648.00/mês',
      ],
    ],
    [{ cargas: de('8001') }, ['Faixa Cemig ND 5.1 (127/220 V): B1: 2 fase(s), 63 A']],
    [
      { cargas: de('27501') },
      ['Disjuntor pela corrente a 220V: Acima de 125 A', 'Faixa Cemig ND 5.1 (127/220 V): Depende da demanda'],
    ],
  ]);

  it('gives a new load an id of its own in a restored list', () => {
    const carga = { nome: '', potencia: '', qtd: 1, horas: 4 };
    expect(
      demanda
        .acrescentar([
          { ...carga, id: 7 },
          { ...carga, id: 3 },
        ])
        .map(({ id }) => id),
    ).toEqual([7, 3, 8]);
  });
});

calculadora('solar sizing', solar.PADRAO, solar.potenciaDoSistema, [
  [{}, ['Informe o consumo mensal para calcular o sistema']],
  [
    { consumo: '500' },
    [
      '4.36 kWp',
      '✅ 10 painéis de 450 Wp = 4.50 kWp instalado',
      'Geração estimada: 516 kWh/mês',
      'Área de telhado: 18.0 m²',
      'Inversor (mín–máx): 3.4–5.4 kW',
      'HSP utilizado: 4.5 h/dia (SP)',
    ],
  ],
  [{ consumo: '500', hspManual: '6', usarHspManual: true }, ['3.27 kWp', 'HSP utilizado: 6 h/dia (manual)']],
  [{ consumo: '500', hspManual: '0', usarHspManual: true }, ['HSP utilizado: 4.5 h/dia (manual)']],
  [{ consumo: '500', hspManual: '6' }, ['HSP utilizado: 4.5 h/dia (SP)']],
]);

const RETORNO = { custo: '25000', geracao: '400' };
const SEM_RETORNO = ['Preencha os dados do sistema para calcular o retorno'];
calculadora('solar payback', payback.PADRAO, (e) => payback.resultadoDoRetorno(e, payback.calcularRetorno(e)), [
  [
    RETORNO,
    [
      '5 anos',
      '✅ Payback simples: 5.8 anos · com inflação: 5 anos',
      'Economia no 1º ano: R$ 4.320',
      'Economia em 10 anos: R$ 62.582',
      'Lucro em 25 anos: R$ 290.818',
      'Considerando inflação de 8%/ano na tarifa de energia.',
    ],
  ],
  [{ ...RETORNO, custo: '60.000' }, ['10 anos', '⚠️ Payback simples: 13.9 anos · com inflação: 10 anos']],
  [
    { ...RETORNO, custo: '200000', inflacao: '' },
    ['—', '❌ Payback simples: 46.3 anos · com inflação: além de 30 anos', 'Lucro em 25 anos: R$ -92.000'],
  ],
  [{ ...RETORNO, custo: '3000' }, ['✅ Payback simples: 8 meses · com inflação: 1 anos']],
  [{ ...RETORNO, tarifa: '-0,90' }, SEM_RETORNO],
  [{ ...RETORNO, geracao: '0' }, SEM_RETORNO],
]);

calculadora('camera storage', armazenamento.PADRAO, armazenamento.diasDeGravacao, [
  [{}, ['94 dias', '✅ Armazenamento adequado', 'GB por dia: 21.1 GB']],
  [{ cameras: 8, compressao: 'H.264', fps: 30 }, ['11 dias', '⚠️ Aceitável — recomendado ≥ 15 dias']],
  [
    { cameras: 64, resolucao: '4K', compressao: 'H.264', fps: 30, hdGb: 500 },
    ['0 dias', '❌ Insuficiente — use H.265 ou HD maior', 'GB por dia: 5400.0 GB'],
  ],
]);

const GRANDE = { resolucao: '4K', compressao: 'H.264', fps: 30, qtd: 64 };
calculadora('camera bandwidth', bandwidth.PADRAO, bandwidth.bandwidthNecessario, [
  [{}, ['2.5 Mbps', 'Bandwidth bruto: 2.0 Mbps', 'Link recomendado: Fast Ethernet (100 Mbps)']],
  [{ grupos: [{ ...GRANDE, qtd: 10 }] }, ['100.0 Mbps', 'Link recomendado: Gigabit (1 Gbps)']],
  [
    { grupos: [GRANDE, GRANDE, GRANDE, GRANDE], eficiencia: 100 },
    ['2048.0 Mbps', 'Câmeras totais: 256', 'Link recomendado: Multi-Gig / 10GbE'],
  ],
]);

calculadora('air conditioning', btu.PADRAO, (e) => btu.modeloRecomendado(btu.cargaTermica(e)), [
  [{ area: '0' }, ['Informe a área do ambiente para calcular o BTU']],
  [{ area: '20' }, ['7.000 BTU/h', '✅ BTU calculado: 7.000 BTU/h', 'Disjuntor: 10 A (Curva C)']],
  [{ area: '40', solar: 'intenso', pessoas: 3 }, ['9.000 BTU/h', '✅ BTU calculado: 8.328 BTU/h']],
  [
    { area: '50', peDireito: 3, solar: 'intenso', pessoas: 4, pcs: 2, tvs: 1, uso: 'comercial', andar: 'cobertura' },
    ['18.000 BTU/h', '✅ BTU calculado: 15.988 BTU/h', 'Refrigeração: 1.50 TR'],
  ],
  [{ area: '300', peDireito: 4 }, ['60.000 BTU/h', '⚠️ BTU calculado: 72.000 BTU/h, acima do maior modelo']],
]);

const perda = (e: typeof orcamento.PADRAO) => orcamento.perdaTotal(e, orcamento.calcularOrcamento(e));
calculadora('optical loss', orcamento.PADRAO, perda, [
  [{ comprimento: '-1' }, ['Informe o comprimento do enlace para calcular a perda']],
  [{ comprimento: '10' }, ['4.50 dB', '✅ Perda total: 4.50 dB', 'Conectores: 1.00 dB']],
  [{ comprimento: '10', budget: '28' }, ['✅ Aprovado — margem de 20.5 dB', 'Power budget: 28.0 dB']],
  [{ comprimento: '26', splitter: '1:16', budget: '28' }, ['23.60 dB', '⚠️ Atenção — margem baixa: 1.4 dB']],
  [
    { comprimento: '20', emendas_fusao: 4, splitter: '1:32', budget: '28' },
    ['25.40 dB', '❌ Reprovado — perda excede o orçamento disponível', 'Splitter 1:32: 17.0 dB'],
  ],
  [{ comprimento: '1,5', tipoFibra: 'OM4', perda_conector: '0' }, ['Fibra: 3.00 dB', 'Conectores: 1.00 dB']],
  // 0.1 + 0.2 and the like must not cost the margin its verdict.
  [{ comprimento: '10', emendas_fusao: 2, budget: '10,7' }, ['✅ Aprovado — margem de 3.0 dB']],
]);

calculadora('optical reach', distancia.PADRAO, distancia.distanciaMaxima, [
  [{}, ['68.57 km', '✅ Distância absoluta (sem margem): 77.14 km', 'Perda fixa: 4.00 dB']],
  [{ budgetEquip: 16, tipoFibra: 'OM2', splitter: '1:8' }, ['429 m']],
  [
    { budgetEquip: 16, splitter: '1:16' },
    ['0 m', '❌ Budget insuficiente — verifique os componentes', 'Budget p/ fibra: -1.50 dB'],
  ],
  [{ budgetEquip: 0 }, ['Selecione o equipamento para calcular o alcance']],
]);

describe("Ohm's law", () => {
  /** Types text after text, as the screen does. */
  function digitar(...toques: [Grandeza, string][]) {
    let vals = { v: '', i: '', r: '', p: '' };
    let par: Grandeza[] = [];
    for (const [grandeza, texto] of toques) {
      par = parDepoisDe(par, grandeza);
      vals = calcularPar({ ...vals, [grandeza]: texto }, par);
    }
    return { vals, calculadas: calculadas(vals, par) };
  }

  it.each<[Grandeza, Grandeza]>([
    ['v', 'i'],
    ['v', 'r'],
    ['v', 'p'],
    ['i', 'r'],
    ['i', 'p'],
    ['r', 'p'],
  ])('finds the others from %s and %s', (a, b) => {
    const circuito = { v: '12.0000', i: '2.0000', r: '6.0000', p: '24.0000' };
    const { vals, calculadas } = digitar([a, circuito[a]], [b, circuito[b]]);
    expect(vals).toEqual(circuito);
    expect(calculadas).toHaveLength(2);
    expect(calculadas).not.toContain(a);
    expect(calculadas).not.toContain(b);
  });

  it('keeps the result when the same value is typed in another way, and drops it when a value is spoilt', () => {
    expect(digitar(['v', '12'], ['i', '2'], ['i', '2,0']).calculadas).toEqual(['r', 'p']);
    const { vals, calculadas } = digitar(['v', '12'], ['i', '2'], ['i', '0']);
    expect(calculadas).toEqual([]);
    expect(vals).toEqual({ v: '12', i: '0', r: '6.0000', p: '24.0000' });
    expect(digitar(['v', '220'], ['p', '5.500']).vals).toMatchObject({ i: '25.0000', r: '8.8000' });
  });

  it.each<[Grandeza, string, string]>([
    ['v', '', '—'],
    ['v', '12', '12.000'],
    ['p', '105800.0000', '105.800k'],
    ['p', '5.500', '5.500k'],
    ['r', '5.500', '5.500'],
    ['i', '0.0020', '2.000e-3'],
  ])('shows %s "%s" as %s', (grandeza, texto, mostrado) => expect(exibir(grandeza, texto)).toBe(mostrado));
});

describe('cooling units', () => {
  it.each<[Unidade, string, string[]]>([
    ['btu', '12.000', ['12.000', '3.517', '1.000', '1.33']],
    ['kw', '12', ['40944', '12', '3.412', '4.55']],
    ['tr', '0,7', ['8400', '2.462', '0,7', '0.93']],
    ['hp', '1', ['9000', '2.638', '0.750', '1']],
    ['kw', '-', ['', '-', '', '']],
  ])('%s %s', (unidade, texto, textos) => expect(Object.values(converter(unidade, texto))).toEqual(textos));

  it('writes the typed text in full once its field is left', () => {
    expect(formatar('btu', '12.000')).toBe('12000');
    expect(formatar('tr', '1,5')).toBe('1.500');
    expect(formatar('kw', 'abc')).toBe('abc');
  });
});
