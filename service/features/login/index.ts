import type { Funcionalidade } from '@service/base/funcionalidade';
import { rotasDeAcessos } from './acessos';
import { rotasDeCadastro } from './cadastro';
import { rotasDoGoogle } from './google';

export const login: Funcionalidade = {
  recusas: { erro: ['/api/app/login', '/api/app/auth/*', '/api/app/password/send'] },
  rotas: [rotasDeAcessos, rotasDeCadastro, rotasDoGoogle],
  semSessao: ['/api/app/login', '/api/app/auth/', '/api/app/password/'],
};
