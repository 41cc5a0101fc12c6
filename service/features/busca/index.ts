/*
 * Registers the search route as a feature of the service.
 */
import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDaBusca } from './rotas';

export const busca: Funcionalidade = { rotas: [rotasDaBusca] };
