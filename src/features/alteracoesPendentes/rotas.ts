import { preencherGanchos } from '@/core/sync/ganchos';
import { ganchosDasFotos } from '@/sync-rules/fotos/ganchos';
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { SyncScreen } from './SyncScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    Sync: undefined;
  }
}

export const alteracoesPendentes: Funcionalidade = {
  telas: { RootStack: { Sync: () => SyncScreen }, DrawerNavigator: { Sync: () => SyncScreen } },
  aoIniciar: () => preencherGanchos(ganchosDasFotos),
};
