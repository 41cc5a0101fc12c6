import type { Funcionalidade } from '@service/base/funcionalidade';
import { semearCompras } from './demo';
import { rotasDeCompras } from './rotas';
import { solicitacoesNoPull } from './solicitante';

export const compras: Funcionalidade = {
  recusas: { erro: ['/api/app/compras/*'] },
  rotas: [rotasDeCompras],
  secoes: [solicitacoesNoPull],
  demo: semearCompras,
};
