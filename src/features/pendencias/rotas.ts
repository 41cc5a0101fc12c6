import { preencherGanchos } from '../../core/sync/ganchos';
import { ganchosDasFotos } from '../../sync-rules/fotos/ganchos';
import type { Funcionalidade } from '../../ui/rotas';
import { SyncScreen } from './SyncScreen';

declare module '../../ui/rotas' {
  interface Parametros {
    Sync: undefined;
  }
}

export const pendencias: Funcionalidade = {
  telas: { RootStack: { Sync: () => SyncScreen }, DrawerNavigator: { Sync: () => SyncScreen } },
  aoIniciar: () => preencherGanchos(ganchosDasFotos),
};
