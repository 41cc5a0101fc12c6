import { registrarPreferencias } from '@/core/session/preferencias';
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { HomeScreen } from './HomeScreen';
import { DashboardPendenciasScreen } from './pendencias/DashboardPendenciasScreen';
import { PREFIXO_DAS_PENDENCIAS } from './pendencias/pendencias';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    HomeDashboard: undefined;
    DashboardPendencias: { tipo?: string } | undefined;
  }
}

export const inicio: Funcionalidade = {
  telas: { HomeStack: { HomeDashboard: () => HomeScreen, DashboardPendencias: () => DashboardPendenciasScreen } },
  aoIniciar: () => registrarPreferencias({ prefixos: [PREFIXO_DAS_PENDENCIAS] }),
};
