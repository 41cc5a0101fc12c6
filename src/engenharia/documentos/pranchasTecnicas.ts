import { carimbo, wrap } from './carimbo';
import { dxf } from './dxf';
import { svgItens } from './itens';
import { formatos, itensMoldura, medidas } from './papel';

/** Technical sheets: their formats, frame and title block, and drawings as SVG and DXF. */
export const PranchasTecnicas = { formatos, medidas, wrap, carimbo, itensMoldura, svgItens, dxf };
