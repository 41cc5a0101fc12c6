import type { Funcionalidade } from '@/ui/navegacao/rotas';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    OSPreparacao: { id: number; voltarPara?: string };
    MinhaJornada: undefined;
  }
}

export const visitas: Funcionalidade = {};
