import type { Funcionalidade } from '../../ui/rotas';
import { HomeScreen } from './HomeScreen';

declare module '../../ui/rotas' {
  interface Parametros {
    HomeDashboard: undefined;
  }
}

export const inicio: Funcionalidade = { telas: { HomeStack: { HomeDashboard: () => HomeScreen } } };
