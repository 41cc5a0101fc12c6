/*
 * Joins the entry routes and the receivables route into one feature.
 */
import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasAReceber } from './aReceber';
import { rotasDeLancamentos } from './rotas';

export const financeiro: Funcionalidade = { rotas: [rotasDeLancamentos, rotasAReceber] };
