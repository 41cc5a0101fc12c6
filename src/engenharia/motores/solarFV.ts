import { calcular } from './solar/calcular';
import { dubSvg } from './solar/diagrama';
import { blocosPdf, checklist, formulario } from './solar/documentos';
import { estimativa, HSP_UF } from './solar/geracao';
import { equipamentosHtml, resumoHtml, stringsHtml } from './solar/tabelas';
import { ativo } from './solar/usina';

/**
 * Photovoltaic generation of a project: strings, inverters, AC circuits, energy and the pieces of its documents. It
 * supports the designer and states no conformity or approval.
 */
export const SolarFV = Object.freeze({
  ativo,
  calcular,
  estimativa,
  HSP_UF,
  resumoHtml,
  equipamentosHtml,
  stringsHtml,
  dubSvg,
  checklist,
  formulario,
  blocosPdf,
});
