import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeCompras } from './rotas';

export const compras: Funcionalidade = {
  recusas: { erro: ['/api/app/compras/*'] },
  rotas: [rotasDeCompras],
};
