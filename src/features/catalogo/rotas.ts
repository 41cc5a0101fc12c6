import type { Funcionalidade } from '@/ui/navegacao/rotas';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    CatalogoList: undefined;
    CatalogoItem: { id: number };
    CatalogoCreate: { nomeInicial?: string; voltarPara?: string } | undefined;
    KitsList: undefined;
    KitEdit: { id: number | null };
    Cadastros: undefined;
    Categorias: undefined;
    CategoriaEdit: { id: number };
    NichosOnboarding: { editar?: boolean } | undefined;
  }
}

export const catalogo: Funcionalidade = {};
