import type { Funcionalidade } from '@/ui/navegacao/rotas';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    ContratosList: undefined;
    ContratoDetail: { id: number };
    Comissoes: undefined;
  }
}

export const contratos: Funcionalidade = {};
