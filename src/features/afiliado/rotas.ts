import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { AfiliadoDashboardScreen } from './AfiliadoDashboardScreen';
import { AfiliadoIndicacoesScreen } from './AfiliadoIndicacoesScreen';
import { AfiliadoMateriaisScreen } from './AfiliadoMateriaisScreen';
import { AfiliadoRankingScreen } from './AfiliadoRankingScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    AfiliadoDashboard: undefined;
    AfiliadoMateriais: undefined;
    AfiliadoIndicacoes: undefined;
    AfiliadoRanking: undefined;
  }
}

export const afiliado: Funcionalidade = {
  telas: {
    AfiliadoStack: {
      AfiliadoDashboard: () => AfiliadoDashboardScreen,
      AfiliadoMateriais: () => AfiliadoMateriaisScreen,
      AfiliadoIndicacoes: () => AfiliadoIndicacoesScreen,
      AfiliadoRanking: () => AfiliadoRankingScreen,
    },
  },
};
