import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { BuscaScreen } from './BuscaScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    Busca: undefined;
  }
}

export const busca: Funcionalidade = { telas: { DrawerNavigator: { Busca: () => BuscaScreen } } };
