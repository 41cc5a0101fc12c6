import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { CompletarPerfilScreen } from './CompletarPerfilScreen';
import { PerfilScreen } from './PerfilScreen';
import { SegurancaScreen } from './SegurancaScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    Perfil: undefined;
    Seguranca: undefined;
    CompletarPerfil: undefined;
  }
}

export const perfil: Funcionalidade = {
  telas: {
    RootStack: { CompletarPerfil: () => CompletarPerfilScreen },
    DrawerNavigator: { Perfil: () => PerfilScreen, Seguranca: () => SegurancaScreen },
  },
};
