import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDoPerfil } from './rotas';

export const perfil: Funcionalidade = { rotas: [rotasDoPerfil] };
