import { arredondar, numOuNull } from '@/core/numeros';
import { soma } from '@/engenharia/motores/numeros';
import { palette } from '@/ui/tema/tema';
import { CAT_COLORS } from '../categorias';
import type { Resultado } from '../resultado';
import { atenuacaoDe, PERDA_USUAL, perdaDoSplitter } from './enlace';

export const PADRAO = {
  comprimento: '',
  tipoFibra: 'G652D',
  conectores: 2,
  perda_conector: '0.5',
  emendas_fusao: 0,
  perda_fusao: '0.1',
  emendas_mec: 0,
  perda_mec: '0.5',
  splitter: 'Nenhum',
  margem: 3,
  budget: '',
};
type Entradas = typeof PADRAO;

export type Perda = {
  label: string;
  /** How it adds up. */
  conta: string;
  dB: number;
  cor: string;
};

export type Orcamento = {
  perdas: Perda[];
  splitter: Perda;
  total: number;
  /** dB that the equipment offers; 0 when not told */
  budget: number;
};

type Pecas = {
  label: string;
  quantas: number;
  quais: string;
  /** The loss of each, as typed; where nothing is, the usual one counts. */
  digitada: string;
  usual: number;
  cor: string;
};

function pecas({ label, quantas, quais, digitada, usual, cor }: Pecas): Perda {
  const cada = Math.max(numOuNull(digitada) ?? 0, 0) || usual;
  return { label, conta: `${quantas} ${quais} × ${digitada} dB`, dB: quantas * cada, cor };
}

export function calcularOrcamento(e: Entradas): Orcamento | null {
  const km = numOuNull(e.comprimento) ?? 0;
  const atenuacao = atenuacaoDe(e.tipoFibra);
  if (km <= 0 || atenuacao === null) return null;
  const perdas = [
    { label: 'Fibra', conta: `Fibra ${km} km × ${atenuacao} dB/km`, dB: km * atenuacao, cor: CAT_COLORS.fibra },
    pecas({
      label: 'Conectores',
      quantas: e.conectores,
      quais: 'conectores',
      digitada: e.perda_conector,
      usual: PERDA_USUAL.conector,
      cor: palette.yellow,
    }),
    pecas({
      label: 'Emendas fusão',
      quantas: e.emendas_fusao,
      quais: 'emendas fusão',
      digitada: e.perda_fusao,
      usual: PERDA_USUAL.fusao,
      cor: palette.orange,
    }),
    pecas({
      label: 'Emendas mec.',
      quantas: e.emendas_mec,
      quais: 'emendas mecânicas',
      digitada: e.perda_mec,
      usual: PERDA_USUAL.mecanica,
      cor: palette.red,
    }),
  ];
  const nome = `Splitter ${e.splitter}`;
  const splitter = { label: nome, conta: nome, dB: perdaDoSplitter(e.splitter), cor: CAT_COLORS.ac };
  const total = soma(perdas, ({ dB }) => dB) + splitter.dB;
  return { perdas, splitter, total, budget: numOuNull(e.budget) ?? 0 };
}

function julgar({ total, budget }: Orcamento, margem: number): Pick<Resultado, 'status' | 'statusTexto'> {
  if (budget === 0) return { status: 'ok', statusTexto: `Perda total: ${total.toFixed(2)} dB` };
  // Tenths of dB do not add up exactly, and a margin of 3 dB must count as 3.
  const margemReal = arredondar(budget - total - margem, 6);
  const folga = `${margemReal.toFixed(1)} dB`;
  if (margemReal >= 3) return { status: 'ok', statusTexto: `Aprovado — margem de ${folga}` };
  if (margemReal >= 1) return { status: 'atencao', statusTexto: `Atenção — margem baixa: ${folga}` };
  return { status: 'reprovado', statusTexto: 'Reprovado — perda excede o orçamento disponível' };
}

export function perdaTotal(e: Entradas, orcamento: Orcamento | null): Resultado | string {
  if (!orcamento) return 'Informe o comprimento do enlace para calcular a perda';
  const { perdas, splitter, total, budget } = orcamento;
  return {
    titulo: 'Perda total do enlace',
    valor: total.toFixed(2),
    unidade: 'dB',
    ...julgar(orcamento, e.margem),
    secundarios: [
      ...perdas.map(({ label, dB }) => ({ label, valor: `${dB.toFixed(2)} dB` })),
      ...(splitter.dB > 0 ? [{ label: splitter.label, valor: `${splitter.dB.toFixed(1)} dB` }] : []),
      ...(e.budget ? [{ label: 'Power budget', valor: `${budget.toFixed(1)} dB` }] : []),
    ],
    nota: 'Margem recomendada: ≥ 3 dB para garantir estabilidade do enlace.',
  };
}
