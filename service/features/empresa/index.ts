import type { Funcionalidade } from '@service/base/funcionalidade';
import * as regras from './regras';
import { rotasDaEmpresa } from './rotas';

export const empresa: Funcionalidade = { rotas: [rotasDaEmpresa], regras };
