import type { Funcionalidade } from '@service/base/funcionalidade';
import { semearProjetos } from './demo';
import { rotasDeProjetos } from './rotas';

export const projetos: Funcionalidade = {
  recusas: { erro: ['/api/app/projetos/*'] },
  rotas: [rotasDeProjetos],
  demo: semearProjetos,
};
