import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDaVisao } from './visao';

export const operacao: Funcionalidade = { rotas: [rotasDaVisao] };
