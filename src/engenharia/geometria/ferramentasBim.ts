/*
 * Gathers the drawing aids of the sibling modules into one object, so that callers reach them
 * through a single name. Entries pass straight through, except the polygon area, which loses its
 * winding-dependent sign here.
 */
import { calcularEscada, LIMITES_ESCADA } from './escada';
import { cruzamentosEixos, gerarGrade, LETRAS_EIXO, linhasGradeForro, rotuloLetraEixo } from './grades';
import { aberturasDeBlocos, paredesDeLinhas } from './importacao';
import { area, type Poligono } from './poligono';
import { retanguloMinimo } from './retanguloMinimo';
import { posicaoSol } from './sol';

/** The drawing aids of the editor. Centimetres, y downwards, angles in degrees. */
export const FerramentasBim = {
  paredesDeLinhas,
  aberturasDeBlocos,
  calcularEscada,
  LIMITES_ESCADA,
  LETRAS_EIXO,
  rotuloLetraEixo,
  gerarGrade,
  cruzamentosEixos,
  areaPoligono: (poly: Poligono) => Math.abs(area(poly)),
  linhasGradeForro,
  posicaoSol,
  retanguloMinimo,
};
