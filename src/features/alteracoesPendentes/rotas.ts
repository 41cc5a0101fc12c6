import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { SyncScreen } from './SyncScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    Sync: undefined;
  }
}

export const alteracoesPendentes: Funcionalidade = {
  telas: { RootStack: { Sync: () => SyncScreen }, DrawerNavigator: { Sync: () => SyncScreen } },
};
