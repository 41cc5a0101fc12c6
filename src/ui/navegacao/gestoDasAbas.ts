import type { Aba } from './goTab';

/** The pages between which a sideways swipe moves. */
export type Pagina = 'Home' | 'Orcamentos' | 'Feed';

/** Where a swipe leads, or nothing. A long drag or a quick flick moves one page; past the last one is the menu. */
export function destinoDoGesto(atual: Pagina, liberado: boolean, distancia: number, velocidade: number) {
  const ordem: Aba[] = liberado ? ['Home', 'Orcamentos', 'Feed', 'Menu'] : ['Home', 'Orcamentos', 'Menu'];
  const posicao = ordem.indexOf(atual);
  if (posicao < 0) return undefined;
  if (distancia < -70 || velocidade < -450) return ordem[posicao + 1];
  return distancia > 70 || velocidade > 450 ? ordem[posicao - 1] : undefined;
}
