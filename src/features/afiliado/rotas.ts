import type { Funcionalidade } from '@/ui/navegacao/rotas';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    AfiliadoDashboard: undefined;
    AfiliadoMateriais: undefined;
    AfiliadoIndicacoes: undefined;
    AfiliadoRanking: undefined;
  }
}

export const afiliado: Funcionalidade = {};
