import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDaRede } from './rotas';

export const rede: Funcionalidade = { rotas: [rotasDaRede], semSessao: ['/api/app/brovelabook/'] };
