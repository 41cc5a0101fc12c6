import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDoPerfil } from './rotas';

export const perfil: Funcionalidade = {
  recusas: { erro: ['/api/app/seguranca/encerrar/*'] },
  rotas: [rotasDoPerfil],
};
