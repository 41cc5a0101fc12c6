/*
 * Sums the video bandwidth of the camera groups, widens it by the network efficiency and names a
 * link class for the result.
 */
import { bitrate } from '@/engenharia/motores/cameras';
import { soma } from '@/engenharia/motores/numeros';
import type { Resultado } from '../resultado';

export const GRUPO_NOVO = { resolucao: '1080p', compressao: 'H.265', fps: 15, qtd: 4 };
export type Grupo = typeof GRUPO_NOVO;

/**
 * The first group is the GRUPO_NOVO object itself, so groups must be replaced and not changed in
 * place.
 */
export const PADRAO = { grupos: [GRUPO_NOVO], eficiencia: 80 };

/**
 * Bitrate scales with FPS against 30, as in the storage calculation: 15 FPS counts half.
 */
export const mbpsDoGrupo = ({ resolucao, compressao, fps, qtd }: Grupo) =>
  bitrate(resolucao, compressao) * (fps / 30) * qtd;

/**
 * Limits belong to the higher class: 80 Mbps gross at 80% efficiency needs exactly 100, which
 * already gives Gigabit. From 900 on it is Multi-Gig.
 */
function linkPara(mbps: number) {
  if (mbps < 100) return 'Fast Ethernet (100 Mbps)';
  return mbps < 900 ? 'Gigabit (1 Gbps)' : 'Multi-Gig / 10GbE';
}

export function bandwidthNecessario({ grupos, eficiencia }: typeof PADRAO): Resultado {
  const totalBruto = soma(grupos, mbpsDoGrupo);
  // Only this share of the link carries video, so the link must be that much wider.
  const totalEficiente = (totalBruto * 100) / eficiencia;
  return {
    titulo: 'Bandwidth total necessário',
    valor: totalEficiente.toFixed(1),
    unidade: 'Mbps',
    secundarios: [
      { label: 'Câmeras totais', valor: String(soma(grupos, ({ qtd }) => qtd)) },
      { label: 'Bandwidth bruto', valor: `${totalBruto.toFixed(1)} Mbps` },
      { label: 'Com eficiência', valor: `${totalEficiente.toFixed(1)} Mbps` },
      { label: 'Link recomendado', valor: linkPara(totalEficiente) },
    ],
    nota: `Eficiência de rede: ${eficiencia}%. Em redes reais, switches e colisões reduzem o throughput teórico.`,
  };
}
