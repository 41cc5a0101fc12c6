import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { CompraCreateScreen } from './CompraCreateScreen';
import { CompraDetailScreen } from './CompraDetailScreen';
import { ComprasListScreen } from './ComprasListScreen';
import { SolicitarCompraOrcamentoScreen } from './SolicitarCompraOrcamentoScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    ComprasList: undefined;
    CompraCreate: { id_os?: number; numero_os?: string; id_orcamento?: number; cliente_nome?: string } | undefined;
    CompraDetail: { id: number };
    SolicitarCompraOrcamento: {
      id_orcamento: number;
      cliente_nome?: string;
      origem?: { screen: 'OrcamentosList' } | { screen: 'OrcamentoDetail'; params: { id: number } };
    };
  }
}

export const compras: Funcionalidade = {
  telas: {
    ComprasStack: {
      ComprasList: () => ComprasListScreen,
      CompraCreate: () => CompraCreateScreen,
      CompraDetail: () => CompraDetailScreen,
      SolicitarCompraOrcamento: () => SolicitarCompraOrcamentoScreen,
    },
    OSStack: { CompraCreate: () => CompraCreateScreen, CompraDetail: () => CompraDetailScreen },
  },
};
