import type { Funcionalidade } from '@/ui/navegacao/rotas';
import { PipelineDetailScreen } from './PipelineDetailScreen';
import { PipelineScreen } from './PipelineScreen';

declare module '@/ui/navegacao/rotas' {
  interface Parametros {
    PipelineList: undefined;
    PipelineDetail: { id: number; numero?: string; cliente?: string };
  }
}

export const pipeline: Funcionalidade = {
  telas: { PipelineStack: { PipelineList: () => PipelineScreen, PipelineDetail: () => PipelineDetailScreen } },
};
