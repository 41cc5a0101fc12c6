/*
 * Registers the signed-out screens under `AuthStack` and adds their names to the navigation's
 * parameter types, so each name has to stand in both places.
 */
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { CadastroRapidoScreen } from './CadastroRapidoScreen';
import { EsqueciSenhaScreen } from './EsqueciSenhaScreen';
import { CadastrarEmpresaScreen } from './empresa/CadastrarEmpresaScreen';
import { LoginScreen } from './LoginScreen';

/**
 * Merges into the interface declared there; `undefined` means the screen takes no parameters.
 */
declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    Login: undefined;
    EsqueciSenha: undefined;
    CadastroRapido: undefined;
    CadastrarEmpresa: undefined;
  }
}

export const login: Funcionalidade = {
  telas: {
    AuthStack: {
      // A function that hands back the component, not the component itself.
      Login: () => LoginScreen,
      EsqueciSenha: () => EsqueciSenhaScreen,
      CadastroRapido: () => CadastroRapidoScreen,
      CadastrarEmpresa: () => CadastrarEmpresaScreen,
    },
  },
};
