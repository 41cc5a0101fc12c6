import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { HomeScreen } from './HomeScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    HomeDashboard: undefined;
    DashboardPendencias: { tipo?: string } | undefined;
  }
}

export const inicio: Funcionalidade = { telas: { HomeStack: { HomeDashboard: () => HomeScreen } } };
