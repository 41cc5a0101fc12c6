/*
 * Writes sample stories, each with one picture and a list of who has seen it; ages are in minutes.
 */
import type { Armazem } from '@service/base/armazem';
import { PLATAFORMA } from '@service/base/correio';
import { ha } from './gente';
import { type Cena, imagemDaDemo } from './imagens';

const STORIES: [autor: number, minutos: number, cena: Cena, legenda: string | null, viram: number[]][] = [
  [1, 400, 'quadro', 'Quadro entregue na padaria', [2, 6, 7]],
  [6, 300, 'solar', 'Último módulo no lugar antes da chuva', [7]],
  [7, 140, 'camera', 'Portaria nova, sem ponto cego', []],
  [8, 75, 'split', null, []],
  [6, 40, 'quadro', 'String box pronta para a vistoria', []],
  [10, 15, 'rack', 'Assim dá gosto de abrir a porta', []],
];

/**
 * Each view falls after the story was posted: for the one 400 minutes old, viewers 2, 6 and 7 saw
 * it about 200, 133 and 100 minutes ago, from minutos / (i + 2).
 */
export function semearStories(armazem: Armazem) {
  for (const [autor_id, minutos, cena, legenda, viram] of STORIES)
    armazem.gravar(PLATAFORMA, 'rede_stories', {
      autor_id,
      url: imagemDaDemo(armazem, cena),
      tipo: 'foto',
      legenda,
      criado_em: ha(minutos),
      vistos: Object.fromEntries(viram.map((id, i) => [id, ha(minutos / (i + 2))])),
    });
}
