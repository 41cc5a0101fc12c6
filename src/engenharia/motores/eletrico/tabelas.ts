import { congelar, type Faixas } from '@/engenharia/motores/tabelas';

/** Conductor sections that sizing chooses from, mm². */
export const SECOES: readonly string[] = congelar(['1.5', '2.5', '4', '6', '10', '16', '25', '35', '50', '70', '95']);

export const METODOS: readonly string[] = congelar(['A1', 'A2', 'B1', 'B2', 'C', 'D']);
export const ROT_METODOS: Readonly<Record<string, string>> = congelar({
  A1: 'A1: condutores em eletroduto em parede isolante',
  A2: 'A2: cabo multipolar em eletroduto em parede isolante',
  B1: 'B1: condutores isolados em eletroduto',
  B2: 'B2: cabo multipolar em eletroduto',
  C: 'C: cabo sobre parede ou bandeja não perfurada',
  D: 'D: cabo em eletroduto enterrado',
});

export type Isolacao = 'pvc' | 'epr';

/** Breaker ratings, A. */
export const DISJUNTORES: readonly number[] = congelar([6, 10, 16, 20, 25, 32, 40, 50, 63, 70, 80, 100, 125]);

export interface Ligacao {
  /** network voltage that the circuit works at */
  v: 'fn' | 'ff';
  fases: number;
  /** loaded conductors */
  carreg: number;
  polos: number;
}

const monofasico: Ligacao = { v: 'fn', fases: 1, carreg: 2, polos: 1 };

/** Wiring schemes: F phase, N neutral, T protective earth. */
export const LIGACOES: Readonly<Record<string, Ligacao>> = congelar({
  'F+N+T': monofasico,
  'F+F+T': { v: 'ff', fases: 2, carreg: 2, polos: 2 },
  'F+F+F+N+T': { v: 'ff', fases: 3, carreg: 3, polos: 3 },
  'F+F+F+T': { v: 'ff', fases: 3, carreg: 3, polos: 3 },
});
export const LIGACAO_PADRAO = 'F+N+T';
/** The record of a scheme key; an unknown key reads as the default scheme. */
export const dadosDaLigacao = (chave: string): Ligacao => LIGACOES[chave] ?? monofasico;

export interface LimiteQueda {
  terminal: number;
  total: number;
  fonte: string;
}
export const LIMITE_QUEDA: Readonly<LimiteQueda> = congelar({
  terminal: 4,
  total: 5,
  fonte:
    'NBR 5410:2004 item 6.2.7, pelo guia Prysmian: 4% no circuito terminal e 5% desde o ponto de entrega em baixa tensão',
});

/** Operating temperature of the insulation, °C. */
export const TEMP_OPERACAO: Readonly<Record<string, number>> = congelar({ pvc: 70, epr: 90 });

/** NBR 5410:2004 table 40, one factor for every 5 °C from 10 °C on. */
export const FCT: Readonly<Record<'ar' | 'solo', Readonly<Record<string, readonly number[]>>>> = congelar({
  ar: {
    pvc: [1.22, 1.17, 1.12, 1.06, 1, 0.94, 0.87, 0.79, 0.71],
    epr: [1.15, 1.12, 1.08, 1.04, 1, 0.96, 0.91, 0.87, 0.82, 0.76, 0.71, 0.65, 0.58, 0.5, 0.41],
  },
  solo: {
    pvc: [1.1, 1.05, 1, 0.95, 0.89, 0.84, 0.77, 0.71, 0.63],
    epr: [1.07, 1.04, 1, 0.96, 0.93, 0.89, 0.85, 0.8, 0.76, 0.71, 0.65, 0.6, 0.53, 0.46, 0.38],
  },
});

/** NBR 5410:2004 table 42, reference 1: factor by the number of grouped circuits. */
export const FCA: Faixas = congelar([
  [1, 1],
  [2, 0.8],
  [3, 0.7],
  [4, 0.65],
  [5, 0.6],
  [6, 0.57],
  [7, 0.54],
  [8, 0.52],
  [11, 0.5],
  [15, 0.45],
  [19, 0.41],
  [Number.POSITIVE_INFINITY, 0.38],
]);

/** Conductor resistance at 20 °C, Ω/km. */
export const R20: Readonly<Record<string, Readonly<Record<string, number>>>> = congelar({
  cobre: {
    '1.5': 12.1,
    '2.5': 7.41,
    '4': 4.61,
    '6': 3.08,
    '10': 1.83,
    '16': 1.15,
    '25': 0.727,
    '35': 0.524,
    '50': 0.387,
    '70': 0.268,
    '95': 0.193,
    '120': 0.153,
    '150': 0.124,
    '185': 0.0991,
    '240': 0.0754,
  },
  aluminio: {
    '16': 1.91,
    '25': 1.2,
    '35': 0.868,
    '50': 0.641,
    '70': 0.443,
    '95': 0.32,
    '120': 0.253,
    '150': 0.206,
    '185': 0.164,
    '240': 0.125,
  },
});

/** Temperature coefficient of resistance, per °C. */
export const ALFA: Readonly<Record<string, number>> = congelar({ cobre: 0.00393, aluminio: 0.00403 });

/** Reactance of touching conductors, Ω/km, both materials; larger sections have 0.09. */
export const XL: Readonly<Record<string, number>> = congelar({
  '1.5': 0.12,
  '2.5': 0.12,
  '4': 0.11,
  '6': 0.1,
  '10': 0.1,
  '16': 0.1,
  '25': 0.1,
});
export const XL_MAIORES = 0.09;

/** Phase section → reduced neutral section. */
export const REDUCAO_NEUTRO: Readonly<Record<string, string>> = congelar({ 35: '25', 50: '25', 70: '35', 95: '50' });
