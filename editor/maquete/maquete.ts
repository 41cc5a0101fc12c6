/** The whole drawing as solids. */
import type { Andar, Desenho, Elemento } from '@/engenharia/desenho';
import { nivelDe, vaosDeEscada } from '../modelo/estrutura';
import { tipoDeCabo } from '../modelo/percursos';
import { porVersao } from '../nucleo/estado';
import { assentarPisos, cobrir, erguerBancada, erguerEscada, forrar } from './construcao';
import { instalarEquipamento, passarPercurso } from './instalacoes';
import { erguerParedes } from './paredes';
import type { Peca } from './pecas';

/** A floor's pieces; their heights count from `nivel`. */
export interface Pavimento {
  andar: Andar;
  nivel: number;
  pecas: Peca[];
}

/**
 * Drops the elements marked `oculto`. Walls do not pass through here, since `erguerParedes` gets
 * the whole floor and skips the hidden ones itself.
 */
const aVista = <E extends Elemento>(elementos: E[]) => elementos.filter(({ oculto }) => !oculto);

export const maqueteDe = (desenho: Desenho): Pavimento[] =>
  desenho.andares.map((andar, i) => {
    const pecas: Peca[] = [];
    // Floors run from the bottom up, so the next index is the floor above. The ceilings below get
    // that floor's stair openings; the top floor has none above it and passes an empty list.
    const deCima = desenho.andares[i + 1];
    assentarPisos(pecas, desenho, andar);
    erguerParedes(pecas, andar);
    for (const escada of aVista(andar.escadas)) erguerEscada(pecas, escada, andar);
    for (const bancada of aVista(andar.bancadas)) erguerBancada(pecas, bancada);
    for (const forro of aVista(andar.forros)) forrar(pecas, forro, andar, deCima ? vaosDeEscada(desenho, deCima) : []);
    for (const telhado of aVista(andar.telhados)) cobrir(pecas, telhado, andar);
    for (const e of aVista(andar.equipamentos)) instalarEquipamento(pecas, e, andar);
    for (const cabo of aVista(andar.cabos))
      passarPercurso(pecas, 'cabo', cabo, andar, { altura: andar.altura - 7, cor: tipoDeCabo(cabo.tipo).cor });
    for (const conduto of aVista(andar.condutos)) {
      // On a floor 280 high, a conduit in the ceiling runs at 277 and a cable at 273. One in the
      // floor lies at 0, one in a wall at 30.
      const altura = conduto.local === 'piso' ? 0 : conduto.local === 'parede' ? 30 : andar.altura - 3;
      passarPercurso(pecas, 'conduto', conduto, andar, { altura, cor: '#f0b429' });
    }
    // The pieces are not raised to `nivel`; whoever stacks the floors has to add it.
    return { andar, nivel: nivelDe(desenho, andar), pecas };
  });

export const maquete = porVersao(maqueteDe);
