/*
 * Turns the installed load of each demand group into a demand line in W and VA, then adds the
 * lines into totals. `demanda` walks the groups in the order of `GRUPOS`; motors try their own
 * tables first, and what these cannot answer goes through `fatorDoGrupo`. Both paths keep D = P ×
 * fd and S = D / fp on the line. A factor of 100% used for lack of a table comes with an alert.
 */
import { type Alerta, alerta } from '@/engenharia/motores/alertas';
import { soma } from '@/engenharia/motores/numeros';
import { congelar, type Faixas, naFaixa } from '@/engenharia/motores/tabelas';
import {
  type CargaGrupo,
  type Demanda,
  GRUPOS,
  type Grupo,
  type Grupos,
  type LinhaDemanda,
  type Motor,
} from './perfil';

/** ND 5.1 table 10: residential lighting and sockets, factor by the group's kW. */
const T10: Faixas = congelar([
  [1, 0.86],
  [2, 0.81],
  [3, 0.76],
  [4, 0.72],
  [5, 0.68],
  [6, 0.64],
  [7, 0.6],
  [8, 0.57],
  [9, 0.54],
  [10, 0.52],
  [Number.POSITIVE_INFINITY, 0.45],
]);

/** ND 5.1 table 13: percent by the number of appliances. */
const T13: Faixas = congelar([
  [1, 100],
  [2, 92],
  [3, 84],
  [4, 76],
  [5, 70],
  [6, 65],
  [7, 60],
  [8, 57],
  [9, 54],
  [10, 52],
  [11, 49],
  [12, 48],
  [13, 46],
  [14, 45],
  [15, 44],
  [16, 43],
  [17, 42],
  [18, 41],
  [20, 40],
  [23, 39],
  [25, 38],
  [30, 37],
  [40, 36],
  [50, 35],
  [60, 34],
  [Number.POSITIVE_INFINITY, 33],
]);

/**
 * Converts demand from W to VA: at 0.92, 4600 W become 5000 VA, while at 1 both are equal. The
 * value for "d" serves only motors that the tables could not answer.
 */
const FP_GRUPO: Readonly<Record<Grupo, number>> = congelar({
  a: 0.92,
  b1: 1,
  b2: 1,
  b3: 1,
  b4: 0.92,
  b5: 0.92,
  c: 0.92,
  d: 0.92,
  x: 0.92,
});

/** CV, power factor, then kVA per motor in a set of 1, of 2, of 3 to 5 and of more motors. */
type LinhaMotor = readonly [cv: number, fp: number, um: number, dois: number, ateCinco: number, mais: number];

/** ND 5.1 table 14: single-phase motors. */
const T14: readonly LinhaMotor[] = congelar([
  [1 / 4, 0.63, 0.62, 0.5, 0.43, 0.37],
  [1 / 3, 0.71, 0.73, 0.58, 0.51, 0.44],
  [1 / 2, 0.72, 0.92, 0.74, 0.64, 0.55],
  [3 / 4, 0.72, 1.24, 0.99, 0.87, 0.74],
  [1, 0.74, 1.49, 1.19, 1.04, 0.89],
  [1.5, 0.82, 1.93, 1.54, 1.35, 1.16],
  [2, 0.85, 2.44, 1.95, 1.71, 1.46],
  [3, 0.96, 3.2, 2.56, 2.24, 1.92],
  [4, 0.94, 4.15, 3.32, 2.91, 2.49],
  [5, 0.94, 5.22, 4.18, 3.65, 3.13],
  [7.5, 0.94, 7.94, 6.35, 5.56, 4.76],
  [10, 0.94, 10.04, 8.03, 7.03, 6.02],
  [12.5, 0.93, 13.01, 10.41, 9.11, 7.81],
]);

/** ND 5.1 table 15: three-phase motors. */
const T15: readonly LinhaMotor[] = congelar([
  [1 / 6, 0.67, 0.37, 0.3, 0.26, 0.22],
  [1 / 4, 0.69, 0.48, 0.38, 0.34, 0.29],
  [1 / 3, 0.74, 0.56, 0.45, 0.39, 0.34],
  [1 / 2, 0.79, 0.72, 0.58, 0.5, 0.43],
  [3 / 4, 0.76, 1.08, 0.86, 0.76, 0.65],
  [1, 0.82, 1.38, 1.1, 0.97, 0.83],
  [1.5, 0.78, 2.03, 1.62, 1.42, 1.22],
  [2, 0.81, 2.4, 1.92, 1.68, 1.44],
  [3, 0.8, 3.64, 2.91, 2.55, 2.18],
  [4, 0.77, 4.96, 3.97, 3.47, 2.98],
  [5, 0.85, 5.62, 4.5, 3.93, 3.37],
  [6, 0.84, 6.49, 5.19, 4.54, 3.89],
  [7.5, 0.85, 8.12, 6.5, 5.68, 4.87],
  [10, 0.9, 10.76, 8.61, 7.53, 6.46],
  [12.5, 0.89, 13.25, 10.6, 9.28, 7.95],
  [15, 0.91, 14.98, 11.98, 10.49, 8.99],
  [20, 0.89, 20.67, 16.54, 14.47, 12.4],
  [25, 0.91, 24.66, 19.73, 17.26, 14.8],
  [30, 0.91, 29.59, 23.67, 20.71, 17.76],
]);

/**
 * The tolerance of 0.01 CV lets typed decimals meet the fractions of the tables: 0.33 finds 1/3. A
 * power between rows is not rounded to a neighbour, so 0.6 finds nothing.
 */
function linhaDoMotor({ cv, tri }: Motor): LinhaMotor | undefined {
  return cv === null ? undefined : (tri ? T15 : T14).find(([tabelado]) => Math.abs(tabelado - cv) <= 0.01);
}

/** Demand of a motor set by tables 14 and 15, or nothing when a motor is not in them. */
function demandaDosMotores({ n, itens = [] }: CargaGrupo): { D: number; S: number } | null {
  const linhas = itens.map(linhaDoMotor);
  // Each counted motor needs its own item; a group without the list ends here too.
  if (n < 1 || linhas.length !== n) return null;
  let D = 0;
  let S = 0;
  for (const linha of linhas) {
    // One motor without a row discards the partial sums, so the group is never a mix of table
    // values and 100%.
    if (!linha) return null;
    const [, fp, um, dois, ateCinco, mais] = linha;
    // The column follows the size of the whole set, even when the powers differ. Three-phase
    // motors of 1 and 2 CV use the column for two: 1100 + 1920 = 3020 VA, and 1100 × 0.82 + 1920 ×
    // 0.81 = 2457.2 W.
    const va = (n === 1 ? um : n === 2 ? dois : n <= 5 ? ateCinco : mais) * 1000;
    S += va;
    D += va * fp;
  }
  return { D, S };
}

interface Fator {
  fd: number;
  fonte: string;
  aviso?: Alerta;
}

function fatorDoGrupo(cat: Grupo, { P, n }: CargaGrupo, uso: string): Fator {
  if (cat === 'a') {
    // The group's load comes in W and the table is in kW. Only this exact use gets the table;
    // other texts count at 100% with an alert.
    if (uso === 'residencial') return { fd: naFaixa(T10, P / 1000), fonte: 'ND 5.1 Tabela 10' };
    return {
      fd: 1,
      fonte: 'Tabela 11 não aplicada: 100%',
      aviso: alerta(
        'pendente',
        'Uso não residencial: a Tabela 11 da ND 5.1 depende da atividade e não foi aplicada (100% na iluminação e tomadas)',
      ),
    };
  }
  // Motors arrive here only after `demandaDosMotores` returned nothing.
  if (cat === 'd') {
    return {
      fd: 1,
      fonte: 'Tabelas 14 e 15 não aplicadas: 100%',
      aviso: alerta(
        'estimado',
        'Motor sem potência em CV da tabela: contado a 100%. Informe os CV para aplicar as Tabelas 14 e 15 da ND 5.1',
      ),
    };
  }
  if (cat === 'x') {
    return {
      fd: 1,
      fonte: 'Sem grupo definido: 100%',
      aviso: alerta(
        'estimado',
        `${n} aparelho(s) sem grupo de demanda: contados a 100%. Escolha o grupo em cada ponto de força`,
      ),
    };
  }
  // Groups b1 to b5 and c end here. The number of appliances picks the row, not their power, and
  // the division turns the table's percent into a share of one.
  return { fd: naFaixa(T13, n) / 100, fonte: 'ND 5.1 Tabela 13' };
}

/** Probable demand of an installation: the sum of its groups, each with its own factor. */
export function demanda(grupos: Grupos, { uso = 'residencial' }: { uso?: string } = {}): Demanda {
  const linhas: LinhaDemanda[] = [];
  const avisos: Alerta[] = [];
  for (const [chave, nome] of Object.entries(GRUPOS)) {
    const cat = chave as Grupo;
    const carga = grupos[cat];
    // Written as a negation so that NaN is skipped as well; a positive P also keeps the division D
    // / P below valid.
    if (!carga || !(carga.P > 0)) continue;
    const { P, n } = carga;
    const motores = cat === 'd' ? demandaDosMotores(carga) : null;
    if (motores) {
      const { D, S } = motores;
      // The tables give W and VA directly, so both factors are worked back from them: 2457.2 W
      // over 3020 VA shows a power factor of about 0.81.
      linhas.push({ cat, nome, P, n, fd: D / P, D, fp: D / S, S, fonte: 'ND 5.1 Tabelas 14 e 15' });
      continue;
    }
    const { fd, fonte, aviso } = fatorDoGrupo(cat, carga, uso);
    const D = P * fd;
    const fp = FP_GRUPO[cat];
    linhas.push({ cat, nome, P, n, fd, D, fp, S: D / fp, fonte });
    if (aviso) avisos.push(aviso);
  }
  // W and VA are summed separately, VA as plain numbers without phase angles. With no loaded group
  // both totals are 0.
  return { linhas, P: soma(linhas, (l) => l.D), S: soma(linhas, (l) => l.S), avisos };
}
