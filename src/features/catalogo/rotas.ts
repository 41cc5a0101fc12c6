import type { Funcionalidade, Telas } from '@/ui/navegacao/rotas';
import { CatalogoCreateScreen } from './CatalogoCreateScreen';
import { CatalogoItemScreen } from './CatalogoItemScreen';
import { CatalogoListScreen } from './CatalogoListScreen';
import { CadastrosScreen } from './cadastros/CadastrosScreen';
import { CategoriaEditScreen } from './categorias/CategoriaEditScreen';
import { CategoriasScreen } from './categorias/CategoriasScreen';
import { NichosOnboardingScreen } from './categorias/NichosOnboardingScreen';
import { KitEditScreen } from './kits/KitEditScreen';
import { KitsListScreen } from './kits/KitsListScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    CatalogoList: undefined;
    CatalogoItem: { id: number };
    /** With `voltarPara`, whatever it says, the screen goes one step back when it is done. */
    CatalogoCreate: { nomeInicial?: string; voltarPara?: string } | undefined;
    KitsList: undefined;
    KitEdit: { id: number | null };
    Cadastros: undefined;
    Categorias: undefined;
    CategoriaEdit: { id: number };
    NichosOnboarding: { editar?: boolean } | undefined;
  }
}

/** Quotes open these too, and "back" leads to the quote. */
const TAMBEM_NOS_ORCAMENTOS: Telas = {
  CatalogoCreate: () => CatalogoCreateScreen,
  KitsList: () => KitsListScreen,
  KitEdit: () => KitEditScreen,
  Cadastros: () => CadastrosScreen,
};

export const catalogo: Funcionalidade = {
  telas: {
    CatalogoStack: {
      CatalogoList: () => CatalogoListScreen,
      CatalogoItem: () => CatalogoItemScreen,
      ...TAMBEM_NOS_ORCAMENTOS,
    },
    OrcamentosStack: TAMBEM_NOS_ORCAMENTOS,
    EmpresaConfigStack: { Categorias: () => CategoriasScreen, CategoriaEdit: () => CategoriaEditScreen },
    DrawerNavigator: { NichosOnboarding: () => NichosOnboardingScreen },
  },
};
