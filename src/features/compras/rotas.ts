import type { Funcionalidade } from '@/ui/navegacao/rotas';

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

export const compras: Funcionalidade = {};
