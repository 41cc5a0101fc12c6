import { arredondar } from '@/core/numeros';
import { type Alerta, alerta, piorEstado } from '@/engenharia/motores/alertas';
import { soma } from '@/engenharia/motores/numeros';
import { type No, type PotenciaDemandada, subida } from './arvore';
import type { Config } from './config';
import type { Instalacao } from './instalacao';
import type { CargaFase, Fase, LinhaCircuito, LinhaDimensionada } from './resultado';
import { dadosDaLigacao } from './tabelas';

export const AVISO_CICLO = 'alimentação em ciclo entre quadros — escolha de onde ele vem';

/** Drop of the feeders above a board, %; nothing when one of them cannot be sized. */
function quedaAcima(no: No): number | null {
  let total = 0;
  for (const { alim } of subida(no)) {
    if (alim?.semDim) return null;
    total += alim?.dV ?? 0;
  }
  return total;
}

function alertasDoQuadro({ quadro, ciclo, alim }: No, alimentadorEstimado: boolean): Alerta[] {
  const alertas: Alerta[] = [];
  if (ciclo) alertas.push(alerta('invalido', `Quadro com ${AVISO_CICLO}`));
  if (alim?.semDim) alertas.push(alerta('invalido', 'Alimentador do quadro não dimensionável'));
  if (!alim && !quadro.virtual && !ciclo) {
    alertas.push(alerta('estimado', 'Alimentador não desenhado: distribuição de fases presumida'));
  }
  if (alimentadorEstimado) alertas.push(alerta('estimado', 'Comprimento do alimentador estimado'));
  return alertas;
}

function alertasDaQueda(linha: LinhaDimensionada, dVt: number | null, { limite }: Instalacao): Alerta[] {
  const { dVp, semDim } = linha;
  if (dVt === null || dVp === null) {
    const texto = 'Queda de tensão não calculada: falta o trajeto até o quadro';
    return semDim ? [] : [alerta('pendente', texto)];
  }
  const alertas: Alerta[] = [];
  if (dVp > limite.terminal) {
    alertas.push(alerta('revisar', `Queda de tensão do circuito acima de ${limite.terminal}%`));
  }
  if (dVt > limite.total) alertas.push(alerta('revisar', `Queda de tensão total acima de ${limite.total}%`));
  return alertas;
}

const FASES: readonly Fase[] = ['R', 'S', 'T'];

/** Places each circuit on the least loaded phases that its board receives. */
function ocuparFases(linhas: readonly LinhaDimensionada[], polos: number): { cargaFase: CargaFase; lugares: Fase[][] } {
  const cargaFase: CargaFase = { R: 0, S: 0, T: 0 };
  const lugares = linhas.map(({ brovela, P }) => {
    const fases = FASES.slice(0, polos)
      .sort((a, b) => cargaFase[a] - cargaFase[b])
      .slice(0, dadosDaLigacao(brovela).fases);
    for (const fase of fases) cargaFase[fase] += P / fases.length;
    return fases;
  });
  return { cargaFase, lugares };
}

/**
 * Amperes by phase. Currents of different phases do not add up as numbers do: two showers that share one of their two
 * phases load it with 1.73 times one of them, not with twice.
 */
function correntesPorFase(nos: readonly No[], { fn, ff }: Config): number[] {
  // A third of a turn between phases, half a turn where two of them give twice the voltage.
  const passo = 2 * Math.asin(Math.min(1, ff / fn / 2));
  const angulos: CargaFase = { R: 0, S: -passo, T: passo };
  const x: CargaFase = { R: 0, S: 0, T: 0 };
  const y: CargaFase = { R: 0, S: 0, T: 0 };
  for (const { quadro, polos } of nos) {
    const { lugares } = ocuparFases(quadro.linhas, polos);
    for (const [i, { I, fd, fp }] of quadro.linhas.entries()) {
      const fases = lugares[i] ?? [];
      for (const fase of fases) {
        // Between two phases, what enters by one leaves by the other.
        const outra = fases.length === 2 ? fases.find((f) => f !== fase) : undefined;
        const Vx = Math.cos(angulos[fase]) - (outra ? Math.cos(angulos[outra]) : 0);
        const Vy = Math.sin(angulos[fase]) - (outra ? Math.sin(angulos[outra]) : 0);
        const angulo = Math.atan2(Vy, Vx) - Math.acos(Math.min(1, fp));
        x[fase] += I * fd * Math.cos(angulo);
        y[fase] += I * fd * Math.sin(angulo);
      }
    }
  }
  return FASES.map((fase) => Math.hypot(x[fase], y[fase]));
}

const correnteEquilibrada = (S: number, fases: number, { fn, ff }: Config) =>
  S / (fases === 1 ? fn : fases === 2 ? ff : Math.sqrt(3) * ff);

/**
 * What feeds these boards: `I` is the current of the most loaded phase under their demand, as far as the distributor's
 * entrance lets it in, and no less than the demand in VA on evenly shared phases, or than what the sun sends back. Its
 * breaker must reach `disjuntor`: none behind it may be larger.
 */
export function correnteGeral(
  nos: readonly No[],
  { P: demanda, S }: PotenciaDemandada,
  fases: number,
  { CE, entradaPerfil }: Instalacao,
): { I: number; disjuntor: number } {
  const geracao = nos.flatMap((no) => no.geracao);
  const deVolta = soma(geracao, (ca) => ca.P ?? 0);
  const equilibrada = correnteEquilibrada(Math.max(S, deVolta), fases, CE);
  const fator = demanda / (soma(nos, ({ quadro }) => soma(quadro.linhas, ({ P, fd }) => P * fd)) || 1);
  // Rounded, or 25 A could come out a hair above its breaker.
  const maisCarregada = arredondar(Math.max(...correntesPorFase(nos, CE)) * fator, 6);
  const I = Math.max(equilibrada, Math.min(maisCarregada, entradaPerfil?.In ?? Infinity));
  const atras = nos.flatMap(({ quadro, alim }) => (alim ? [alim, ...quadro.linhas] : quadro.linhas));
  return { I, disjuntor: Math.max(I, ...[...atras, ...geracao].map((d) => d.In ?? d.I ?? 0)) };
}

export interface Distribuicao {
  linhas: LinhaCircuito[];
  cargaFase: CargaFase;
  dVacima: number | null;
}

/** Places the circuits on the phases, and grades them. */
export function distribuirFases(no: No, inst: Instalacao): Distribuicao {
  const { quadro, polos } = no;
  const { cargaFase, lugares } = ocuparFases(quadro.linhas, polos);
  const dVacima = quedaAcima(no);
  const doQuadro = alertasDoQuadro(
    no,
    [...subida(no)].some((n) => n.alim?.estimado),
  );
  const linhas = quadro.linhas.map((linha, i): LinhaCircuito => {
    const pedidas = dadosDaLigacao(linha.brovela).fases;
    const fases = lugares[i] ?? [];
    const pf: CargaFase = { R: 0, S: 0, T: 0 };
    for (const fase of fases) pf[fase] = linha.P / fases.length;
    const dVt = linha.dVp === null || dVacima === null ? null : linha.dVp + dVacima;
    const alertas = [...linha.alertas];
    if (fases.length < pedidas) {
      const texto = `O circuito pede ${pedidas} fases e o alimentador entrega ${fases.length}`;
      alertas.push(alerta('invalido', texto));
    }
    alertas.push(...doQuadro, ...alertasDaQueda(linha, dVt, inst));
    if (linha.estimado) {
      alertas.push(alerta('estimado', 'Comprimento estimado: desenhe o conduto com a fiação do circuito'));
    }
    if (linha.In !== null && linha.In > linha.Ic) {
      alertas.push(alerta('revisar', 'Disjuntor maior que a capacidade do condutor'));
    }
    const estado = piorEstado(alertas);
    const aviso = alertas.map((a) => a.t).join(' · ');
    // Completed in place: these records are wide, and copying them took a quarter of the whole calculation.
    return Object.assign(linha, { alertas, fases: fases.join('+'), pf, dVt, estado, ok: estado === 'valido', aviso });
  });
  return { linhas, cargaFase, dVacima };
}
