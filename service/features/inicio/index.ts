/*
 * Joins the panel routes and the pending-item routes into one feature.
 */
import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDoPainel } from './painel';
import { rotasDasPendencias } from './pendencias';

export const inicio: Funcionalidade = { rotas: [rotasDoPainel, rotasDasPendencias] };
