import type { Funcionalidade } from '@/ui/navegacao/rotas';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    Relatorios: { openLancamento?: boolean } | undefined;
  }
}

export const financeiro: Funcionalidade = {};
