import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeContas } from './contas';
import * as regras from './regras';
import { rotasDaEmpresa } from './rotas';
import { rotasDeTaxas } from './taxas';

export const empresa: Funcionalidade = {
  recusas: { erro: ['PUT /api/app/empresa'] },
  rotas: [rotasDaEmpresa, rotasDeContas, rotasDeTaxas],
  regras,
};
