/*
 * Offers the equipment routes as one feature, without rules or demo data.
 */
import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeEquipamentos } from './rotas';

export const equipamentos: Funcionalidade = { rotas: [rotasDeEquipamentos] };
