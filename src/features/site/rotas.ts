import { registrarPreferencias } from '@/core/session/preferencias';
import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { BannersScreen } from './BannersScreen';
import { MeuSiteScreen } from './MeuSiteScreen';
import { PaginasScreen } from './PaginasScreen';
import { COPIA_DOS_PEDIDOS } from './pedidos/copia';
import { SiteEditorScreen } from './SiteEditorScreen';
import { SitePedidosScreen } from './SitePedidosScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    MeuSite: undefined;
    SiteEditor: undefined;
    Paginas: undefined;
    SiteBanners: undefined;
    SitePedidos: { abrir?: number } | undefined;
    PendenciaSite: { abrir?: number } | undefined;
  }
}

export const site: Funcionalidade = {
  telas: {
    DrawerNavigator: {
      MeuSite: () => MeuSiteScreen,
      SiteEditor: () => SiteEditorScreen,
      Paginas: () => PaginasScreen,
      SiteBanners: () => BannersScreen,
      SitePedidos: () => SitePedidosScreen,
    },
    HomeStack: { PendenciaSite: () => SitePedidosScreen },
  },
  aoIniciar: () => registrarPreferencias({ chaves: [COPIA_DOS_PEDIDOS] }),
};
