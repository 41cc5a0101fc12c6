import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeBusca } from './busca';
import { rotasDoChat } from './chat';
import { semearRede } from './demo';
import { rotasPublicas } from './publica';
import { rotasDaRede } from './rotas';
import { rotasDeSeguir } from './seguir';
import { rotasDeStories } from './stories';

export const rede: Funcionalidade = {
  rotas: [rotasDaRede, rotasDeSeguir, rotasDoChat, rotasDeStories, rotasDeBusca, rotasPublicas],
  semSessao: ['/api/app/brovelabook/'],
  recusas: { erro: ['/api/app/stories/:id/responder'] },
  demo: semearRede,
};
