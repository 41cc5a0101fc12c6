import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeLancamentos } from './rotas';

export const financeiro: Funcionalidade = { rotas: [rotasDeLancamentos] };
