import type { Funcionalidade } from '@/ui/navegacao/rotas';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    CentralOperacoes: { aba?: 'atendimentos' } | undefined;
    ConfigOperacao: undefined;
  }
}

export const operacao: Funcionalidade = {};
