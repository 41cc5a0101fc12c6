/*
 * Turns a camera setup into days of recording on a disk. Bitrate leads to GB per hour and per day,
 * and the disk size divided by the daily amount gives the days, which then pick the verdict.
 */
import { bitrate } from '@/engenharia/motores/cameras';
import type { Resultado } from '../resultado';

export const PADRAO = { cameras: 4, resolucao: '1080p', compressao: 'H.265', fps: 15, horas: 24, hdGb: 2000 };
type Entradas = typeof PADRAO;

/** What the cameras record: Mbps together, and GB of 1024 MB. */
function gravacao({ cameras, resolucao, compressao, fps, horas }: Omit<Entradas, 'hdGb'>) {
  const bitrateCam = bitrate(resolucao, compressao);
  // The base bitrate counts as that of 30 frames per second and scales in proportion, so 15 FPS
  // halves it.
  const bitrateTotal = bitrateCam * cameras * (fps / 30);
  // Megabits per second to GB per hour: 8 Mbps × 3600 / 8 is 3600 MB, and / 1024 gives about 3.52
  // GB.
  const gbPorHora = (bitrateTotal * 3600) / 8 / 1024;
  return { bitrateCam, bitrateTotal, gbPorHora, gbPorDia: gbPorHora * horas };
}

/** GB that 30 days take with the usual kind of camera. */
export const gbPara30Dias = (e: Entradas) => gravacao({ ...e, resolucao: '1080p', compressao: 'H.265' }).gbPorDia * 30;

/**
 * Judges whole days, and the order of the tests matters: 6 fails, 7 to 14 warn, 15 passes.
 */
function julgar(dias: number): Pick<Resultado, 'status' | 'statusTexto'> {
  if (dias < 7) return { status: 'reprovado', statusTexto: 'Insuficiente — use H.265 ou HD maior' };
  if (dias < 15) return { status: 'atencao', statusTexto: 'Aceitável — recomendado ≥ 15 dias' };
  return { status: 'ok', statusTexto: 'Armazenamento adequado' };
}

export function diasDeGravacao(e: Entradas): Resultado {
  const { bitrateCam, bitrateTotal, gbPorHora, gbPorDia } = gravacao(e);
  // Rounded down so that a part day doesn't count: 2000 GB at 84.4 GB a day is 23.7, shown as 23.
  const dias = Math.floor(e.hdGb / gbPorDia);
  // Capped for the label when one day outgrows the disk; the bar still gets the uncapped amount.
  const pct = Math.min((gbPorDia / e.hdGb) * 100, 100);
  return {
    titulo: 'Dias de armazenamento',
    valor: String(dias),
    unidade: 'dias',
    ...julgar(dias),
    barra: { atual: gbPorDia, maximo: e.hdGb, label: `${pct.toFixed(0)}% do HD usado por dia` },
    secundarios: [
      { label: 'Bitrate por câmera', valor: `${bitrateCam.toFixed(2)} Mbps` },
      { label: 'Bitrate total', valor: `${bitrateTotal.toFixed(1)} Mbps` },
      { label: 'GB por hora', valor: `${gbPorHora.toFixed(2)} GB` },
      { label: 'GB por dia', valor: `${gbPorDia.toFixed(1)} GB` },
    ],
    nota: 'H.265 consome ~50% menos armazenamento que H.264 para a mesma qualidade.',
  };
}
