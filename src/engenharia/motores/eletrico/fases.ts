import { type Alerta, alerta, piorEstado } from '@/engenharia/motores/alertas';
import { soma } from '@/engenharia/motores/numeros';
import { type No, type PotenciaDemandada, subarvore, subida } from './arvore';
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
function ocuparFases({ quadro, fases: recebidas }: No): { cargaFase: CargaFase; lugares: Fase[][] } {
  const cargaFase: CargaFase = { R: 0, S: 0, T: 0 };
  const lugares = quadro.linhas.map(({ brovela, P }) => {
    const fases = [...recebidas].sort((a, b) => cargaFase[a] - cargaFase[b]).slice(0, dadosDaLigacao(brovela).fases);
    for (const fase of fases) cargaFase[fase] += P / fases.length;
    return fases;
  });
  return { cargaFase, lugares };
}

/** A board with fewer phases than its source is connected to the least loaded ones. */
export function ligarQuadros(nos: readonly No[], fasesDaEntrada: number) {
  const total: CargaFase = { R: 0, S: 0, T: 0 };
  for (const no of nos.filter(({ pai }) => !pai).flatMap(subarvore)) {
    const origem = no.pai?.fases ?? FASES.slice(0, fasesDaEntrada);
    const suas = [...origem].sort((a, b) => total[a] - total[b]).slice(0, no.polos);
    no.fases = FASES.filter((fase) => suas.includes(fase));
    const { cargaFase } = ocuparFases(no);
    for (const fase of no.fases) total[fase] += cargaFase[fase];
  }
}

/**
 * What feeds these boards: `I` is the current of the most loaded phase under their demand, as far as the distributor's
 * entrance lets it in, and no less than that of evenly shared phases. Its breaker must reach `disjuntor`: none behind it
 * may be larger.
 */
export function correnteGeral(
  nos: readonly No[],
  { P, S }: PotenciaDemandada,
  fases: number,
  { CE: { fn, ff }, entradaPerfil }: Instalacao,
): { I: number; disjuntor: number } {
  // In VA: the currents of two showers that share one of their two phases do not add up there as numbers do.
  const cargas: CargaFase = { R: 0, S: 0, T: 0 };
  for (const no of nos) {
    const { lugares } = ocuparFases(no);
    for (const [i, linha] of no.quadro.linhas.entries()) {
      const suas = lugares[i] ?? [];
      for (const fase of suas) cargas[fase] += (linha.S * linha.fd) / suas.length;
    }
  }
  const fator = P / (soma(nos, ({ quadro }) => soma(quadro.linhas, (l) => l.P * l.fd)) || 1);
  const maisCarregada = (Math.max(cargas.R, cargas.S, cargas.T) * fator) / fn;
  const equilibrada = S / (fases === 1 ? fn : fases === 2 ? ff : Math.sqrt(3) * ff);
  const I = Math.max(equilibrada, Math.min(maisCarregada, entradaPerfil?.In ?? Infinity));
  const atras = nos.flatMap(({ quadro, alim }) => (alim ? [alim, ...quadro.linhas] : quadro.linhas));
  return { I, disjuntor: Math.max(I, ...atras.map((d) => d.In ?? d.I)) };
}

export interface Distribuicao {
  linhas: LinhaCircuito[];
  cargaFase: CargaFase;
  dVacima: number | null;
}

/** Places the circuits on the phases, and grades them. */
export function distribuirFases(no: No, inst: Instalacao): Distribuicao {
  const { quadro } = no;
  const { cargaFase, lugares } = ocuparFases(no);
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
