import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDoAcervo } from './acervo';
import { rotasDaVisao } from './visao';

export const operacao: Funcionalidade = { rotas: [rotasDaVisao, rotasDoAcervo] };
