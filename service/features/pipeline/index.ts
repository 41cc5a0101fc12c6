import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeInteracoes } from './interacoes';

export const pipeline: Funcionalidade = { rotas: [rotasDeInteracoes] };
