import type { Funcionalidade } from '@service/base/funcionalidade';
import * as regras from './regras';
import { rotasDaEmpresa } from './rotas';

export const empresa: Funcionalidade = {
  recusas: { erro: ['PUT /api/app/empresa'] },
  rotas: [rotasDaEmpresa],
  regras,
};
