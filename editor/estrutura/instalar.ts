/** The rest of a building: stairs, roofs, axes, ceilings and counters. */
import { EsqueletoTelhado } from '@/engenharia/geometria/esqueletoTelhado';
import { FerramentasBim } from '@/engenharia/geometria/ferramentasBim';
import { MotorTelhado } from '@/engenharia/geometria/motorTelhado';
import { registrarTipo } from '../elementos/tipos';
import { registrarFerramenta } from '../ferramentas/ferramenta';
import { publicar } from '../nucleo/ponte';
import { BANCADA, BANCADAS } from './bancadas';
import { EIXOS, GRADE_DE_EIXOS } from './eixos';
import { ESCADA, ESCADAS } from './escadas';
import { FORRO, FORROS } from './forros';
import { TELHADO, TELHADO_LIVRE, TELHADOS } from './telhados';

/**
 * Joins the two halves of each element: the type, which draws and edits what is stored, and the
 * tools that create it. Roofs have one type and two tools.
 */
export function instalarEstrutura() {
  registrarTipo(ESCADAS);
  registrarTipo(TELHADOS);
  registrarTipo(EIXOS);
  registrarTipo(FORROS);
  registrarTipo(BANCADAS);
  registrarFerramenta(ESCADA, TELHADO, TELHADO_LIVRE, FORRO, BANCADA, GRADE_DE_EIXOS);
  // Hands the geometry engines to the bridge, for code that reaches them there and not by import.
  publicar({ FerramentasBim, MotorTelhado, EsqueletoTelhado });
}
