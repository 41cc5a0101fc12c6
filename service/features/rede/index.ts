import type { Funcionalidade } from '@service/base/funcionalidade';
import { semearRede } from './demo';
import { rotasDaRede } from './rotas';
import { rotasDeSeguir } from './seguir';

export const rede: Funcionalidade = {
  rotas: [rotasDaRede, rotasDeSeguir],
  semSessao: ['/api/app/brovelabook/'],
  demo: semearRede,
};
