import type { Funcionalidade } from '@/ui/navegacao/rotas';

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

export const site: Funcionalidade = {};
