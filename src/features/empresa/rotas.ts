import type { Funcionalidade } from '@/ui/navegacao/rotas';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    EmpresaConfigMain: undefined;
    UsuariosList: undefined;
    UsuarioDetail: { id: number };
    UsuarioCreate: undefined;
    TaxasCartao: undefined;
    TaxasAdmin: undefined;
    ContasBancarias: { modoSelecao?: boolean; orcamentoId?: number } | undefined;
  }
}

export const empresa: Funcionalidade = {};
