import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { RelatoriosScreen } from './RelatoriosScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    Relatorios: { openLancamento?: boolean } | undefined;
  }
}

export const financeiro: Funcionalidade = { telas: { DrawerNavigator: { Relatorios: () => RelatoriosScreen } } };
