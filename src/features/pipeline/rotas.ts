import type { Funcionalidade } from '@/ui/navegacao/rotas';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    PipelineList: undefined;
    PipelineDetail: { id: number; numero?: string; cliente?: string };
  }
}

export const pipeline: Funcionalidade = {};
