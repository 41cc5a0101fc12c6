import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { ReciboCreateScreen } from './ReciboCreateScreen';
import { ReciboDetailScreen } from './ReciboDetailScreen';
import { ReciboEditScreen } from './ReciboEditScreen';
import { ReciboPDFScreen } from './ReciboPDFScreen';
import { RecibosListScreen } from './RecibosListScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    RecibosList: undefined;
    ReciboDetail: { id: number };
    ReciboCreate: { id_orcamento?: number; orc_numero?: string; id_os?: number; cliente_nome?: string } | undefined;
    ReciboEdit: { id: number };
    ReciboPDF: { id: number; template?: string };
  }
}

export const recibos: Funcionalidade = {
  telas: {
    RecibosStack: {
      RecibosList: () => RecibosListScreen,
      ReciboDetail: () => ReciboDetailScreen,
      ReciboCreate: () => ReciboCreateScreen,
      ReciboEdit: () => ReciboEditScreen,
      ReciboPDF: () => ReciboPDFScreen,
    },
  },
};
