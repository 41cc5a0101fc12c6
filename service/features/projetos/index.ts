import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeProjetos } from './rotas';

export const projetos: Funcionalidade = { rotas: [rotasDeProjetos] };
