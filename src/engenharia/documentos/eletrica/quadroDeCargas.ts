/*
 * Builds a board's load table: one row per circuit, a total row, and below it the installation
 * conditions and the warnings. The columns between voltage and power vary, one for each lighting
 * and socket rating the board uses, so the header, the circuit rows and the total row all derive
 * them from `colsLuz` and `colsTom` in that order. A column added in one of the three must be
 * added in the others.
 */
import type { Bloco } from '@/engenharia/documentos/entrada';
import { type Celula, inteiro, negrito, nota, tabela } from '@/engenharia/documentos/marcacao';
import type {
  CargaFase,
  LinhaCircuito,
  QuadroResultado,
  ResultadoEletrico,
} from '@/engenharia/motores/eletrico/resultado';
import { fixo } from '@/engenharia/motores/numeros';
import { bitola, com, estadoDe, rotuloDaIsolacao, rotuloDoMaterial } from './textos';

/**
 * These headings must match, in number and order, the cells that `linhaDoCircuito` puts after the
 * phase powers; the total row closes with one cell spanning this many columns.
 */
const DEPOIS_DAS_FASES = [
  'FCT',
  'FCA',
  'Ip (A)',
  "In' (A)",
  'Seção (mm²)',
  'Ic (A)',
  'Cap. interr. inform. (kA)',
  'Disj. (A)',
  'ΔV parc. (%)',
  'ΔV total (%)',
  'Situação',
];

/**
 * Fixes the order R, S, T for circuit rows and totals alike, whatever the key order of the object.
 */
const porFase = ({ R, S, T }: CargaFase) => [R, S, T];
/** "a, b e c" */
const enumerar = (itens: string[]) => [itens.slice(0, -1).join(', '), ...itens.slice(-1)].filter(Boolean).join(' e ');

/**
 * The sets remove repeats while keeping the order of first appearance: methods B1, B1 and D read
 * "Métodos B1 e D". Material and insulation are compared as a pair, so copper with two insulations
 * is listed twice.
 */
function comoInstalado(linhas: LinhaCircuito[]) {
  const metodos = [...new Set(linhas.map((l) => l.metodo))];
  const cabos = [...new Set(linhas.map((l) => `${rotuloDoMaterial(l.material)}/${rotuloDaIsolacao(l.isolacao)}`))];
  return `${metodos.length > 1 ? 'Métodos' : 'Método'} ${enumerar(metodos)}, ${enumerar(cabos)}`;
}

function linhaDoCircuito(l: LinhaCircuito, { colsLuz, colsTom }: QuadroResultado): Celula[] {
  const { rotulo, cor } = estadoDe(l.estado);
  // Powers of zero or missing ratings become empty cells, which leaves the non-zero ones easy to
  // find. The asterisk on the partial voltage drop marks an estimated length and is explained in
  // the note under the table.
  return [
    negrito(l.id),
    { texto: l.desc, classe: 'desc' },
    l.brovela,
    l.metodo,
    l.V,
    ...colsLuz.map((potencia) => l.luz[potencia] || ''),
    ...colsTom.map((potencia) => l.tom[potencia] || ''),
    inteiro(l.P),
    l.fases,
    ...porFase(l.pf).map((W) => (W ? inteiro(W) : '')),
    fixo(l.fct),
    fixo(l.fca),
    fixo(l.I, 1),
    fixo(l.In2, 1),
    bitola(l),
    fixo(l.Ic, 1),
    com(l.icc),
    com(l.In),
    fixo(l.dVp) + (l.estimado ? '*' : ''),
    fixo(l.dVt),
    { texto: rotulo, classe: 'q', estilo: `color:${cor}` },
  ];
}

export function quadroDeCargas(quadro: QuadroResultado, { fct, temp }: ResultadoEletrico): Bloco {
  const { linhas } = quadro;
  // With two lighting ratings and one socket rating this holds three headings. The total label
  // then spans 5 + 3 = 8 columns, and a row has 8 + 1 + 1 + 3 + 11 = 24.
  const pontos = [...quadro.colsLuz.map((W) => com(W, ' W')), ...quadro.colsTom.map((VA) => com(VA, ' VA'))];
  // Board alerts come before circuit warnings, and both count in the height: ten circuits and two
  // warnings give 28 + 60 + 10 = 98 mm.
  const avisos = [
    ...quadro.alertas.map(({ t }) => t),
    ...linhas.filter((l) => l.aviso).map((l) => `Circuito ${l.id}: ${l.aviso}`),
  ];
  const cargas = tabela(
    [
      'Circ.',
      { texto: 'Descrição', classe: 'desc' },
      'Tipo',
      'Mét.',
      'V',
      ...pontos,
      'Pot. (W)',
      'Fases',
      'R (W)',
      'S (W)',
      'T (W)',
      ...DEPOIS_DAS_FASES,
    ],
    [
      ...linhas.map((l) => linhaDoCircuito(l, quadro)),
      [
        negrito('Total', 5 + pontos.length),
        negrito(inteiro(quadro.total)),
        '',
        ...porFase(quadro.cargaFase).map((W) => negrito(inteiro(W))),
        { colunas: DEPOIS_DAS_FASES.length },
      ],
    ],
    'qc cargas',
  );
  const condicoes = `* comprimento estimado. ${comoInstalado(linhas)}, FCT ${fixo(fct)} (${com(temp)} °C). Cálculo de apoio, sujeito à revisão do responsável técnico.`;
  return {
    titulo: `Quadro de cargas — ${quadro.nome}`,
    html: `${cargas}${nota(condicoes)}<div class="avisos">${avisos.map((texto) => nota(texto)).join('')}</div>`,
    mm: 28 + 6 * linhas.length + 5 * avisos.length,
    largo: true,
  };
}
