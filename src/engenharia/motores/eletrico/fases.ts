import { type Alerta, alerta, piorEstado } from '@/engenharia/motores/alertas';
import { type No, subida } from './arvore';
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

export interface Distribuicao {
  linhas: LinhaCircuito[];
  cargaFase: CargaFase;
  dVacima: number | null;
}

/** Places each circuit on the least loaded phases that pass the main breaker's poles, and grades it. */
export function distribuirFases(no: No, polos: number, inst: Instalacao): Distribuicao {
  const cargaFase: CargaFase = { R: 0, S: 0, T: 0 };
  const disponiveis = (['R', 'S', 'T'] as Fase[]).slice(0, polos);
  const dVacima = quedaAcima(no);
  const doQuadro = alertasDoQuadro(
    no,
    [...subida(no)].some((n) => n.alim?.estimado),
  );
  const linhas = no.quadro.linhas.map((linha): LinhaCircuito => {
    const pedidas = dadosDaLigacao(linha.brovela).fases;
    const fases = [...disponiveis].sort((a, b) => cargaFase[a] - cargaFase[b]).slice(0, pedidas);
    const pf: CargaFase = { R: 0, S: 0, T: 0 };
    for (const fase of fases) {
      pf[fase] = linha.P / fases.length;
      cargaFase[fase] += pf[fase];
    }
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
