import type { Funcionalidade } from '../../ui/rotas';
import { BuscaScreen } from './BuscaScreen';

declare module '../../ui/rotas' {
  interface Parametros {
    Busca: undefined;
  }
}

export const busca: Funcionalidade = { telas: { DrawerNavigator: { Busca: () => BuscaScreen } } };
