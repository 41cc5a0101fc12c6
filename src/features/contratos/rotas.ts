import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { ContratoDetailScreen } from './ContratoDetailScreen';
import { ContratosListScreen } from './ContratosListScreen';
import { ComissoesScreen } from './comissoes/ComissoesScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    ContratosList: undefined;
    ContratoDetail: { id: number };
    Comissoes: undefined;
  }
}

export const contratos: Funcionalidade = {
  telas: {
    ContratosStack: { ContratosList: () => ContratosListScreen, ContratoDetail: () => ContratoDetailScreen },
    DrawerNavigator: { Comissoes: () => ComissoesScreen },
  },
};
