import type { Funcionalidade } from '@service/base/funcionalidade';
import { semearCompras } from './demo';
import { rotasDeCompras } from './rotas';

export const compras: Funcionalidade = {
  recusas: { erro: ['/api/app/compras/*'] },
  rotas: [rotasDeCompras],
  demo: semearCompras,
};
