import type { Funcionalidade } from '../../ui/rotas';
import { CadastroRapidoScreen } from './CadastroRapidoScreen';
import { EsqueciSenhaScreen } from './EsqueciSenhaScreen';
import { CadastrarEmpresaScreen } from './empresa/CadastrarEmpresaScreen';
import { LoginScreen } from './LoginScreen';

declare module '../../ui/rotas' {
  interface Parametros {
    Login: undefined;
    EsqueciSenha: undefined;
    CadastroRapido: undefined;
    CadastrarEmpresa: undefined;
  }
}

export const acesso: Funcionalidade = {
  telas: {
    AuthStack: {
      Login: () => LoginScreen,
      EsqueciSenha: () => EsqueciSenhaScreen,
      CadastroRapido: () => CadastroRapidoScreen,
      CadastrarEmpresa: () => CadastrarEmpresaScreen,
    },
  },
};
