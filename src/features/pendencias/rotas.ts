import { preencherGanchos } from '../../core/sync/ganchos';
import { limparCopiaFoto } from '../../sync-rules/fotos/arquivos';
import { enviarFotosOsPendentes } from '../../sync-rules/fotos/envio';
import { prepararFotosOsOffline } from '../../sync-rules/fotos/offline';
import { aplicarFotosOsPull, capturarContextoFotosPull } from '../../sync-rules/fotos/pull';
import type { Funcionalidade } from '../../ui/rotas';
import { SyncScreen } from './SyncScreen';

declare module '../../ui/rotas' {
  interface Parametros {
    Sync: undefined;
  }
}

export const pendencias: Funcionalidade = {
  telas: { RootStack: { Sync: () => SyncScreen }, DrawerNavigator: { Sync: () => SyncScreen } },
  aoIniciar: () =>
    preencherGanchos({
      capturarContextoFotosPull,
      aplicarFotosOsPull,
      limparCopiaFoto,
      enviarFotosOsPendentes,
      prepararFotosOsOffline,
    }),
};
